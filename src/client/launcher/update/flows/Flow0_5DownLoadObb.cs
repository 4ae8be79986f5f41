using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Downloads the expansion package if the store did not install it completely.</summary>
public sealed class Flow0_5DownLoadObb : PackageFlow
{
    private const long MinToAskFor = 1024;

    private double _diskSpaceSize;
    private long appSize;

    /// <summary>True if the player agreed to the download or didn't need to be asked.</summary>
    private bool isInitSuccess;

    public override FlowEnum GetFlowType() => FlowEnum.Flow0_5DownLoadObb;

    public override void Inititalize() => UseDownload = true;

    public override double GetValue() => appSize * DiskSpaceFactor - (isInitSuccess ? 0 : _diskSpaceSize);

    protected override int DoWork()
    {
        UpdateLog.DEBUG_LOG("开始下载OBB文件+++"); // "Downloading the OBB file"
        if (CurrentRemoteData!.VersionModelPatchList is not [var step, ..])
            return File.Exists(_obbfilePath) ? CodeDefine.RET_SUCCESS : CodeDefine.RET_FAIL_RES_FILE_NOT_EXIST;
        appSize = ParseSize(step.FileSize);
        if (!File.Exists(_obbfilePath)) return Download(step);
        // The server only knows the length for its own version. An installed file of another version is not checked.
        if (LocalVersion.Instance.ResVerison != step.ToVersion)
        {
            UpdateLog.DEBUG_LOG("OBB文件已经存在"); // "The OBB file exists already"
            return CodeDefine.RET_SUCCESS;
        }
        if (FileDownload.LengthOf(_obbfilePath) == appSize && (HasTransedResource() || HasSumOf(step)))
            return Report(LauncherPoint.Expansion, CodeDefine.RET_SUCCESS);
        // "The existing OBB file differs from the server's, deleting it and downloading again"
        UpdateLog.ERROR_LOG("已经存在的OBB文件和远端配置的文件不一致，删除本地重新下载远端文件");
        File.Delete(_obbfilePath);
        return Download(step);
    }

    // Only checked before the first copy, since a damaged file would fail that at every start.
    private static bool HasSumOf(VersionModel step) => step.Md5.Length == 0 || MD5Utils.VerifyMd5HashFile(_obbfilePath, step.Md5);

    private int Download(VersionModel step)
    {
        KeepPartOf(step.ToVersion + step.Md5, _obbfilePath);
        var missing = Math.Max(MinToAskFor, appSize - FileDownload.LengthOf(PartialPathOf(_obbfilePath)));
        if (LauncherUpdate.Is4G() && !isInitSuccess && !Pause(missing)) return CodeDefine.RET_SKIP_BY_CANCEL;
        isInitSuccess = true;
        _diskSpaceSize = LauncherUpdate.GetDiskSpace();
        if (_diskSpaceSize < appSize * DiskSpaceFactor) return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        ShowTip(UpdateTexts.MyTextArray.UpDateText30);
        var ret = Fetch(step.ResourceUrl, appSize, step.Md5, _obbfilePath);
        UpdateLog.DEBUG_LOG("下载OBB结束 ret=" + ret); // "OBB download finished"
        return Report(LauncherPoint.Expansion, ret);
    }
}
