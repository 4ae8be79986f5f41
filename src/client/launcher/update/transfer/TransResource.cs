using Common;
using Mirad;
using Tamsik.Update.Delegate;
using Tamsik.Update.Log;

namespace Tamsik.Update.Trans;

/// <summary>Copies the packaged files into the data folder. Each form of installation has its own subclass.</summary>
public abstract class TransResource
{
    private TransResourceFinishCallback? _finishCallback;
    private PackageTransfer? _transfer;
    private CancellationTokenSource _abort = new();
    private bool _success;
    private int _bundles;

    private const int SizeWidthOffset = 13, SourceNameLengthOffset = 34;
    private const int NarrowWidth = 4;
    private const byte LongText = 0x14, LongLength = 0xFF;

    /// <summary>The length of the tag, the mark and an eight-byte size.</summary>
    private const int TextHeaderLength = 10;

    /// <summary>True if every file that the game needs was copied.</summary>
    public bool CopiedEverything { get; private set; }

    /// <summary>The folder of the packaged files, or the expansion package.</summary>
    protected string _resourcePath { get; private set; } = "";

    protected string _outPath { get; private set; } = "";

    protected int _processorCount { get; private set; } = 1;

    protected IsTransitionAssetCheckAction? _isTransAssetAction { get; set; }

    /// <summary>The bundles to copy, and whether to decompress each.</summary>
    protected Dictionary<string, bool> m_transitionAssets { get; private set; } = [];

    /// <summary>The copied bundles that are listed in the package's records.</summary>
    protected int nBundleCount => _bundles;

    private int nReadCount => _transfer?.Total ?? 0;

    private int nWriteCount => _transfer?.Done ?? 0;

    public static bool IsBundle(string name) => name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal);

    /// <summary>The source may be inside the package. Failures are logged, not thrown.</summary>
    public static void CopyFile(string sourceFileName, string destFileName)
    {
        try
        {
            if (FileUtils.Exist(sourceFileName) && FileUtils.OpenFile(sourceFileName, out _) is { } content)
                FileUtils.SaveByteFile(destFileName, content);
        }
        catch (IOException e)
        {
            UpdateLog.ERROR_LOG(e.Message);
        }
    }

    public void SetUnzipPath(string sourcePath, string outPath, int processorCount, TransResourceFinishCallback? callback) =>
        (_resourcePath, _outPath, _processorCount, _finishCallback) = (sourcePath, outPath, processorCount, callback);

    /// <summary>Resets the state for another transfer.</summary>
    public void Reset() => (_transfer, _abort, _success, _bundles) = (null, new(), false, 0);

    /// <summary>Thread-safe. The transfer fails after the files that are being copied.</summary>
    public void Abort() => _abort.Cancel();

    /// <summary>Some subclasses copy only the files that the start needs if disk space is short.</summary>
    public virtual void SetTransitionAssetCheckAction(bool isHasEnoughSpace) { }

    /// <summary>Blocks until the transfer has ended.</summary>
    public virtual void StartUnzipByThread(int loadMode) => _success = BeginTransRes(loadMode);

    public virtual void CallFinish(bool success) => _finishCallback?.Invoke(success);

    /// <summary>True if every file was copied.</summary>
    public bool GetTransReslult() => _success;

    /// <summary>In files. This and the progress are thread-safe.</summary>
    public int GetTotalValue() => nReadCount;

    public int GetCurrentProgress() => nWriteCount;

    public float GetCurrentProgressValue() => _transfer?.Progress ?? 0;

    /// <summary>The engine reads these from the package; only updates install some in the data folder.</summary>
    protected static bool IsEngineResource(string name) => name.StartsWith("resources/", StringComparison.Ordinal) || name == "resources.zip";

    protected abstract bool BeginTransRes(int loadMode);

    protected abstract bool ShouldCopy(string name);

    /// <summary>Converts a finished copy into the target file. Runs on the worker threads.</summary>
    protected virtual void Install(string copy, string target)
    {
        if (target.EndsWith(".lua", StringComparison.Ordinal))
            CopyLuaFile(copy, target);
        else
            File.Move(copy, target, true);
    }

    protected void ReadRecords(string folder) => m_transitionAssets = PackageContents.ReadRecords($"{folder}/{PackageContents.RecordsFile}");

    protected bool Run(PackageTransfer transfer, int workers)
    {
        CopiedEverything = true;
        transfer.ShouldCopy = name =>
        {
            var shouldCopy = ShouldCopy(name) && _isTransAssetAction?.Invoke(name) != true;
            CopiedEverything &= shouldCopy;
            return shouldCopy;
        };
        transfer.IsDecompressed = m_transitionAssets.GetValueOrDefault;
        transfer.Install = Install;
        transfer.Copied = (name, _, _) => Interlocked.Add(ref _bundles, m_transitionAssets.ContainsKey(name) ? 1 : 0);
        transfer.Abort = _abort.Token;
        _transfer = transfer;
        var isDone = transfer.Run(workers);
        // "Copy succeeded: ..., files copied ..., bundles decompressed ..."
        UpdateLog.ERROR_LOG($"转移成功：{isDone}  转移资源 {nWriteCount}/{nReadCount}  解压bundleCount :{nBundleCount} ");
        return isDone;
    }

    protected bool RunFromFolder(int workers)
    {
        ReadRecords(_resourcePath);
        if (Directory.Exists(_resourcePath)) return Run(new(_resourcePath, _outPath), workers);
        UpdateLog.ERROR_LOG("转移资源无效，不是有效文件夹路径： " + _resourcePath); // "Cannot copy resources, not a valid folder"
        return false;
    }

    // Compiled scripts contain 8-byte sizes. A 32-bit program needs them rewritten to 4 bytes.

    /// <summary>Moves a script to its target, converted for this program if necessary.</summary>
    public static void CopyLuaFile(string sourceFileName, string destFileName)
    {
        dealLuaFile(sourceFileName);
        File.Move(sourceFileName, destFileName, true);
    }

    /// <summary>Converts a script in place if this program needs that.</summary>
    public static void dealLuaFile(string luaFileName)
    {
        if (Environment.Is64BitProcess) return;
        File.WriteAllBytes(luaFileName + ".temp", LuaByteDeal(File.ReadAllBytes(luaFileName)));
        File.Move(luaFileName + ".temp", luaFileName, true);
    }

    /// <summary>Converts a compiled script to 4-byte sizes. Text and scripts with 4-byte sizes are returned unchanged.</summary>
    public static byte[] LuaByteDeal(byte[] fileByte)
    {
        if (fileByte.Length <= SourceNameLengthOffset || !fileByte.AsSpan().StartsWith("\eLua"u8) || fileByte[SizeWidthOffset] == NarrowWidth)
            return fileByte;
        var narrow = new List<byte>(fileByte.Length);
        var written = 0;
        for (var at = fileByte[SourceNameLengthOffset] + SizeWidthOffset; at + TextHeaderLength <= fileByte.Length; at++)
        {
            if (fileByte.AsSpan(at, TextHeaderLength) is not [LongText, LongLength, _, _, _, _, 0, 0, 0, 0]) continue;
            narrow.AddRange(fileByte.AsSpan(written..(at + TextHeaderLength - NarrowWidth)));
            written = at += TextHeaderLength;
        }
        narrow.AddRange(fileByte.AsSpan(written));
        narrow[SizeWidthOffset] = NarrowWidth;
        return [.. narrow];
    }
}
