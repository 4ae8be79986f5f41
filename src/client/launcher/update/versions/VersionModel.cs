using System.Xml.Linq;
using Mirad;

namespace Tamsik.Update.Xml;

/// <summary>An update step to a newer version of the resources. Values that the server doesn't state are empty.</summary>
public sealed class VersionModel : IComparable
{
    public string FromVersion { get; set; } = "";
    public string ToVersion { get; set; } = "";

    /// <summary>The pack with all files, its checksum and its size.</summary>
    public string ResourceUrl { get; set; } = "";
    public string Md5 { get; set; } = "";
    public string FileSize { get; set; } = "";

    /// <summary>The file list of the pack, its checksum and its size.</summary>
    public string Map_url { get; set; } = "";
    public string Map_md5 { get; set; } = "";
    public string Map_size { get; set; } = "";

    public string Stage { get; set; } = "";

    /// <summary>A step without its own version only records what was patched.</summary>
    public bool IsWhole => Versions.Compare(ToVersion, "0") > 0;

    public int CompareTo(object? obj) => obj is not VersionModel other ? 0 : Versions.Compare(ToVersion, other.ToVersion) < 0 ? -1 : 1;

    internal static VersionModel Read(XElement step)
    {
        return new()
        {
            FromVersion = Text("FromVersion"),
            ToVersion = Text("ToVersion"),
            ResourceUrl = Text("PatchFile").Replace('\\', '/'),
            Md5 = Text("PatchFileMD5"),
            FileSize = Text("FileSize"),
            Map_url = Text("mapFile").Replace('\\', '/'),
            Map_md5 = Text("mapFileMD5"),
            Map_size = Text("mapFileSize"),
            Stage = Text("ToVersion"),
        };

        string Text(string child) => step.Element(child)?.Value ?? "";
    }
}
