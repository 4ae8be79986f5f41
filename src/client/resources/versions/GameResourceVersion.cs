using System.Globalization;
using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace Mirad;

/// <summary>The content server's version file: the newest version, the addresses and the switches.</summary>
public sealed class GameResourceVersion : VersionTree
{
    private const string Root = "ResourceVersion/", Test = "ResourceVersion/test_tag/";

    private XElement? dom;

    private GameResourceVersion() { }

    public static GameResourceVersion Instance { get; } = new();

    public static string DefaultLocalVersionPath => ResourcesUtils.GetOwnPath("ResourceVersion.xml");

    /// <summary>True if this device or version takes part in a test and uses the test servers.</summary>
    public bool IsTest { get; private set; }

    public bool useUpLoadLog { get; private set; }

    /// <summary>True if the edition is under review and shows the review assets.</summary>
    public bool inReviewTag { get; private set; }

    public int m_net_protocol { get; private set; }

    /// <summary>The newest program: its version, its address and its size.</summary>
    public string m_remoteVersion { get; private set; } = "";
    public string m_apkurl { get; private set; } = "";
    public int m_bagSize { get; private set; }

    public string loginIp { get; private set; } = "";
    public int loginPort { get; private set; }

    /// <summary>The address of the server list; empty if there is none.</summary>
    public string ServerListUrl { get; private set; } = "";

    /// <summary>The languages on offer.</summary>
    public string[]? LanguageList { get; private set; }

    /// <summary>The patch of the resources; null when there is none.</summary>
    public VersionBase? ResInfo { get; private set; }

    /// <summary>Reads the file; an empty path means the default one. False if it is missing or invalid; the values read so far are kept.</summary>
    public bool LoadFile(string pathname = "")
    {
        var path = string.IsNullOrEmpty(pathname) ? DefaultLocalVersionPath : pathname;
        if (!FileUtils.Exist(path) || TarselXmlUtils.LoadXml(path) is not { } root) return false;
        dom = root;
        try
        {
            Read();
            return true;
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, "local version read fail:[{0}], errorInfo:[{1}]", path, e.Message);
            return false;
        }
    }

    /// <summary>Writes the languages on offer into the file.</summary>
    public void SaveLanguageList(string languages, string xmlPath)
    {
        if (dom is null) return;
        Set(dom, Root + "languageList", languages);
        Set(dom, Test + "languageList", languages);
        TarselXmlUtils.SaveXml(xmlPath, dom);
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private void Read()
    {
        IsTest = IsTester();
        useUpLoadLog = Parse(dom, Test + "get_client_ip_server_port") == "true";
        inReviewTag = Parse(dom, Root + "game_notice_title") == "true";
        m_net_protocol = Number(Parse(dom, Root + "net_protocol_version"));
        StoredSettings.SetText("IsEnablePoint", Parse(dom, Test + "big_app_version"));
        ServerListUrl = Parse(dom, Root + "serverListURL").Trim();
        if (IsTest)
            ReadTest();
        else
            ReadNormal();
        HttpDownload.UseServers(ServersIn(dom));
    }

    private void ReadNormal()
    {
        m_remoteVersion = Parse(dom, Root + "CodeVersion_last/Version");
        m_apkurl = Parse(dom, Root + "CodeVersion_last/url");
        m_bagSize = Number(Parse(dom, Root + "CodeVersion_last/size"));
        loginIp = Parse(dom, Root + "loginSever/login_Ip");
        loginPort = Number(Parse(dom, Root + "loginSever/login_Port"));
        LanguageList = parseLanguage(dom, Root + "languageList") ?? LanguageList;
        if (parseNodes(dom, Root + "VersionBase") is [var first, ..] steps)
            ResInfo = VersionBase.TryParse(InstalledAmong(steps) ?? first);
    }

    // Values that the test section lacks keep their normal value.
    private void ReadTest()
    {
        loginIp = ParseDom(dom, Test + "login_Ip")?.Value ?? loginIp;
        if (ParseDom(dom, Test + "login_Port") is { } port) loginPort = Number(port.Value);
        m_remoteVersion = ParseDom(dom, Test + "app_current_version")?.Value ?? m_remoteVersion;
        m_apkurl = ParseDom(dom, Test + "app_update_url")?.Value ?? m_apkurl;
        if (ParseDom(dom, Test + "test_size") is { } size)
            m_bagSize = (int)double.Parse(size.Value, CultureInfo.InvariantCulture);
        LanguageList = parseLanguage(dom, Test + "languageList") ?? LanguageList;
        if (parseNodes(dom, Test + "VersionBase") is [.., var last] steps)
            ResInfo = VersionBase.TryParse(InstalledAmong(steps) ?? last);
    }

    // The installed file list contains offsets into the pack of its own version, and fits no other.
    private static XElement? InstalledAmong(XElement[] steps) =>
        steps.Length > 1 ? Array.Find(steps, step => step.Element("ToVersion")?.Value == GameLocalVersion.Instance.resVersion) : null;

    private bool IsTester()
    {
        return Parse(dom, Test + "get_client_ip_server_ip") == "true"
            && (IsListed(GamePlatformToolPlugin.getIMEI(), "legal_client_machine_list", entry => entry)
                || IsListed(GameLocalVersion.Instance.appVersion, "legal_client_user_list", entry => entry.Split(':')[0]));

        bool IsListed(string own, string list, Func<string, string> relevant) =>
            own.Length > 0 && ParseDom(dom, Test + list)?.Elements().Any(entry => relevant(entry.Value) == own) == true;
    }

    /// <summary>An update step from one version of the resources to another.</summary>
    public sealed class VersionBase
    {
        public string fromVersion { get; private set; } = "";
        public string toVersion { get; private set; } = "";

        /// <summary>The pack with all files.</summary>
        public string url { get; private set; } = "";

        public string md5 { get; private set; } = "";
        public int size { get; private set; }

        /// <summary>The file list of the pack.</summary>
        public string mapFileUrl { get; private set; } = "";

        public string mapFileMd5 { get; private set; } = "";
        public int mapFileSize { get; private set; }

        /// <summary>Unreadable values are logged, and keep their previous value.</summary>
        public static VersionBase TryParse(XElement element)
        {
            var record = new VersionBase();
            try
            {
                record.fromVersion = Text("FromVersion");
                record.toVersion = Text("ToVersion");
                record.url = Text("PatchFile");
                record.md5 = Text("PatchFileMD5");
                record.size = Number(Text("FileSize"));
                record.mapFileUrl = Text("mapFile");
                record.mapFileMd5 = Text("mapFileMD5");
                record.mapFileSize = Number(Text("mapFileSize"));
            }
            catch (Exception e) when (e is FormatException or OverflowException)
            {
                ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, e.Message);
            }
            return record;

            string Text(string name) => element.Element(name)?.Value ?? "";
        }
    }
}
