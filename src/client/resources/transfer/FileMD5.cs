namespace Mirad;

/// <summary>Checksums in the format of the file lists: 32 lower-case digits.</summary>
public static class FileMD5
{
    /// <summary>Empty if the file is missing or can't be read.</summary>
    public static string MD5(string filePath) => File.Exists(filePath) ? MD5Utils.GetMd5HashFile(filePath) ?? "" : "";

    public static string MD5(byte[] buffers, int offset, int length) =>
        Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(buffers.AsSpan(offset, length)));
}
