using Common;
using Mirad;
using Tamsik.Update.Delegate;
using Tamsik.Update.Log;

namespace Tamsik.Update.Trans;

/// <summary>Copies what came with the game into the data folder. Each way of installing the game has its own kind.</summary>
public abstract class TransResource
{
    private TransResourceFinishCallback? _finishCallback;
    private PackageTransfer? _transfer;
    private CancellationTokenSource _abort = new();
    private bool _success;
    private int _bundles;

    private const int SizeWidthAt = 13, SourceNameLengthAt = 34;
    private const int NarrowWidth = 4;
    private const byte LongText = 0x14, LongLength = 0xFF;

    /// <summary>The tag, the mark and eight bytes of length.</summary>
    private const int TextHead = 10;

    /// <summary>Whether every file that the game needs was copied.</summary>
    public bool TookEverything { get; private set; }

    /// <summary>The folder of the packaged files, or the expansion package.</summary>
    protected string _resourcePath { get; private set; } = "";

    protected string _outPath { get; private set; } = "";

    protected int _processorCount { get; private set; } = 1;

    protected IsTransitionAssetCheckAction? _isTransAssetAction { get; set; }

    /// <summary>The bundles that are to be copied, and whether each is decompressed on the way.</summary>
    protected Dictionary<string, bool> m_transitionAssets { get; private set; } = [];

    /// <summary>The bundles with a record that have been copied.</summary>
    protected int nBundleCount => _bundles;

    private int nReadCount => _transfer?.Total ?? 0;

    private int nWriteCount => _transfer?.Done ?? 0;

    public static bool IsBundle(string name) => name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal);

    /// <summary>The source may lie in the package. A failure is only logged.</summary>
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

    /// <summary>Makes it ready for another transfer.</summary>
    public void Reset() => (_transfer, _abort, _success, _bundles) = (null, new(), false, 0);

    /// <summary>From any thread. The transfer ends after the files that it is at, and has failed.</summary>
    public void Abort() => _abort.Cancel();

    /// <summary>Some kinds copy only what the game cannot start without when there is no room for more.</summary>
    public virtual void SetTransitionAssetCheckAction(bool isHasEnoughSpace) { }

    /// <summary>Returns at the end of the transfer.</summary>
    public virtual void StartUnzipByThread(int loadMode) => _success = BeginTransRes(loadMode);

    public virtual void CallFinish(bool success) => _finishCallback?.Invoke(success);

    /// <summary>True when every file is in its place.</summary>
    public bool GetTransReslult() => _success;

    /// <summary>In files. This and the progress may be asked from any thread.</summary>
    public int GetTotalValue() => nReadCount;

    public int GetCurrentProgress() => nWriteCount;

    public float GetCurrentProgressValue() => _transfer?.Progress ?? 0;

    /// <summary>The engine reads these where they lie, and never looks for them in the data folder.</summary>
    protected static bool IsEngineResource(string name) => name.StartsWith("resources/", StringComparison.Ordinal) || name == "resources.zip";

    protected abstract bool BeginTransRes(int loadMode);

    protected abstract bool IsWanted(string name);

    /// <summary>Turns a finished copy into its target. On one of several threads.</summary>
    protected virtual void Place(string copy, string target)
    {
        if (target.EndsWith(".lua", StringComparison.Ordinal))
            CopyLuaFile(copy, target);
        else
            File.Move(copy, target, true);
    }

    protected void ReadRecords(string folder) => m_transitionAssets = PackageContents.ReadRecords($"{folder}/{PackageContents.RecordsFile}");

    protected bool Run(PackageTransfer transfer, int workers)
    {
        TookEverything = true;
        transfer.IsWanted = name =>
        {
            var isWanted = IsWanted(name) && _isTransAssetAction?.Invoke(name) != true;
            TookEverything &= isWanted;
            return isWanted;
        };
        transfer.IsDecompressed = m_transitionAssets.GetValueOrDefault;
        transfer.Place = Place;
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

    // Compiled scripts are made for programs whose sizes take eight bytes. One whose sizes take four needs them rewritten.

    /// <summary>Moves a script to its place, in the form that this program loads.</summary>
    public static void CopyLuaFile(string sourceFileName, string destFileName)
    {
        dealLuaFile(sourceFileName);
        File.Move(sourceFileName, destFileName, true);
    }

    /// <summary>Rewrites a script in its place, where this program needs that.</summary>
    public static void dealLuaFile(string luaFileName)
    {
        if (Environment.Is64BitProcess) return;
        File.WriteAllBytes(luaFileName + ".temp", LuaByteDeal(File.ReadAllBytes(luaFileName)));
        File.Move(luaFileName + ".temp", luaFileName, true);
    }

    /// <summary>The narrow form. Scripts that are text, or narrow already, stay as they are.</summary>
    public static byte[] LuaByteDeal(byte[] fileByte)
    {
        if (fileByte.Length <= SourceNameLengthAt || !fileByte.AsSpan().StartsWith("\eLua"u8) || fileByte[SizeWidthAt] == NarrowWidth)
            return fileByte;
        var narrow = new List<byte>(fileByte.Length);
        var written = 0;
        for (var at = fileByte[SourceNameLengthAt] + SizeWidthAt; at + TextHead <= fileByte.Length; at++)
        {
            if (fileByte.AsSpan(at, TextHead) is not [LongText, LongLength, _, _, _, _, 0, 0, 0, 0]) continue;
            narrow.AddRange(fileByte.AsSpan(written..(at + TextHead - NarrowWidth)));
            written = at += TextHead;
        }
        narrow.AddRange(fileByte.AsSpan(written));
        narrow[SizeWidthAt] = NarrowWidth;
        return [.. narrow];
    }
}
