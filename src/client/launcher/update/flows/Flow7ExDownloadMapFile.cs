using Launcher;
using Mirad;
using Tamsik.Update.Download;

namespace Tamsik.Update.Flow;

/// <summary>Fetches the lists of the newer files, when there are any.</summary>
public sealed class Flow7ExDownloadMapFile(UpdateState state) : BaseFlow(state)
{
    public override FlowEnum FlowType => FlowEnum.Flow7ExDownloadMapFile;

    public override int Work()
    {
        var code = IsNeeded() ? downloadMapFile() : CodeDefine.RET_SKIP_BY_RESVERSION_EQUAL;
        PlatformToolPlugin.sendPointer(10100, code, "");
        return code;
    }

    private bool IsNeeded() => State.CurrentRemoteData.ResVersion is { Length: > 0 } offered
        && (Versions.Compare(State.LocalXml!.PatchResVersion, offered) < 0 || IsForceMD5Check() || LanguageSelector.IsUpdateLanguage);

    private int downloadMapFile()
    {
        foreach (var step in State.CurrentRemoteData.VersionModelBaseList)
        {
            // The sum names a file here, and it came from outside.
            if (step.Map_md5.Length == 0 || !step.Map_md5.All(char.IsAsciiHexDigit))
                return CodeDefine.RET_FAIL_MAP_MD5_ERROR;
            var map = State.MapPathOf(step);
            if (File.Exists(map) && MD5Utils.VerifyMd5HashFile(map, step.Map_md5))
                continue;
            var code = FileDownload.DownloadUseBackCdn(map, step.Map_url, step.Map_size, State.Abort);
            if (code <= 0)
                return code;
            if (!MD5Utils.VerifyMd5HashFile(map, step.Map_md5))
            {
                File.Delete(map);
                return CodeDefine.RET_FAIL_MAP_MD5_ERROR;
            }
        }
        return CodeDefine.RET_SUCCESS;
    }
}
