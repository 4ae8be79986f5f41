using System.Security.Cryptography;
using Common;

namespace Mirad;

/// <summary>Fetches one file out of a pack of the content server, checks it and puts it in its place.</summary>
public sealed class HttpDownload(MapFileData file)
{
    public const string ContineDownloadFileExtName = ".carvane";

    private static readonly TransferMeter s_meter = new();

    private readonly CancellationTokenSource _abort = new();

    /// <summary>The content servers, the one in use first.</summary>
    public static string[]? BackupCdn { get; private set; }

    /// <summary>The server that the addresses of files are written with.</summary>
    public static string DefaultCdn { get; private set; } = "";

    /// <summary>What all downloads have received.</summary>
    public static long MutiDownloadedSize => s_meter.Received;

    /// <summary>In KiB a second.</summary>
    public static int GetDownloadSpeed() => s_meter.Speed;

    public static void ResetDownloadedSize() => s_meter.Reset();

    /// <summary>Turns to another server, the last of the list.</summary>
    public static void SwitchBackupCdns()
    {
        if (BackupCdn is { Length: > 1 } servers)
            BackupCdn = [servers[^1], .. servers[..^1]];
    }

    /// <summary>The address of a file on the server in use.</summary>
    public static string OnCurrentServer(string url) =>
        DefaultCdn.Length > 0 && BackupCdn is [var current, ..] ? url.Replace(DefaultCdn, current) : url;

    /// <summary>From any thread, before or during the download.</summary>
    public void Abort() => _abort.Cancel();

    /// <summary>
    /// Downloads the file on this thread and gives one of <see cref="CodeDefine"/>. What arrived before a failure is kept beside the target
    /// for the next try; the target is replaced only by a file that passed its check.
    /// </summary>
    /// <param name="decompress">It is a bundle that is to be stored decompressed.</param>
    public int StartDownload(string url, string saveFilePath, bool decompress = false)
    {
        file.ErrorCode = Download(url, saveFilePath, decompress);
        return file.ErrorCode;
    }

    internal static void UseServers(string[] addresses)
    {
        // The same servers keep their order: a failure may just have turned to another one.
        if (addresses.Length == 0 || addresses[0] == DefaultCdn && addresses.Order().SequenceEqual(BackupCdn!.Order()))
            return;
        BackupCdn = addresses;
        DefaultCdn = addresses[0];
    }

    private int Download(string url, string saveFilePath, bool decompress)
    {
        var part = saveFilePath + ContineDownloadFileExtName;
        try
        {
            FileUtils.CreateDirectory(saveFilePath);
            // The program may have ended after the last byte and before the file was in its place.
            if (!IsWhole(part))
            {
                using var sum = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
                var result = RangedTransfer.Fetch(url, part, file.DataBegin, file.DataEnd, s_meter, _abort.Token, sum);
                if (result != TransferResult.Complete)
                    return CodeOf(result);
                if (Convert.ToHexStringLower(sum.GetHashAndReset()) != file.Md5)
                    return CodeDefine.RET_FAIL;
            }
            if (decompress && Decompress(part, saveFilePath))
                File.Delete(part);
            else
                File.Move(part, saveFilePath, true);
            PackedFile.Unpack(saveFilePath);
            return CodeDefine.RET_SUCCESS;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.PatchsLog, e);
            return CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD;
        }
    }

    private static bool Decompress(string part, string target)
    {
        using var stored = File.OpenRead(part);
        using var block = ResourcesMemoryBlockManager.sharedInstance.Read(stored, (int)stored.Length);
        return NativeMethodsManager.AB_DecompressByte(block.Block, (int)stored.Length, target, out _) == 0;
    }

    private bool IsWhole(string part) => new FileInfo(part) is { Exists: true } info && info.Length == file.FileSize && MD5Utils.GetMd5HashFile(part) == file.Md5;

    private static int CodeOf(TransferResult result) => result switch
    {
        TransferResult.Aborted => CodeDefine.RET_SKIP_BY_ABORT,
        TransferResult.DiskFull => CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT,
        _ => CodeDefine.RET_FAIL_EXCEPTION_DOWNLOAD,
    };
}
