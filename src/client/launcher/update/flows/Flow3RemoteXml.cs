using System.Xml.Linq;
using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;
using Tarsel.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Asks the content server for its newest version.</summary>
public class Flow3RemoteXml : DownloadFlow
{
    // A new answer is saved under this name until it has been parsed. Without one, the game uses the last valid answer.
    private const string PendingName = VersionFileNames.Remote + ".new";

    // Exists if the installed files are a test version.
    private static string TestMarker => $"{_storeDir}/TestVersion.txt";

    private string _remoteXmlName = "";
    private string _imieOrMacOrIdfa = "";
    private string _whiteIP = "";
    private bool _useTestFlow;

    public override FlowEnum GetFlowType() => FlowEnum.Flow3RemoteXml;

    /// <summary>The content server recognises testers by these.</summary>
    public void SetExternalData(string imeiOrMacOrIdfa, string ip) => (_imieOrMacOrIdfa, _whiteIP) = (imeiOrMacOrIdfa, ip);

    public override void Uninitialize()
    {
        base.Uninitialize();
        _useTestFlow = false;
    }

    protected override int DoWork()
    {
        if (LocalXml is null)
            return Report(LauncherPoint.RemoteVersion, CodeDefine.RET_INIT, "LocalXml is Null, skip RemoteXML check");
        if (LocalXml.EnableDownload == "false") return CodeDefine.RET_SKIP_BY_DISABLEDOWNLOAD;
        var address = ResourceVersionXml.ForChildChannel(ReadAddress() ?? LocalXml.ResourceVersionUrl);
        var ret = Ask(address);
        if (ret > 0 && ChangesSection()) return CodeDefine.RET_SKIP_BY_FORCE_TRANS_RESOURCE;
        if (ret > 0) LanguageSelector.CheckLanguage(CurrentRemoteData);
        return Report(LauncherPoint.RemoteVersion, ret, ret < 0 ? $"download remoteXML Fail:{address}" : "");
    }

    /// <summary>Null if no file of the installation names one.</summary>
    protected static string? ReadAddress()
    {
        var line = LocalVersion.ReadAddress(LocalVersion.LocalCDNPath);
        if (VersionFileNames.NameAt(line).Contains("ResourceVersion")) return line;
        // "Reading the CDN server file failed, using the address in localVersion"
        UpdateLog.ERROR_LOG("读取CDNSever配置错误,改读取localVersion中配置的地址 ");
        return null;
    }

    protected int Ask(string address)
    {
        // An earlier run may have failed because of its answer. That one is used again only when the server in use has no other.
        var earlier = CurrentFlowResult > 0 ? RemoteXml : null;
        var ret = Fetch(address);
        if (ret <= 0 && earlier is not null) (RemoteXml, ret) = (earlier, CodeDefine.RET_SUCCESS);
        if (ret > 0) ChooseSection();
        return ret;
    }

    private int Fetch(string address)
    {
        _remoteXmlName = VersionFileNames.NameAt(address);
        UpdateLog.ERROR_LOG("ResourceVersionUrl:" + address);
        var name = _remoteXmlName.Length > 0 ? PendingName : "";
        var ret = ResourceVersionXml.DownloadRemoteXml(address, _storeDir, name, out var isTrusted, _fileDownload);
        if (ret > 0) ret = parseResourceXml($"{_storeDir}/{PendingName}");
        if (ret <= 0) return ret;
        RemoteXml!.IsTrusted = isTrusted;
        var isOutdated = IsOutdated();
        if (isOutdated && !isTrusted)
        {
            UpdateLog.ERROR_LOG($"{address} offers {RemoteXml.NormalFollow.ResVersion}. It is ignored, since a newer version was offered before.");
            File.Delete($"{_storeDir}/{PendingName}");
            parseResourceXml($"{_storeDir}/{VersionFileNames.Remote}");
        }
        else
        {
            KeepInstalledStep();
            File.Move($"{_storeDir}/{PendingName}", $"{_storeDir}/{VersionFileNames.Remote}", true);
        }
        if (isOutdated)
            foreach (var section in Sections) section.VersionModelBaseList.Clear();
        return ret;
    }

