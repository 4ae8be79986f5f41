using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Asks the content server for its newest version.</summary>
public sealed class Flow3RemoteXml(UpdateState state) : BaseFlow(state)
{
    // The game reads the file under this name too.
    private const string FileName = "ResourceVersion.xml";

    public override FlowEnum FlowType => FlowEnum.Flow3RemoteXml;

    public override int Work()
    {
        if (!State.LocalXml!.EnableDownload)
            return CodeDefine.RET_SKIP_BY_DISABLEDOWNLOAD;
        var address = FindAddress();
        var code = downloadRemoteXml(address);
        if (code > 0)
            code = parseResourceXml();
        PlatformToolPlugin.sendPointer(10080, code, code < 0 ? $"download remoteXML Fail:{address}" : "");
        return code;
    }

    private string FindAddress()
    {
        foreach (var folder in (string[])[State.StorePath, State.AppPath])
        {
            var file = folder + "/CDNSever.info";
            if (File.Exists(file) && File.ReadLines(file).FirstOrDefault()?.Trim() is { } line && line.EndsWith('/' + FileName, StringComparison.Ordinal))
                return line;
        }
        return State.LocalXml!.ResourceVersionUrl;
    }

    private int downloadRemoteXml(string address)
    {
        if (!Uri.TryCreate(HttpDownload.OnCurrentServer(address), UriKind.Absolute, out var server))
            return CodeDefine.RET_FAIL_RES_XML_PATH_ERROR;
        State.IsRemoteTrusted = server.Scheme == Uri.UriSchemeHttps || server.IsLoopback;
        // Without an answer the game goes on with what the server said last.
        var waiting = $"{State.StorePath}/{FileName}.new";
        var code = FileDownload.DownloadUseBackCdn(waiting, address, 0, State.Abort);
        if (code <= 0)
            return code == CodeDefine.RET_SKIP_BY_ABORT ? code : CodeDefine.RET_FAIL_DOWNLOAD_RES_XML;
        if (!new ResourceVersionXml().parseResouceVersionXml(waiting))
            return CodeDefine.RET_FAIL_PARSE_RES_XML_FILE;
        File.Move(waiting, $"{State.StorePath}/{FileName}", true);
        return code;
    }

    private int parseResourceXml()
    {
        var remote = State.RemoteXml = new ResourceVersionXml();
        if (!remote.parseResouceVersionXml($"{State.StorePath}/{FileName}"))
            return CodeDefine.RET_FAIL_PARSE_RES_XML_FILE;
        HttpDownload.UseServers(remote.Servers);
        State.CurrentRemoteData = useTestFlow(remote) ? remote.TestFollow : remote.NormalFollow;
        LanguageSelector.CheckLanguage(State.CurrentRemoteData, State.LocalXml!.LanguangeType);
        return CodeDefine.RET_SUCCESS;
    }

    private bool useTestFlow(ResourceVersionXml remote) => remote.TestFollow.ServerIp != "false"
        && (remote.WhiteUsers.Contains(State.LocalXml!.LocalAppVersion + ":true") || remote.WhiteCode.Contains(PlatformToGame.getIMEI()));
}
