using System.Globalization;
using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace Mirad;

/// <summary>What the content server says about the newest version, its addresses and its switches.</summary>
public sealed class GameResourceVersion
{
    private XElement? dom;

    private GameResourceVersion() { }

    public static GameResourceVersion Instance { get; } = new();

    public static string DefaultLocalVersionPath => ResourcesUtils.GetAssetRealPath("ResourceVersion.xml");

    /// <summary>This device or this version takes part in a test and uses its servers.</summary>
    public bool IsTest { get; private set; }

    public bool useUpLoadLog { get; private set; }

    /// <summary>The edition is under review and shows the assets made for that.</summary>
    public bool inReviewTag { get; private set; }

    public string loginIp { get; private set; } = "";
    public int loginPort { get; private set; }

    /// <summary>The service that lists the servers; empty without one.</summary>
    public string ServerListUrl { get; private set; } = "";

    /// <summary>The languages on offer.</summary>
    public string[]? LanguageList { get; private set; }

    /// <summary>The patch of the resources; null when there is none.</summary>
    public VersionBase? ResInfo { get; private set; }

    /// <summary>Reads the file; an empty path means its usual place. False when it is missing or broken; what was read until then stays.</summary>
    public bool LoadFile(string pathname)
    {
        var path = pathname.Length > 0 ? pathname : DefaultLocalVersionPath;
        if (!FileUtils.Exist(path) || TarselXmlUtils.LoadXml(path) is not { } root)
            return false;
        dom = root;
        try
        {
            Read(root);
            return true;
        }
        catch (FormatException e)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, "local version read fail:[{0}], errorInfo:[{1}]", path, e.Message);
            return false;
        }
    }

    /// <summary>Writes the languages on offer into the file.</summary>
    public void SaveLanguageList(string languages, string xmlPath)
    {
        if (dom is null)
            return;
        TarselXmlUtils.Set(dom, "ResourceVersion/languageList", languages);
        TarselXmlUtils.Set(dom, "ResourceVersion/test_tag/languageList", languages);
        TarselXmlUtils.SaveXml(xmlPath, dom);
    }

    private void Read(XElement root)
    {
        var test = root.Element("test_tag");
        IsTest = TakesPartInTest(test);
        useUpLoadLog = test?.Element("get_client_ip_server_port")?.Value == "true";
        inReviewTag = root.Element("game_notice_title")?.Value == "true";
        Number(root, "net_protocol_version");
        StoredSettings.SetText("IsEnablePoint", test?.Element("big_app_version")?.Value ?? "");

        ServerListUrl = root.Element("serverListURL")?.Value.Trim() ?? "";
        var login = IsTest ? test : root.Element("loginSever");
        if (!IsTest || login?.Element("login_Ip") is not null)
            loginIp = login?.Element("login_Ip")?.Value ?? "";
        if (!IsTest || login?.Element("login_Port") is not null)
            loginPort = Number(login, "login_Port");
        var source = IsTest ? test : root;
        if (source?.Element("languageList")?.Value is { Length: > 0 } languages)
            LanguageList = languages.Split('@', StringSplitOptions.TrimEntries);
        if (source?.Element("VersionBase") is { } patch)
            ResInfo = VersionBase.TryParse(patch);
        HttpDownload.UseServers([.. root.Elements("notice").Select(notice => notice.Element("message")?.Value.Trim() ?? "")]);
    }

    private static bool TakesPartInTest(XElement? test)
    {
        if (test?.Element("get_client_ip_server_ip")?.Value != "true")
            return false;
        return IsListed(PlatformToGame.getIMEI(), "legal_client_machine_list", entry => entry)
            || IsListed(GameLocalVersion.Instance.appVersion, "legal_client_user_list", entry => entry.Split(':')[0]);

        bool IsListed(string own, string list, Func<string, string> relevant) =>
            own.Length > 0 && test.Element(list)?.Elements().Any(entry => relevant(entry.Value) == own) == true;
    }

    private static int Number(XElement? parent, string element) =>
        int.TryParse(parent?.Element(element)?.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"\"{element}\" is \"{parent?.Element(element)?.Value}\", which is no number.");

    /// <summary>A step from one version of the resources to another.</summary>
    public sealed class VersionBase
    {
        public string fromVersion { get; private set; } = "";
        public string toVersion { get; private set; } = "";

        /// <summary>The pack that holds all files.</summary>
        public string url { get; private set; } = "";

        public string md5 { get; private set; } = "";
        public int size { get; private set; }

        /// <summary>The list of the files in the pack.</summary>
        public string mapFileUrl { get; private set; } = "";

        public string mapFileMd5 { get; private set; } = "";
        public int mapFileSize { get; private set; }

        /// <summary>What cannot be read is logged, and the record keeps what came before.</summary>
        public static VersionBase TryParse(XElement element)
        {
            var record = new VersionBase();
            try
            {
                record.fromVersion = Text("FromVersion");
                record.toVersion = Text("ToVersion");
                record.url = Text("PatchFile");
                record.md5 = Text("PatchFileMD5");
                record.size = Number(element, "FileSize");
                record.mapFileUrl = Text("mapFile");
                record.mapFileMd5 = Text("mapFileMD5");
                record.mapFileSize = Number(element, "mapFileSize");
            }
            catch (FormatException e)
            {
                ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, e.Message);
            }
            return record;

            string Text(string name) => element.Element(name)?.Value ?? "";
        }
    }
}
