using System.Globalization;
using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace Mirad;

/// <summary>The version file of this installation: its versions, its language and the source of its assets.</summary>
public sealed class GameLocalVersion
{
    private static GameLocalVersion? s_instance;

    // Reloaded if the folder has changed, since another game in this process has its own.
    private readonly Game? _game = Game.Current;
    private XElement? dom;
    private string m_appVersion = "";
    private string m_resVersion = "";
    private string m_platformName = "";
    private string m_pkgLevel = "";

    /// <summary>Read from its file on first use.</summary>
    public static GameLocalVersion Instance
    {
        get
        {
            Create();
            return s_instance!;
        }
    }

    /// <summary>If true, the package's file is read while the data folder has none.</summary>
    public static bool g_readFromApp { get; set; } = true;

    public static string LocalVersionPath => ResourcesUtils.InDataFolder("LocalVersion.xml");

    /// <summary>A text file whose first line is the content server's address.</summary>
    public static string LocalCDNPath => ResourcesUtils.InDataFolder("CDNSever.info");

    public string appVersion { get => ReadIfEmpty(ref m_appVersion); set => m_appVersion = value; }
    public string resVersion { get => ReadIfEmpty(ref m_resVersion); set => m_resVersion = value; }
    public string platformName { get => ReadIfEmpty(ref m_platformName); set => m_platformName = value; }
    public string pkgLevel { get => ReadIfEmpty(ref m_pkgLevel); set => m_pkgLevel = value; }
    public string cndServerXML { get; set; } = "";
    public int downloadPatchLevel { get; set; } = 20;

    /// <summary>True if the package was unpacked.</summary>
    public bool hasCopy { get; set; }

    public bool enableDownload { get; set; } = true;
    public int loadMode { get; set; }

    /// <summary>The number of the review package.</summary>
    public int derOdodiVer { get; set; }

    public bool useDecompress { get; set; }
    public LanguageType CurLanguage { get; set; }
    public AreaType CurArea { get; set; } = AreaType.TaiWan;

    /// <summary>True if the assets are in a separate expansion package.</summary>
    public bool ISOBBPack { get; set; }

    public static void Create()
    {
        if (s_instance is not null && s_instance._game == Game.Current) return;
        s_instance = new();
        s_instance.LoadFile("");
    }

    public static void Destroy() => s_instance = null;

    /// <summary>Reads the file; an empty path means the default one. False if it is missing or invalid; the values read so far are kept.</summary>
    public bool LoadFile(string pathname)
    {
        var path = pathname.Length > 0 ? pathname : DefaultPath;
        if (!FileUtils.Exist(path)) return false;
        var root = TarselXmlUtils.LoadXml(path);
        if (root is null)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, "parseLocalVersionXml(string path):  " + path);
            return false;
        }
        dom = root;
        var isComplete = Read(path);
        ReadServerAddress();
        return isComplete;
    }

    /// <summary>Writes the values back to the file's existing elements.</summary>
    public void SaveFile(string pathname)
    {
        Set("CDNServer", cndServerXML);
        Set("local_app_version", m_appVersion);
        Set("local_patch_res_version", m_resVersion);
        Set("platform_fid", m_platformName);
        Set("local_base_res_version", m_pkgLevel);
        Set("download_patch_level", Text(downloadPatchLevel));
        Set("hasCopy", Text(hasCopy));
        Set("enableDownload", Text(enableDownload));
        Set("LoadMode", Text(loadMode));
        Set("DerOdodiVer", Text(derOdodiVer));
        Set("UseDecompress", Text(useDecompress));
        Set("LanguageType", CurLanguage.ToString());
        Set("AreaType", Text((int)CurArea));
        Set("IsOBBPackage", Text(ISOBBPack));
        try
        {
            TarselXmlUtils.SaveXml(pathname.Length > 0 ? pathname : LocalVersionPath, dom);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, e.ToString());
        }

        void Set(string element, string value) => TarselXmlUtils.Set(dom, "local_info/" + element, value);
        static string Text(object value) => string.Create(CultureInfo.InvariantCulture, $"{value}").ToLowerInvariant();
    }

    /// <summary>Makes the next start unpack the package again.</summary>
    public void SetRepairResources()
    {
        LoadFile("");
        hasCopy = false;
        RepairAssetHelper.SetRepair();
        SaveFile("");
    }

    /// <summary>Also stores the language as the player's choice.</summary>
    public void SetLanguageType(LanguageType type)
    {
        CurLanguage = type;
        Launcher.LanguageSelector.SetPlayerPrefLanguage(type.ToString());
    }

    private static string DefaultPath =>
        g_readFromApp && !File.Exists(LocalVersionPath) ? ResourcesUtils.InPackage("LocalVersion.xml") : LocalVersionPath;

    private bool Read(string path)
    {
        m_appVersion = Get("local_app_version");
        cndServerXML = Get("CDNServer");
        m_resVersion = Get("local_patch_res_version");
        m_platformName = Get("platform_fid");
        m_pkgLevel = Get("local_base_res_version");
        downloadPatchLevel = Number("download_patch_level");
        hasCopy = Flag("hasCopy");
        enableDownload = Flag("enableDownload");
        loadMode = Number("LoadMode");
        derOdodiVer = Number("DerOdodiVer");
        useDecompress = Flag("UseDecompress");
        if (!Enum.TryParse<LanguageType>(Get("LanguageType"), out var language))
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, "local version read fail:[{0}], errorInfo:[{1}]",
                path, $"unknown language \"{Get("LanguageType")}\"");
            return false;
        }
        CurLanguage = language;
        if (int.TryParse(Get("AreaType"), NumberStyles.Integer, CultureInfo.InvariantCulture, out var area))
            CurArea = (AreaType)area;
        ISOBBPack = Flag("IsOBBPackage");
        return true;

        string Get(string element) => TarselXmlUtils.Parse(dom, "local_info/" + element);
        bool Flag(string element) => bool.TryParse(Get(element), out var flag) && flag;
        int Number(string element) => int.TryParse(Get(element), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    private void ReadServerAddress()
    {
        if (!File.Exists(LocalCDNPath)) return;
        try
        {
            if (File.ReadLines(LocalCDNPath).FirstOrDefault() is { Length: > 0 } address) cndServerXML = address;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, "local LocalCDNPath read fail:[{0}], errorInfo:[{1}]", LocalCDNPath, e);
        }
    }

    private string ReadIfEmpty(ref string field)
    {
        if (field.Length == 0) LoadFile("");
        return field;
    }
}
