using System.Xml.Linq;
using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using Tamsik.Update.Manager;
using Tarsel.Xml;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Xml;

/// <summary>The content server's version file: the newest version for everybody, and the one for testers.</summary>
public sealed class ResourceVersionXml : VersionTree
{
    private const string _TAG = "ResourceVersion ";
    private const string Normal = "ResourceVersion/", Test = "ResourceVersion/test_tag/";

    // The publisher whose resellers have their own content.
    private const string Publisher = "vaski";

    public DataModel NormalFollow { get; set; } = new();
    public DataModel TestFollow { get; set; } = new();

    /// <summary>The ids of test devices.</summary>
    public List<string> WhiteCode { get; set; } = [];

    /// <summary>The program versions under test, each followed by ":true".</summary>
    public List<string> WhiteUsers { get; set; } = [];

    /// <summary>The IP addresses of testers.</summary>
    public List<string> WhiteIp { get; set; } = [];

    /// <summary>The file came over a protected connection, so the checksums that it lists can be trusted.</summary>
    public bool IsTrusted { get; set; }

    /// <summary>The address for the reseller that this installation came from.</summary>
    public static string ForChildChannel(string address)
    {
        if (PlatformToolPlugin.ChildChannel is "" or Publisher || !address.Contains(Publisher + "_")) return address;
        address = address.Replace(Publisher + "_", $"{Publisher}_{PlatformToolPlugin.ChildChannel}");
        Mirad.Engine.Log.Info("子渠道配置下载地址" + address); // "Download address of the sub-channel"
        return address;
    }

    /// <summary>Downloads the file. It contains the checksums of all other files, so a package with a key only accepts it with a signature.</summary>
    /// <param name="isTrusted">True if neither this file nor the one that named the server can have been altered on the way.</param>
    /// <param name="downloader">Another thread can abort the download through it.</param>
    public static int DownloadRemoteXml(string remoteUrl, string storeDir, string remoteXmlName, out bool isTrusted, FileDownload? downloader = null)
    {
        var source = SourceOf(remoteUrl);
        isTrusted = CodeSignature.IsProtected(remoteUrl) && CodeSignature.IsProtected(source);
        UpdateLog.ERROR_LOG("下载resourceVersionXml  ++++ "); // "Downloading resourceVersionXml"
        if (remoteXmlName.Length == 0 || !PathUtils.TryJoinBelow(storeDir, remoteXmlName, out var savePath))
        {
            UpdateLog.ERROR_LOG($"{remoteUrl} doesn't name a version file.");
            return RET_FAIL_RES_XML_PATH_ERROR;
        }
        downloader ??= new();
        var ret = downloader.DownloadFrom(source, savePath, 0, false);
        if (ret > 0 && CodeSignature.HasKey && downloader.CheckSignature(savePath, remoteUrl) <= 0)
        {
            UpdateLog.FAILURE_LOG($"{remoteUrl} has no valid signature.");
            File.Delete(savePath);
            return RET_FAIL_RES_FILE_MD5_ERROR;
        }
        if (ret is > 0 or RET_SKIP_BY_ABORT) return ret;
        UpdateLog.ERROR_LOG("downloadResourceVersion(): resource file is not exist or download fail!");
        return RET_FAIL_DOWNLOAD_RES_XML;
    }

    // The current server may be an unprotected mirror. Its version file also lists the other servers, so an unsigned one can't be trusted.
    private static string SourceOf(string remoteUrl)
    {
        var current = RangedTransfer.OnCurrentServer(remoteUrl);
        return CodeSignature.IsProtected(current) || CodeSignature.HasKey || !CodeSignature.IsProtected(remoteUrl) ? current : remoteUrl;
    }