    /// <summary>
    /// True if a newer version file was signed before. No files are installed from the older one then. Unless the connection is protected,
    /// an attacker may have replayed it with its valid signature, so it names no login server and no program either.
    /// </summary>
    private bool IsOutdated()
    {
        // An unsigned file could claim any version number, and would then block later versions.
        if (!CodeSignature.HasKey) return false;
        // Everybody remembers the test versions, because an old file may list this player as a tester.
        return IsOlder(RemoteXml!.NormalFollow, VersionFileNames.Newest, ReadVersion(_inAppLocalXmlPath)?.PatchResVersion ?? "")
            || IsOlder(RemoteXml.TestFollow, VersionFileNames.NewestTest, "") && useTestFlow();
    }

    private static bool IsOlder(DataModel offer, string record, string packaged)
    {
        if (offer.VersionModelBaseList.Count == 0) return false;
        var path = $"{_storeDir}/{record}";
        var newest = File.Exists(path) ? File.ReadAllText(path) : packaged;
        if (Versions.Compare(offer.ResVersion, newest) > 0) FileUtils.SaveStringFile(path, offer.ResVersion);
        return Versions.Compare(offer.ResVersion, newest) < 0;
    }

    /// <summary>
    /// True if the player has begun or ceased to be a tester. Test versions have numbers of their own, so the update then starts from the
    /// packaged files.
    /// </summary>
    private bool ChangesSection()
    {
        var isTest = CurrentRemoteData == RemoteXml!.TestFollow;
        if (CurrentRemoteData!.VersionModelBaseList.Count == 0 || File.Exists(TestMarker) == isTest) return false;
        var hasUpdates = InstalledVersion != ReadVersion(_inAppLocalXmlPath)?.PatchResVersion;
        // Deleted first: without it, the next start copies the package even if this one ends here.
        if (hasUpdates) File.Delete(_storedLocalXmlPath);
        if (isTest) FileUtils.SaveByteFile(TestMarker, []);
        else File.Delete(TestMarker);
        return hasUpdates;
    }

    private string? InstalledVersion => (LocalXml ?? ReadVersion(_storedLocalXmlPath))?.PatchResVersion;

    private static int compare(VersionModel t1, VersionModel t2) => Versions.Compare(t1.ToVersion, t2.ToVersion);

    private int parseResourceXml(string remoteXmlPath)
    {
        var ret = (RemoteXml = new()).parseResouceVersionXml(remoteXmlPath);
        sortBaseVersion();
        return ret;
    }

    // The installed file list holds offsets into the pack of its own version, so that version's entry is kept when the server moves on.
    private void KeepInstalledStep()
    {
        const string Step = "VersionBase", Version = "ToVersion";
        var (waiting, stored) = ($"{_storeDir}/{PendingName}", $"{_storeDir}/{VersionFileNames.Remote}");
        if (InstalledVersion is not { } installed || !File.Exists(stored)
            || TarselXmlUtils.LoadXml(stored) is not { } old || TarselXmlUtils.LoadXml(waiting) is not { } answer)
            return;
        foreach (var (section, oldSection) in ((XElement?, XElement?)[])[(answer, old), (answer.Element("test_tag"), old.Element("test_tag"))])
            if (StepIn(oldSection) is { } step && StepIn(section) is null) section?.Add(step);
        TarselXmlUtils.SaveXml(waiting, answer);

        XElement? StepIn(XElement? section) => section?.Elements(Step).FirstOrDefault(step => step.Element(Version)?.Value == installed);
    }

    private void ChooseSection() => CurrentRemoteData = (_useTestFlow = useTestFlow()) ? RemoteXml!.TestFollow : RemoteXml!.NormalFollow;

    private bool useTestFlow() => _useTestFlow || RemoteXml!.TestFollow.ServerIp != "false"
        && (RemoteXml.WhiteUsers.Contains(LocalXml?.LocalAppVersion + ":true")
            || _imieOrMacOrIdfa.Length > 0 && RemoteXml.WhiteCode.Contains(_imieOrMacOrIdfa)
            || _whiteIP.Length > 0 && RemoteXml.WhiteIp.Contains(_whiteIP));

    private DataModel[] Sections => [RemoteXml!.NormalFollow, RemoteXml.TestFollow];

    private void sortBaseVersion()
    {
        foreach (var section in Sections)
        {
            section.VersionModelPatchList.Sort(compare);
            section.VersionModelBaseList.Sort(compare);
        }
    }
}
