using Mirad;

namespace Tamsik.Update.Data;

public static class MD5
{
    /// <summary>In the format of the file lists. Empty if the file can't be read, so that it counts as damaged.</summary>
    public static string MD5File(string filePath) => FileMD5.MD5(filePath);
}
