using Launcher;
using Mirad;

namespace Tamsik.Update.Flow;

/// <summary>Sends the player to the new program when the old one may no longer play.</summary>
public sealed class Flow4DownloadClient(UpdateState state) : BaseFlow(state)
{
    public override FlowEnum FlowType => FlowEnum.Flow4DownloadClient;

    public override int Work()
    {
        var remote = State.CurrentRemoteData;
        if (!remote.EnableForceUpdate || Versions.Compare(remote.AppVersion, State.LocalXml!.LocalAppVersion) <= 0)
            return CodeDefine.RET_SUCCESS;
        var code = Pause(0) ? CodeDefine.RET_SKIP_BY_DOWNLOAD_APP : CodeDefine.RET_SKIP_BY_CANCEL;
        PlatformToolPlugin.sendPointer(10090, code, "");
        return code;
    }
}
