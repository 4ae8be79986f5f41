using Common;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

/// <summary>A flow that downloads one large file that contains code.</summary>
public abstract class PackageFlow : DownloadFlow
{
    protected static string PartialPathOf(string target) => target + ".tmp";

    /// <summary>Deletes the partial download of another version, since the server may offer all versions under the same address.</summary>
    protected static void KeepPartOf(string version, string target)
    {
        var note = target + ".version";
        if (File.Exists(note) && File.ReadAllText(note) == version) return;
        FileUtils.CreateDirectory(target);
        File.Delete(PartialPathOf(target));
        File.WriteAllText(note, version);
    }

    /// <summary>The file gets its final name only after its size and signature were checked.</summary>
    /// <param name="md5">Empty if the server doesn't state it.</param>
    protected int Fetch(string url, long size, string md5, string target)
    {
        var temporary = PartialPathOf(target);
        var ret = _fileDownload.DownloadUseBackCdn(temporary, url, size, true, FileDownload.AnyLength);
        if (ret == CodeDefine.RET_INIT)
        {
            UpdateLog.ERROR_LOG($"download {url}: size is not correct: -> {size}");
            return CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD;
        }
        if (ret > 0) ret = Check(temporary, url, md5);
        if (ret > 0)
            File.Move(temporary, target, true);
        // If only its signature is missing, the file is kept, since it may be large.
        else if (ret == CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR)
        {
            UpdateLog.FAILURE_LOG($"{url} has the wrong checksum or no valid signature.");
            File.Delete(temporary);
        }
        return ret;
    }

    private int Check(string file, string url, string md5)
    {
        var hasSum = md5.Length > 0;
        if (hasSum && !MD5Utils.VerifyMd5HashFile(file, md5)) return CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR;
        var isTrusted = !CodeSignature.HasKey && RemoteXml!.IsTrusted
            && (hasSum || CodeSignature.IsProtected(RangedTransfer.OnCurrentServer(url)));
        return isTrusted ? CodeDefine.RET_SUCCESS : _fileDownload.CheckSignature(file, url);
    }
}
