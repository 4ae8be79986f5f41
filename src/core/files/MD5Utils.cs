using System.Security.Cryptography;
using System.Text;

namespace Mirad;

/// <summary>MD5 digests in lower-case digits. They find damage, not forgery.</summary>
public static class MD5Utils
{
    public static string GetMd5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));

    public static bool VerifyMd5Hash(string input, string? hash) => Same(GetMd5Hash(input), hash);

    /// <summary>Null without a file name; empty, and logged, when the file cannot be read.</summary>
    public static string? GetMd5HashFile(string? file)
    {
        if (string.IsNullOrEmpty(file))
            return null;
        try
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite, 1);
            return Convert.ToHexStringLower(MD5.HashData(stream));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Common.ULogFile.sharedInstance.LogError(file);
            Common.ULogFile.sharedInstance.LogError(e.ToString());
            return "";
        }
    }

    public static bool VerifyMd5HashFile(string? file, string? hash) => Same(GetMd5HashFile(file), hash);

    private static bool Same(string? a, string? b) => !string.IsNullOrEmpty(a) && string.Equals(a, b, StringComparison.OrdinalIgnoreCase);
}
