using System.Xml.Linq;
using Common;
using Mirad;
using Tamsik.Update.Flow;
using Tarsel.Xml;

namespace Launcher;

/// <summary>What the launcher has to know of this installation before the update begins. The data folder's files stand before the package's.</summary>
public sealed class LocalVersion
{
    private static LocalVersion? ins;

    private readonly XElement? dom = FileUtils.Exist(LocalVersionPath) ? TarselXmlUtils.LoadXml(LocalVersionPath) : null;

    /// <summary>Read from its file on first use.</summary>
    public static LocalVersion Instance => ins ??= new();

    public static string LocalVersionPath => Find(UpdateState.VersionFile);

    public static string LocalCDNPath => Find(UpdateState.AddressFile);

    public string ResVerison => Text("local_patch_res_version");

    /// <summary>Whether the package was unpacked to the end.</summary>
    public bool HasCopy => Flag("hasCopy");

    /// <summary>Whether the assets come in a package of their own.</summary>
    public bool IsObbPack => Flag("IsOBBPackage");

    public GameLoadMode LoadMode => Enum.TryParse<GameLoadMode>(Text("LoadMode"), out var mode) ? mode : default;

    /// <summary>Where the content server tells its newest version.</summary>
    public string RemoteVersionURL => ReadAddress() ?? Text("version_url");

    public static void Destroy() => ins = null;

    /// <summary>The first line of <see cref="LocalCDNPath"/>; null without one.</summary>
    public static string? ReadAddress()
    {
        using var file = FileUtils.Exist(LocalCDNPath) ? FileUtils.OpenFileStream(LocalCDNPath) : null;
        return file is not null && new StreamReader(file).ReadLine()?.Trim() is { Length: > 0 } line ? line : null;
    }

    private static string Find(string name) => File.Exists(ResourcesUtils.InDataFolder(name)) ? ResourcesUtils.InDataFolder(name) : ResourcesUtils.InPackage(name);

    private string Text(string element) => TarselXmlUtils.Parse(dom, "local_info/" + element);

    private bool Flag(string element) => bool.TryParse(Text(element), out var flag) && flag;
}
