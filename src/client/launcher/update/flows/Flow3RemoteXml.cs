using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Asks the content server for its newest version.</summary>
public class Flow3RemoteXml(UpdateState state) : BaseFlow(state)
{
    // The game reads the file under this name too.
    private const string FileName = "ResourceVersion.xml";

    // A publisher whose resellers have content of their own.
    private const string Publisher = "vaski";

    public override FlowEnum FlowType => FlowEnum.Flow3RemoteXml;

    public override LauncherPoint Point => LauncherPoint.RemoteVersion;

    public override int Work()
    {
        if (!State.LocalXml!.EnableDownload)
            return CodeDefine.RET_SKIP_BY_DISABLEDOWNLOAD;
        var code = Fetch(ReadAddress() is { } address ? ForChildChannel(address) : State.LocalXml.ResourceVersionUrl);
        if (code == CodeDefine.RET_SUCCESS)
            LanguageSelector.CheckLanguage(State.CurrentRemoteData, State.LocalXml.LanguangeType);
        return code;
    }

    /// <summary>Null when the installation has no file that names one.</summary>
    protected static string? ReadAddress() => LocalVersion.ReadAddress() is { } line && Path.GetFileName(line).Contains("ResourceVersion") ? line : null;

    protected int Fetch(string address)
    {
        Failure = $"download remoteXML Fail:{address}";
        var server = HttpDownload.OnCurrentServer(address);
        if (!Uri.TryCreate(server, UriKind.Absolute, out _) || server.EndsWith('/'))
            return CodeDefine.RET_FAIL_RES_XML_PATH_ERROR;
        // Without an answer the game goes on with what the server said last.
        var waiting = $"{State.StorePath}/{FileName}.new";
        var code = new FileDownload().DownloadUseBackCdn(waiting, address, 0, State.Abort);
        if (code <= 0)
            return code == CodeDefine.RET_SKIP_BY_ABORT ? code : CodeDefine.RET_FAIL_DOWNLOAD_RES_XML;
        var remote = new ResourceVersionXml();
        if (!remote.parseResouceVersionXml(waiting))
            return CodeDefine.RET_FAIL_PARSE_RES_XML_FILE;
        File.Move(waiting, $"{State.StorePath}/{FileName}", true);

        // Another server counts no more than the one that named it.
        State.IsRemoteTrusted = CodeSignature.IsProtected(address) && CodeSignature.IsProtected(server);
        HttpDownload.UseServers(remote.Servers);
        State.CurrentRemoteData = useTestFlow(remote) ? remote.TestFollow : remote.NormalFollow;
        return CodeDefine.RET_SUCCESS;
    }

    private static string ForChildChannel(string address) =>
        PlatformToolPlugin.ChildChannel is not ("" or Publisher) and var reseller ? address.Replace(Publisher + "_", $"{Publisher}_{reseller}") : address;

    private bool useTestFlow(ResourceVersionXml remote) => remote.TestFollow.ServerIp != "false"
        && (remote.WhiteUsers.Contains(State.LocalXml?.LocalAppVersion + ":true") || State.DeviceId.Length > 0 && remote.WhiteCode.Contains(State.DeviceId));
}
