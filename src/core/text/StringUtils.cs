/*
 * Helps with formatting, splitting paths and converting text between encodings. The path methods
 * first turn backslashes into slashes through WithSlashes, except SplitBaseFilename, which expects
 * a name without folders. The methods keep no state between calls apart from the shared builder,
 * which is handed out to callers and isn't used by the conversions here.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Mirad;

namespace Common;

public static class StringUtils
{
    /// <summary>
    /// Bounds the stack memory that DecodeFromUtf8 takes for its buffer.
    /// </summary>
    private const int MaxUtf8Length = 1024;

    /// <summary>
    /// Both properties below return this one instance, so taking newStringBuilder wipes text that
    /// another user is still building.
    /// </summary>
    private static readonly StringBuilder m_strBuilder = new(256);

    /// <summary>A shared builder for the main thread. Not cleared.</summary>
    public static StringBuilder stringBuilder => m_strBuilder;

    /// <summary>The same builder, cleared.</summary>
    public static StringBuilder newStringBuilder => m_strBuilder.Clear();

    public static string CombineString(params string?[] strs) => string.Concat(strs);

    /// <summary>The formatted text; if the format is invalid, an empty string and a log entry.</summary>
    public static string SafeFormat(string? format, params object?[]? args)
    {
        // A lone null passed as the values arrives as a null array, so it gives an empty string
        // without a log entry.
        if (format is null || args is null) return "";
        try
        {
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, new FormatException($"\"{format}\" with {args.Length} values: {e.Message}", e));
            return "";
        }
    }

    public static void SplitFilename(string qualifiedName, out string outBasename, out string outPath)
    {
        var path = WithSlashes(qualifiedName);
        // Without a slash, LastIndexOf gives -1 and this becomes 0: the path is empty and the
        // whole text is the name. "a/b.txt" gives "a/" and "b.txt".
        var name = path.LastIndexOf('/') + 1;
        outPath = path[..name];
        outBasename = path[name..];
    }

    public static void SplitBaseFilename(string fullName, out string outBasename, out string outExtention)
    {
        // Only the last dot counts: "a.tar.gz" gives "a.tar" and "gz".
        var dot = fullName.LastIndexOf('.');
        outBasename = dot < 0 ? fullName : fullName[..dot];
        outExtention = dot < 0 ? "" : fullName[(dot + 1)..];
    }

    public static void SplitFullFilename(string qualifiedName, out string outBasename, out string outExtention, out string outPath)
    {
        // The folders are split off first, because a dot in a folder name would otherwise be taken
        // for the start of the extension, as in "v1.2/readme".
        SplitFilename(qualifiedName, out var name, out outPath);
        SplitBaseFilename(name, out outBasename, out outExtention);
    }

    public static string StandardisePath(string init)
    {
        var path = WithSlashes(init);
        // An empty path stays empty, since adding a slash would turn it into the root.
        return path.Length == 0 || path.EndsWith('/') ? path : path + "/";
    }

    /// <summary>
    /// Removes all trailing slashes, so "a//" becomes "a" and "/" becomes empty.
    /// </summary>
    public static string StandardisePathWithoutSlash(string init) => WithSlashes(init).TrimEnd('/');

    public static int CountOf(string str, char what) => str.AsSpan().Count(what);

    /// <summary>Decodes a string whose characters are UTF-8 bytes.</summary>
    public static string DecodeFromUtf8(string? utf8String)
    {
        if (string.IsNullOrEmpty(utf8String)) return "";
        if (utf8String.Length > MaxUtf8Length)
            throw new ArgumentOutOfRangeException(nameof(utf8String), utf8String.Length, $"At most {MaxUtf8Length} bytes are decoded.");
        Span<byte> bytes = stackalloc byte[utf8String.Length];
        // Each character stands for one byte, so the characters 0xC3 and 0xA9 together decode to
        // "é".
        for (var i = 0; i < bytes.Length; i++) bytes[i] = (byte)utf8String[i];
        return Encoding.UTF8.GetString(bytes);
    }

    /// <summary>"A" becomes "\u41".</summary>
    public static string WordToUnicode(string? word) =>
        string.Concat((word ?? "").Select(letter => string.Create(CultureInfo.InvariantCulture, $"\\u{(int)letter:x}")));

    /// <summary>The inverse of <see cref="WordToUnicode"/>, up to the first part that isn't a number.</summary>
    public static string UnicodeToWord(string? unicode)
    {
        var word = new StringBuilder();
        foreach (var part in (unicode ?? "").Replace("\\", "").Split('u').Skip(1))
        {
            if (!int.TryParse(part, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var letter)) break;
            word.Append((char)letter);
        }
        return word.ToString();
    }

    /// <summary>The MD5 hash of the UTF-8 bytes in upper-case hex digits.</summary>
    public static string convertToMd5(string sourceStr) => Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(sourceStr)));

    private static string WithSlashes(string path) => path.Replace('\\', '/');
}
