using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Delegate;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Downloads the new program if the installed one is too old to play.</summary>
public sealed class Flow4DownloadClient : PackageFlow
{
    private CustomDownClientFunc? _customDownClientFunc;
    private ClientDownloadFinishCallback? _onClientDownFinish;
    private bool _ios;

    // A separate folder, since the server chooses the file name.
    private static string Folder => _storeDir + "/Client";

    public override FlowEnum GetFlowType() => FlowEnum.Flow4DownloadClient;

    /// <param name="ios">True if only the store may install programs.</param>
    public void SetExternalData(ClientDownloadFinishCallback func, CustomDownClientFunc? customDownClientFunc, bool ios) =>
        (_onClientDownFinish, _customDownClientFunc, _ios) = (func, customDownClientFunc, ios);

    public override void Uninitialize()
    {
        base.Uninitialize();
        _customDownClientFunc = null;
    }

    protected override int DoWork()
    {
        var offer = CurrentRemoteData!;
        var isNewer = Versions.Compare(offer.AppVersion, LocalXml!.LocalAppVersion) > 0;
        if (!isNewer && Directory.Exists(Folder))
        {
            Directory.Delete(Folder, true);
            UpdateLog.DEBUG_LOG("删除已下载好的客户端！！！"); // "Deleting the downloaded client"
        }
        if (!offer.EnableForceUpdate)
        {
            UpdateLog.DEBUG_LOG("Do not support force update client, skip download!!!");
            return CodeDefine.RET_SUCCESS;
        }
        UpdateLog.DEBUG_LOG("开始下载客户端+++"); // "Downloading the client"
        var ret = isNewer ? DownloadProgram(offer) : CodeDefine.RET_SUCCESS;
        UpdateLog.DEBUG_LOG("开始下载客户端---"); // "The client's download begins"
        return Report(LauncherPoint.Client, ret, ret == CodeDefine.RET_SKIP_BY_CANCEL ? "User skip by cancel" : "");
    }

    private int DownloadProgram(DataModel offer)
    {
        ShowTip($"{UpdateTexts.MyTextArray.UpDateText9} {offer.AppVersion}");
        UseDownload = true;
        if (_customDownClientFunc is { } outside)
        {
            UpdateLog.DEBUG_LOG("使用外部方法下载客户端"); // "Downloading the client by an external method"
            outside(offer.ClientUrl, _storeDir);
            return HandOver(CodeDefine.RET_SUCCESS, $"{_storeDir}/{VersionFileNames.NameAt(offer.ClientUrl)}");
        }
        if ((_ios || LauncherUpdate.Is4G()) && !Pause(ParseSize(offer.AppSize))) return CodeDefine.RET_SKIP_BY_CANCEL;
        return _ios ? HandOver(CodeDefine.RET_SUCCESS, offer.ClientUrl) : Download(offer);
    }

    private int Download(DataModel offer)
    {
        var url = offer.ClientUrl.Replace('\\', '/');
        if (!PathUtils.TryJoinBelow(Folder, VersionFileNames.NameAt(url), out var target))
        {
            UpdateLog.FAILURE_LOG($"The version file requires the program {offer.AppVersion}, but \"{url}\" is no address of a file.");
            return CodeDefine.RET_FAIL_RES_XML_PATH_ERROR;
        }
        ApkStorePath = target;
        // A new program that was downloaded earlier but not installed yet is only checked again.
        if (File.Exists(target)) File.Move(target, PartialPathOf(target), true);
        KeepPartOf(offer.AppVersion + offer.AppMd5, target);
        return HandOver(Report(LauncherPoint.Client, Fetch(url, ParseSize(offer.AppSize), offer.AppMd5, target), url), target);
    }

    private int HandOver(int ret, string path)
    {
        callClientDownloadFinish(ret > 0, path);
        UpdateLog.DEBUG_LOG("下载客户端结束"); // "Client download finished"
        return ret > 0 ? CodeDefine.RET_SKIP_BY_DOWNLOAD_APP : ret;
    }

    private void callClientDownloadFinish(bool result, string path) => _onClientDownFinish?.Invoke(result, path);
}
