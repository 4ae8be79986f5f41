using System.Globalization;
using System.Xml.Linq;

namespace Tamsik.Update.Xml;

/// <summary>A step to a newer version of the resources.</summary>
public sealed record VersionModel
{
    public string ToVersion { get; private init; } = "";

    /// <summary>The pack that holds all files.</summary>
    public string ResourceUrl { get; private init; } = "";

    /// <summary>Of the pack; empty when it is not told.</summary>
    public string Md5 { get; private init; } = "";

    /// <summary>Of the pack; 0 when it is not told.</summary>
    public long FileSize { get; private init; }

    /// <summary>The list of the files in the pack.</summary>
    public string Map_url { get; private init; } = "";

    public string Map_md5 { get; private init; } = "";

    /// <summary>0 when it is not told.</summary>
    public long Map_size { get; private init; }

    internal static VersionModel Read(XElement step) => new()
    {
        ToVersion = step.Element("ToVersion")?.Value ?? "",
        ResourceUrl = Address(step.Element("PatchFile")),
        Md5 = step.Element("PatchFileMD5")?.Value ?? "",
        FileSize = Size(step.Element("FileSize")),
        Map_url = Address(step.Element("mapFile")),
        Map_md5 = step.Element("mapFileMD5")?.Value ?? "",
        Map_size = Size(step.Element("mapFileSize")),
    };

    internal static long Size(XElement? element) => long.TryParse(element?.Value, CultureInfo.InvariantCulture, out var size) ? Math.Max(0, size) : 0;

    internal static string Address(XElement? element) => (element?.Value ?? "").Replace('\\', '/');
}