    /// <summary>Downloads and reads the file that the address file in this folder names.</summary>
    public int DownloadAndParseRemoteXML(string appPath)
    {
        var addressFile = $"{appPath}/{VersionFileNames.Address}";
        if (!FileUtils.Exist(addressFile)) return RET_FAIL;
        var address = LocalVersion.ReadAddress(addressFile);
        UpdateLog.DEBUG_LOG("DownloadAndParseRemoteXML:" + address);
        address = ForChildChannel(address);
        UpdateLog.ERROR_LOG("ResourceVersionUrl:" + address);
        var name = VersionFileNames.NameAt(address);
        var ret = DownloadRemoteXml(address, PathUtils.STREAMINGASSETS_PATH, name, out _);
        return ret > 0 ? parseResouceVersionXml($"{PathUtils.STREAMINGASSETS_PATH}/{name}") : ret;
    }

    /// <summary>Also passes the other addresses of the content server to the update.</summary>
    public int parseResouceVersionXml(string path)
    {
        UpdateLog.INFO_LOG($"{_TAG}parseResouceVersionXml(string path):{path}");
        if (TarselXmlUtils.LoadXml(path) is not { } dom || IsWebPage(dom)) return RET_FAIL_PARSE_RES_XML_FILE;
        ReadNormal(dom, NormalFollow);
        if (ServersIn(dom) is { Length: > 0 } servers) UpdateManager.Instance.SetBackupCdn(servers);
        ReadTest(dom, TestFollow);
        WhiteCode.AddRange(Texts(dom, Test + "legal_client_machine_list/legal_client_machine"));
        WhiteUsers.AddRange(Texts(dom, Test + "legal_client_user_list/legal_client_user"));
        WhiteIp.AddRange(Texts(dom, Test + "legal_client_ip_list/legal_client_ip"));
        return RET_SUCCESS;
    }

    // A public Wi-Fi responds to every request with its login page until the player has logged in there.
    private static bool IsWebPage(XElement dom) => dom.Name.LocalName.Equals("html", StringComparison.OrdinalIgnoreCase);

    private static void ReadNormal(XElement dom, DataModel offer)
    {
        ReadCommon(dom, Normal, offer);
        offer.LoginIp = Parse(dom, Normal + "loginSever/login_Ip");
        offer.LoginPort = Parse(dom, Normal + "loginSever/login_Port");
        offer.AppVersion = Parse(dom, Normal + "CodeVersion_last/Version");
        offer.ClientUrl = Parse(dom, Normal + "CodeVersion_last/url");
        offer.AppSize = Parse(dom, Normal + "CodeVersion_last/size");
        offer.AppMd5 = Parse(dom, Normal + "CodeVersion_last/md5");
    }

    private static void ReadTest(XElement dom, DataModel offer)
    {
        ReadCommon(dom, Test, offer);
        offer.ServerIp = Parse(dom, Test + "get_client_ip_server_ip");
        offer.ServerPort = Parse(dom, Test + "get_client_ip_server_port");
        offer.LoginIp = Parse(dom, Test + "login_Ip");
        offer.LoginPort = Parse(dom, Test + "login_Port");
        offer.BigAppVersion = Parse(dom, Test + "big_app_version");
        offer.SmallAppVersion = Parse(dom, Test + "small_app_version");
        offer.AppVersion = Parse(dom, Test + "app_current_version");
        offer.ClientUrl = Parse(dom, Test + "app_update_url");
        offer.AppSize = Parse(dom, Test + "test_size");
        offer.AppMd5 = Parse(dom, Test + "test_md5");
    }

    private static void ReadCommon(XElement dom, string section, DataModel offer)
    {
        parse(dom, section + "VersionBase", offer.VersionModelBaseList);
        parse(dom, section + "VersionPatch", offer.VersionModelPatchList);
        offer.LanguageList = parseLanguage(dom, section + "languageList");
        offer.ServerList = Parse(dom, section + "serverListURL");
        offer.EnableForceUpdate = !bool.TryParse(Parse(dom, section + "ForceUpdate"), out var isForced) || isForced;
    }

    private static void parse(XElement dom, string domPath, List<VersionModel> versionList) =>
        versionList.AddRange((parseNodes(dom, domPath) ?? []).Select(VersionModel.Read));

    private static IEnumerable<string> Texts(XElement dom, string domPath) =>
        (parseNodes(dom, domPath) ?? []).Select(element => element.Value.Trim());
}
