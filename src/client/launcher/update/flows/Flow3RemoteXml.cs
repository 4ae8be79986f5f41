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

    // Kept through repairs and program updates, which reset the installed version to the package's.
    private static string NewestVersionPath => $"{_storeDir}/NewestVersion.txt";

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
        ChooseSection();
        if (IsOutdated(CurrentRemoteData!))
        {
            UpdateLog.ERROR_LOG($"{address} offers {CurrentRemoteData!.ResVersion}. It is ignored, since a newer version was offered before.");
            File.Delete($"{_storeDir}/{PendingName}");
            CurrentRemoteData.VersionModelBaseList.Clear();
            return ret;
        }
        KeepInstalledStep();
        File.Move($"{_storeDir}/{PendingName}", $"{_storeDir}/{VersionFileNames.Remote}", true);
        return ret;
    }

    /// <summary>
    /// True if the player has had a newer version. Nothing of the offer is used then, not even its login server: an attacker could replay an old
    /// file with its valid signature.
    /// </summary>
    private bool IsOutdated(DataModel offer)
    {
        if (offer.VersionModelBaseList.Count == 0) return false;
        if (Versions.Compare(offer.ResVersion, InstalledVersion) < 0) return true;
        // An unsigned file could claim any version number, and would then block later versions.
        if (!CodeSignature.HasKey) return false;
        var newest = File.Exists(NewestVersionPath) ? File.ReadAllText(NewestVersionPath) : "";
        if (Versions.Compare(offer.ResVersion, newest) > 0) FileUtils.SaveStringFile(NewestVersionPath, offer.ResVersion);
        return Versions.Compare(offer.ResVersion, newest) < 0;
    }

    private string? InstalledVersion => (LocalXml ?? ReadVersion(_storedLocalXmlPath))?.PatchResVersion;

    private static int compare(VersionModel t1, VersionModel t2) => Versions.Compare(t1.ToVersion, t2.ToVersion);

    private int parseResourceXml(string remoteXmlPath) => (RemoteXml = new()).parseResouceVersionXml(remoteXmlPath);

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

    private void ChooseSection()
    {
        CurrentRemoteData = useTestFlow() ? RemoteXml!.TestFollow : RemoteXml!.NormalFollow;
        sortBaseVersion();
    }

    private bool useTestFlow() => _useTestFlow |= RemoteXml!.TestFollow.ServerIp != "false"
        && (RemoteXml.WhiteUsers.Contains(LocalXml?.LocalAppVersion + ":true")
            || _imieOrMacOrIdfa.Length > 0 && RemoteXml.WhiteCode.Contains(_imieOrMacOrIdfa)
            || _whiteIP.Length > 0 && RemoteXml.WhiteIp.Contains(_whiteIP));

    private void sortBaseVersion()
    {
        CurrentRemoteData?.VersionModelPatchList.Sort(compare);
        CurrentRemoteData?.VersionModelBaseList.Sort(compare);
    }
}
