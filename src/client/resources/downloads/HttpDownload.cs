using Common;

namespace Mirad;

/// <summary>Downloads one file from a pack of the content server, verifies and installs it.</summary>
public sealed class HttpDownload : RangedTransfer
{
    /// <summary>
    /// Downloads the bytes of <see cref="RangedTransfer.MapFileData"/> on this thread and returns one of <see cref="CodeDefine"/>. After a failure
    /// the partial file is kept beside the target for the next attempt. The target is only replaced by a verified file.
    /// </summary>
    /// <param name="useDecompress">True for a bundle that is stored decompressed.</param>
    public int StartDownload(string url, string saveFilePath, long begin, long end, bool useDecompress)
    {
        var file = MapFileData ?? throw new InvalidOperationException($"{saveFilePath} has no record in a file list.");
        var part = saveFilePath + ContineDownloadFileExtName;
        try
        {
            FileUtils.CreateDirectory(saveFilePath);
            file.ErrorCode = file.IsCompleteAt(part) ? CodeDefine.RET_SUCCESS : RequestDataContinue(url, part, begin, end);
            if (file.ErrorCode == CodeDefine.RET_SUCCESS) Store(part, saveFilePath, useDecompress, file.FinalFileSize);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.PatchsLog, e);
            file.ErrorCode = IsDiskFull(e) ? CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT : CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD;
        }
        return file.ErrorCode;
    }

    private int RequestDataContinue(string url, string partPath, long begin, long end)
    {
        using var part = OpenPart(partPath, end - begin + 1);
        var result = Fetch(url, part, begin + part.Position, end);
        if (result == TransferResult.Complete && ReceivedMd5 == MapFileData!.Md5) return CodeDefine.RET_SUCCESS;
        if (result is TransferResult.Complete or TransferResult.Failed)
            LogFailure($"{url}, {MapFileData!.ReletePath}: {(result == TransferResult.Complete ? "The file has the wrong checksum." : Failure)}");
        return result switch
        {
            TransferResult.Complete => CodeDefine.RET_FAIL,
            TransferResult.Aborted => CodeDefine.RET_SKIP_BY_ABORT,
            TransferResult.DiskFull => CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT,
            _ => CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD,
        };
    }

    /// <summary>Logs why a download failed, to the console and the log file of this run. Thread-safe.</summary>
    internal static void LogFailure(string reason)
    {
        Log.Warning(reason);
        ULogFile.sharedInstance.LogEx(LogFile.PatchsLog, reason);
    }

    // A bundle that cannot be decompressed is kept as it is. The game then decompresses it whenever it opens it.
    private static void Store(string part, string target, bool useDecompress, int finalSize)
    {
        if (useDecompress && Decompress(part, target))
            File.Delete(part);
        else
            File.Move(part, target, true);
        PackedFile.UnzipFile(target, maxBytes: finalSize);
    }

    private static bool Decompress(string part, string target)
    {
        using var stored = File.OpenRead(part);
        using var block = ResourcesMemoryBlockManager.sharedInstance.Read(stored, (int)stored.Length);
        return NativeMethodsManager.AB_DecompressByte(block.Block, (int)stored.Length, target, out _) == 0;
    }
}
