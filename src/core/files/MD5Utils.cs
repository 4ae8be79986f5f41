using System.Security.Cryptography;
using System.Text;

namespace Mirad;

/// <summary>MD5 hashes as lower-case hex strings, to detect damaged files. Not thread-safe for a shared algorithm object.</summary>
public static class MD5Utils
{
    private const int m_nBufferCount = 2048;

    public static string GetMd5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));

    public static string GetMd5Hash(MD5 md5Hash, string input) => Convert.ToHexStringLower(md5Hash.ComputeHash(Encoding.UTF8.GetBytes(input)));

    public static bool VerifyMd5Hash(string input, string? hash) => Same(GetMd5Hash(input), hash);

    public static bool VerifyMd5Hash(string input, string? hash, MD5 md5Hash) => Same(GetMd5Hash(md5Hash, input), hash);

    public static string? GetMd5HashFile(string? file)
    {
        using var md5Hash = MD5.Create();
        return GetMd5HashFile(md5Hash, file);
    }

    /// <summary>Null without an algorithm or file name; empty if the file can't be read, which is logged.</summary>
    /// <param name="buf">A read buffer, for callers that hash many files.</param>
    public static string? GetMd5HashFile(MD5? md5Hash, string? file, byte[]? buf = null)
    {
        if (md5Hash is null || string.IsNullOrEmpty(file)) return null;
        try
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            return Digest(md5Hash, stream, buf ?? new byte[m_nBufferCount]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Common.ULogFile.sharedInstance.LogError($"{file}\n{e}");
            return "";
        }
    }

    public static bool VerifyMd5HashFile(string? file, string? hash) => Same(GetMd5HashFile(file), hash);

    public static bool VerifyMd5HashFile(string? file, string? hash, MD5? md5Hash) => Same(GetMd5HashFile(md5Hash, file), hash);

    private static string Digest(MD5 md5Hash, Stream stream, byte[] buffer)
    {
        // Resets the hash after a read that failed half way.
        md5Hash.Initialize();
        while (stream.Read(buffer) is > 0 and var count) md5Hash.TransformBlock(buffer, 0, count, null, 0);
        md5Hash.TransformFinalBlock(buffer, 0, 0);
        return Convert.ToHexStringLower(md5Hash.Hash!);
    }

    private static bool Same(string? a, string? b) => !string.IsNullOrEmpty(a) && string.Equals(a, b, StringComparison.OrdinalIgnoreCase);
}
