using System.Xml.Linq;
using Common;
using Mirad;
using Tamsik.Update;
using Tamsik.UpdateForm.Center;
using Tarsel.Xml;

namespace Launcher;

/// <summary>The version of this installation before the update. Files in the data folder take precedence over packaged ones.</summary>
public sealed class LocalVersion
{
    private static LocalVersion? ins;

    private XElement? dom;

    /// <summary>Read from its file on first use.</summary>
    public static LocalVersion Instance => ins ??= Read();

    public static string LocalVersionPath => Find(VersionFileNames.Local);

    public static string LocalCDNPath => Find(VersionFileNames.Address);

    /// <summary>The program's version, as reported by the host.</summary>
    public string AppVerison { get; private set; } = "";

    public string ResVerison { get; private set; } = "";

    /// <summary>The address of the content server's version file.</summary>
    public string m_remoteVersionURL { get; private set; } = "";

    public string m_cndServer { get; private set; } = "";

    /// <summary>True if the package was unpacked completely.</summary>
    public bool HasCopy { get; private set; }

    public bool m_enableDownload { get; private set; } = true;

    public int m_loadMode { get; private set; }

    /// <summary>True if the assets are in a separate expansion package.</summary>
    public bool IsObbPack { get; set; }

    public AreaType CurArea { get; set; } = AreaType.TaiWan;

    /// <summary>The language of the last update.</summary>
    public string CurLanguageType { get; private set; } = LanguageSelector.DefaultLanguage;

    public static void Destroy() => ins = null;

    /// <summary>The first line of an address file, on disk or in the package. Empty if there is none.</summary>
    public static string ReadAddress(string path)
    {
        try
        {
            using var file = FileUtils.Exist(path) ? FileUtils.OpenFileStream(path) : null;
            return file is null ? "" : new StreamReader(file).ReadLine()?.Trim() ?? "";
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Launcher.LogErrorToFile($"local LocalCDNPath read fail:[{path}], errorInfo:[{e}]");
            return "";
        }
    }

    /// <summary>Reads the file; an empty path means the default one. False if it is missing or invalid.</summary>
    public bool LoadFile(string pathname)
    {
        var path = pathname.Length > 0 ? pathname : LocalVersionPath;
        if (!FileUtils.Exist(path)) return false;
        if (TarselXmlUtils.LoadXml(path) is not { } root)
        {
            Launcher.LogToFile("parseLocalVersionXml(string path):  " + path);
            return false;
        }
        dom = root;
        AppVerison = BuildVersion.AppVer;
        ResVerison = Text("local_patch_res_version");
        m_remoteVersionURL = ReadAddress(LocalCDNPath) is { Length: > 0 } address ? address : Text("version_url");
        m_cndServer = Text("CDNServer");
        HasCopy = Flag("hasCopy");
        m_enableDownload = Flag("enableDownload");
        m_loadMode = Number("LoadMode") ?? 0;
        IsObbPack = Flag("IsOBBPackage");
        CurArea = (AreaType?)Number("AreaType") ?? CurArea;
        CurLanguageType = Text("LanguageType");
        return true;
    }

    private static LocalVersion Read()
    {
        var version = new LocalVersion();
        version.LoadFile("");
        return version;
    }

    private static string Find(string name) =>
        File.Exists(ResourcesUtils.InDataFolder(name)) ? ResourcesUtils.InDataFolder(name) : ResourcesUtils.InPackage(name);

    private string Text(string element) => TarselXmlUtils.Parse(dom, "local_info/" + element);

    private bool Flag(string element) => bool.TryParse(Text(element), out var flag) && flag;

    private int? Number(string element) => int.TryParse(Text(element), out var number) ? number : null;
}
