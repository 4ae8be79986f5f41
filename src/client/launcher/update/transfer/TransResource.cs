using Mirad;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using Tamsik.Update.Manager;

namespace Tamsik.Update.Trans;

/// <summary>Copies what came with the game into the data folder. Each way of installing the game has its own kind, which serves one transfer.</summary>
public abstract class TransResource(UpdateState state)
{
    // The game runs with these in the data folder and everything else in the package.
    private static readonly string[] Necessary = ["CDNSever", "LocalVersion", "ClassesResources", "LocalMap", "Scripts"];

    private PackageTransfer? _transfer;
    private bool _hasEnoughSpace = true;

    /// <summary>In files. From any thread.</summary>
    public (long Total, long Done) Progress => _transfer is { } transfer ? (transfer.Total, transfer.Done) : default;

    /// <summary>Nothing that the game looks for was left behind.</summary>
    public bool TookEverything { get; private set; }

    protected UpdateState State => state;

    /// <summary>The bundles that are to be copied, and whether each is decompressed on the way.</summary>
    protected Dictionary<string, bool> m_transitionAssets { get; private set; } = [];

    protected virtual int WorkerCount => Device.ProcessorCount;

    public static TransResource For(UpdateState state) => state.Platform switch
    {
        _ when state.HasExpansion => new TransGoogleResourse(state),
        PlatformType.Android => new TransAndroidResource(state),
        PlatformType.IOS => new TransIOSResource(state),
        _ => new TransPCResource(state),
    };

    /// <summary>Without the room, only what the game cannot start without is copied.</summary>
    public void SetTransitionAssetCheckAction(bool isHasEnoughSpace) => _hasEnoughSpace = isHasEnoughSpace;

    /// <summary>Returns at its end. True when every file is in its place.</summary>
    public abstract bool BeginTransRes();

    protected abstract bool IsWanted(string name);

    /// <summary>What is left to do once a file has been copied. On one of several threads.</summary>
    protected virtual void Complete(string target)
    {
        if (target.EndsWith(".lua", StringComparison.Ordinal))
            LuaChunk.dealLuaFile(target);
    }

    protected bool Run(PackageTransfer transfer)
    {
        m_transitionAssets = PackageContents.ReadRecords($"{state.AppPath}/{PackageContents.RecordsFile}");
        TookEverything = true;
        transfer.IsWanted = name =>
        {
            var isWanted = IsWanted(name) && (_hasEnoughSpace || Necessary.Any(name.Contains));
            TookEverything &= isWanted;
            return isWanted;
        };
        transfer.IsDecompressed = name => m_transitionAssets.GetValueOrDefault(name);
        transfer.Copied = (_, target, _) => Complete(target);
        transfer.Abort = state.Abort;
        _transfer = transfer;
        var isDone = transfer.Run(WorkerCount) && transfer.Total > 0;
        UpdateLog.DEBUG_LOG($"转移成功：{isDone}  转移资源 {transfer.Done}/{transfer.Total}");
        return isDone;
    }

    protected bool RunFromFolder()
    {
        if (Directory.Exists(state.AppPath))
            return Run(new(state.AppPath, state.StorePath));
        UpdateLog.ERROR_LOG("转移资源无效，不是有效文件夹路径： " + state.AppPath);
        return false;
    }

    /// <summary>The engine reads these where they lie, and never looks for them in the data folder.</summary>
    protected static bool IsEngineResource(string name) => name.StartsWith("resources/", StringComparison.Ordinal) || name == "resources.zip";

    protected static bool IsBundle(string name) => name.EndsWith(AssetsUtils.m_extBundle, StringComparison.Ordinal);
}
