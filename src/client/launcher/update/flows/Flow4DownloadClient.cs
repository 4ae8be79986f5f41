using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Manager;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Brings the new program when the old one may no longer play.</summary>
public sealed class Flow4DownloadClient(UpdateState state) : PackageFlow(state)
{
    public override FlowEnum FlowType => FlowEnum.Flow4DownloadClient;

    public override LauncherPoint Point => LauncherPoint.Client;

    // A folder of its own, since the server chooses the file's name.
    private string Folder => State.StorePath + "/Client";

    public override int Work()
    {
        var remote = State.CurrentRemoteData;
        if (!remote.EnableForceUpdate || Versions.Compare(remote.AppVersion, State.LocalXml!.LocalAppVersion) <= 0)
        {
            if (Directory.Exists(Folder))
                Directory.Delete(Folder, true);
            return CodeDefine.RET_SUCCESS;
        }
        Tip = $"{UpdateTexts.UpDateText9} {remote.AppVersion}";
        var comesFromStore = State.Platform == PlatformType.IOS;
        if ((comesFromStore || LauncherUpdate.Is4G()) && !Pause(remote.AppSize))
            return CodeDefine.RET_SKIP_BY_CANCEL;
        return comesFromStore ? HandOver(remote.ClientUrl) : Download(remote);
    }

    private int Download(DataModel remote)
    {
        if (!PathUtils.TryJoinBelow(Folder, NameAt(remote.ClientUrl), out var target))
            return CodeDefine.RET_FAIL_RES_XML_PATH_ERROR;
        // One that the player has not installed yet only has to pass its checks again.
        if (File.Exists(target))
            File.Move(target, PartOf(target), true);
        var code = Fetch(remote.ClientUrl, remote.AppSize, remote.AppMd5, target);
        return code == CodeDefine.RET_SUCCESS ? HandOver(target) : code;
    }

    private int HandOver(string program)
    {
        State.ClientArrived?.Invoke(program);
        return CodeDefine.RET_SKIP_BY_DOWNLOAD_APP;
    }
}
