using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

/// <summary>A flow that fetches one large file with code in it.</summary>
public abstract class PackageFlow(UpdateState state) : BaseFlow(state)
{
    private readonly FileDownload _fileDownload = new();

    public override bool UseDownload => true;

    public override (long Total, long Done) GetCurDownInfo() => _fileDownload.GetCurDownInfo();

    protected static string PartOf(string target) => target + ".tmp";

    protected static string NameAt(string url) => url[(url.LastIndexOf('/') + 1)..];

    /// <summary>The target appears only once the file is whole and has proved where it comes from.</summary>
    /// <param name="md5">Empty when the server does not tell.</param>
    protected int Fetch(string url, long size, string md5, string target)
    {
        Failure = url;
        var part = PartOf(target);
        var code = _fileDownload.DownloadUseBackCdn(part, url, size, State.Abort);
        if (code != CodeDefine.RET_SUCCESS)
            return code;
        if (!IsGenuine(part, url, md5))
        {
            UpdateLog.ERROR_LOG($"{url} is not the file that was promised, or nothing proves where it comes from.");
            File.Delete(part);
            return CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR;
        }
        File.Move(part, target, true);
        return code;
    }

    private bool IsGenuine(string file, string url, string md5)
    {
        var hasSum = md5.Length > 0;
        if (hasSum && !MD5Utils.VerifyMd5HashFile(file, md5))
            return false;
        return State.IsRemoteTrusted && (hasSum || CodeSignature.IsProtected(HttpDownload.OnCurrentServer(url))) || IsSigned(file, url);
    }

    private bool IsSigned(string file, string url)
    {
        var signature = file + CodeSignature.Extension;
        var isSigned = new FileDownload().DownloadUseBackCdn(signature, url + CodeSignature.Extension, 0, State.Abort) == CodeDefine.RET_SUCCESS
            && CodeSignature.Verify(NameAt(url), file, signature);
        File.Delete(signature);
        return isSigned;
    }
}
