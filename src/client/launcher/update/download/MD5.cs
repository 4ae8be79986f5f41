using Mirad;

namespace Tamsik.Update.Data;

public static class MD5
{
    /// <summary>As the lists of files write it. Empty when the file is missing or cannot be read, so that it counts as damaged.</summary>
    public static string MD5File(string filePath) => FileMD5.MD5(filePath);
}
