using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Fetches the lists of the newer files, when there are any.</summary>
public sealed class Flow7ExDownloadMapFile(UpdateState state) : BaseFlow(state)
{
    private readonly FileDownload _fileDownload = new();

    public override FlowEnum FlowType => FlowEnum.Flow7ExDownloadMapFile;

    public override LauncherPoint Point => LauncherPoint.Maps;

    public override (long Total, long Done) GetCurDownInfo() => _fileDownload.GetCurDownInfo();

    public override int Work()
    {
        if (!IsNeeded())
            return CodeDefine.RET_SKIP_BY_RESVERSION_EQUAL;
        foreach (var step in State.CurrentRemoteData.VersionModelBaseList)
            if (downloadMapFile(step) is <= 0 and var failure)
                return failure;
        return CodeDefine.RET_SUCCESS;
    }

    private bool IsNeeded() => State.CurrentRemoteData.ResVersion is { Length: > 0 } offered
        && (Versions.Compare(State.LocalXml!.PatchResVersion, offered) < 0 || IsForceMD5Check() || LanguageSelector.IsUpdateLanguage);

    private int downloadMapFile(VersionModel step)
    {
        // The sum names a file here, and it came from outside.
        if (step.Map_md5.Length == 0 || !step.Map_md5.All(char.IsAsciiHexDigit))
            return CodeDefine.RET_FAIL_MAP_MD5_ERROR;
        var map = State.Waiting.MapPathOf(step);
        if (File.Exists(map) && MD5Utils.VerifyMd5HashFile(map, step.Map_md5))
            return CodeDefine.RET_SUCCESS;
        var code = _fileDownload.DownloadUseBackCdn(map, step.Map_url, step.Map_size, State.Abort);
        if (code <= 0 || MD5Utils.VerifyMd5HashFile(map, step.Map_md5))
            return code;
        File.Delete(map);
        return CodeDefine.RET_FAIL_MAP_MD5_ERROR;
    }
}
