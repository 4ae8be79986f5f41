using Launcher;
using Mirad;
using Tamsik.Update.Data;
using Tamsik.Update.Download;
using Tamsik.Update.Log;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Downloads the file lists of newer versions, if there are any.</summary>
public sealed class Flow7ExDownloadMapFile : DownloadFlow
{
    public override FlowEnum GetFlowType() => FlowEnum.Flow7ExDownloadMapFile;

    /// <summary>True if the offered files have to be compared with the installed ones. False for an older version.</summary>
    internal static bool IsCheckNeeded(LocalVersionXml installed, DataModel offer) => offer.VersionModelBaseList.Count > 0
        && Versions.Compare(installed.PatchResVersion, offer.ResVersion) is var age
        && (age < 0 || age == 0 && (IsForceMD5Check() || LanguageSelector.IsUpdateLanguage));

    protected override int DoWork()
    {
        if (!IsCheckNeeded(LocalXml!, CurrentRemoteData!))
        {
            // "Already the newest resources, skipping the update"
            UpdateLog.ERROR_LOG("Flow7ExDownloadMapFile 已是最新资源版本，跳过更新 ");
            // Left over if an earlier start ended during its clean-up.
            Staged.Discard();
            // The server has gone back to an older version.
            if (LanguageSelector.IsUpdateLanguage) LanguageSelector.Postpone();
            Report(LauncherPoint.Maps, 0);
            return CodeDefine.RET_SKIP_BY_RESVERSION_EQUAL;
        }
        ShowTip(UpdateTexts.MyTextArray.UpDateText12 + UpdateTexts.MyTextArray.UpDateText31);
        return Report(LauncherPoint.Maps, downloadMapFile());
    }

    private static bool checkNeedDownloadMapFile(string localMapFile, string onlineMapMd5) =>
        !MD5.MD5File(localMapFile).Equals(onlineMapMd5, StringComparison.OrdinalIgnoreCase);

    private int downloadMapFile()
    {
        UpdateLog.INFO_LOG("downloadMapFile +++");
        var ret = CurrentRemoteData!.VersionModelBaseList.Select(Download).FirstOrDefault(code => code <= 0, CodeDefine.RET_SUCCESS);
        UpdateLog.INFO_LOG("downloadMapFile ---");
        return ret;
    }

    private int Download(VersionModel step)
    {
        // The checksum becomes part of a file name and comes from the server, so only hex digits are allowed.
        if (step.Map_md5.Length == 0 || !step.Map_md5.All(char.IsAsciiHexDigit))
        {
            UpdateLog.FAILURE_LOG($"The version file has no valid checksum for {step.Map_url}: \"{step.Map_md5}\"");
            return CodeDefine.RET_FAIL_MAP_MD5_ERROR;
        }
        var map = Staged.MapPathOf(step);
        if (!checkNeedDownloadMapFile(map, step.Map_md5)) return CodeDefine.RET_SUCCESS;
        if (ParseSize(step.Map_size) is > FileDownload.MaxListSize and var claimed)
        {
            UpdateLog.FAILURE_LOG($"{step.Map_url} is too large for a file list: {claimed} bytes.");
            return CodeDefine.RET_FAIL_DOWNLOAD_MAP_FILE;
        }
        var part = map + RangedTransfer.ContineDownloadFileExtName;
        if (_fileDownload.DownloadUseBackCdn(part, step.Map_url, ParseSize(step.Map_size), true) is < 0 and var failure)
            return failure;
        if (checkNeedDownloadMapFile(part, step.Map_md5))
        {
            UpdateLog.FAILURE_LOG($"Download map file error md5: {map} md5 = {MD5.MD5File(part)}\n online md5: {step.Map_url} md5 ={step.Map_md5}");
            File.Delete(part);
            return CodeDefine.RET_FAIL_MAP_MD5_ERROR;
        }
        File.Move(part, map, true);
        return CodeDefine.RET_SUCCESS;
    }
}
