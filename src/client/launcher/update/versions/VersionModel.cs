using System.Globalization;
using System.Xml.Linq;

namespace Tamsik.Update.Xml;

/// <summary>A step to a newer version of the resources.</summary>
public sealed record VersionModel
{
    public string ToVersion { get; private init; } = "";

    /// <summary>The pack that holds all files.</summary>
    public string ResourceUrl { get; private init; } = "";

    /// <summary>The list of the files in the pack.</summary>
    public string Map_url { get; private init; } = "";

    public string Map_md5 { get; private init; } = "";

    /// <summary>0 when it is not told.</summary>
    public long Map_size { get; private init; }

    internal static VersionModel Read(XElement step) => new()
    {
        ToVersion = step.Element("ToVersion")?.Value ?? "",
        ResourceUrl = Address(step.Element("PatchFile")),
        Map_url = Address(step.Element("mapFile")),
        Map_md5 = step.Element("mapFileMD5")?.Value ?? "",
        Map_size = long.TryParse(step.Element("mapFileSize")?.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var size) ? size : 0,
    };

    private static string Address(XElement? element) => (element?.Value ?? "").Replace('\\', '/');
}
