using System.Collections;

namespace Mirad;

/// <summary>A load in one of the queues. It takes a step in each frame once it is first in its queue.</summary>
public sealed class AsyncActionItem
{
    /// <summary>How many dependencies an asset of the interface opens in a frame.</summary>
    private const int MaxLoadDependencyFileCount = 5;

    private readonly IEnumerator _steps;
    private readonly Func<AsyncActionItem, bool> m_funcOp;
    private readonly PefabSerializeInfo? m_prefabSerializeInfo;
    private AsyncOperation? m_bundleRequest;

    internal AsyncActionItem(Func<AsyncActionItem, bool> func, FileClasses entry, AsyncActionType type, Action<EngineObject?, AssetBundleInfo?> callback,
        AssetBundleInfo? openBundle, PefabSerializeInfo? animations, bool isInterface)
    {
        m_funcOp = func;
        FileClasses = entry;
        ActionType = type;
        Callbacks = [callback];
        Record = openBundle;
        m_prefabSerializeInfo = animations;
        _steps = isInterface ? InterfaceSteps() : Steps();
    }

    public FileClasses FileClasses { get; }

    public AsyncActionType ActionType { get; }

    /// <summary>Who waits, the first first.</summary>
    internal List<Action<EngineObject?, AssetBundleInfo?>> Callbacks { get; }

    /// <summary>The bundle that holds the asset; null when it could not be opened.</summary>
    internal AssetBundleInfo? Record { get; private set; }

    internal EngineObject? Result { get; private set; }

    /// <summary>Once it has begun, sweeping lets it finish.</summary>
    internal bool CanSweep { get; set; }

    public bool IsLoading(string fullPath) => string.Equals(FileClasses.m_originPath, fullPath, StringComparison.OrdinalIgnoreCase);

    /// <summary>Takes the next step; true when the load is over, well or badly.</summary>
    internal bool Step()
    {
        CanSweep = false;
        try
        {
            return !_steps.MoveNext();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return true;
        }
    }

    internal void TakeResult() =>
        Result = m_bundleRequest is null ? Record?.bundle : FileClasses.m_assetObject = (EngineObject?)m_bundleRequest.Result;

    private static ResourcesManager Manager => ResourcesManager.sharedInstance;

    private IEnumerator Steps()
    {
        if (Record is null)
        {
            var waiting = 0;
            foreach (var dependency in Manager.MissingDependenciesOf(FileClasses))
            {
                waiting++;
                AssetBundleLoader.AsyncLoadAssetBundle(dependency, _ => waiting--, true);
            }
            while (waiting > 0)
                yield return null;

            var isOpening = true;
            Open(FileClasses, record =>
            {
                Record = record;
                isOpening = false;
            });
            while (isOpening)
                yield return null;
        }
        if (Record?.bundle is not { } bundle)
            yield break;
        if (ActionType == AsyncActionType.LoadBundle)
        {
            m_funcOp(this);
            yield break;
        }

        var reading = m_bundleRequest = Read(bundle);
        while (!reading.Done)
            yield return null;
        m_funcOp(this);

        if (Result == null || m_prefabSerializeInfo is null
            || !ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(m_prefabSerializeInfo.prefabPath, ""), out var animations) || animations is null)
            yield break;
        var isFetching = true;
        Open(animations, record =>
        {
            AnimationLoader.CacheAnimationBundle(Result as GameObject, record);
            isFetching = false;
        });
        while (isFetching)
            yield return null;
    }

    // Panels wait for few and small files, so these are opened at once, some in each frame.
    private IEnumerator InterfaceSteps()
    {
        var opened = 0;
        foreach (var dependency in Manager.MissingDependenciesOf(FileClasses))
        {
            Manager.SyncLoadBundleInfo(dependency, true);
            if (++opened % MaxLoadDependencyFileCount == 0)
                yield return null;
        }
        Record ??= Manager.SyncLoadBundleInfo(FileClasses, true);
        if (Record?.bundle is not { } bundle)
            yield break;
        var reading = m_bundleRequest = Read(bundle);
        while (!reading.Done)
            yield return null;
        m_funcOp(this);
    }

    private AsyncOperation Read(Bundle bundle)
    {
        var reading = bundle.LoadAsync(FileClasses.NameInBundle, FileClasses.AssetType);
        Record!.KeepFor(reading);
        // A map that began to load meanwhile has closed those that nobody used yet.
        foreach (var dependency in Manager.DependenciesOf(FileClasses))
            Manager.SyncLoadBundleInfo(dependency, true)?.KeepFor(reading);
        return reading;
    }

    private static void Open(FileClasses entry, Action<AssetBundleInfo?> callback)
    {
        if (Manager.GetBundleInfo(entry) is { } open)
            callback(open);
        else
            AssetBundleLoader.AsyncLoadAssetBundle(entry, callback, true);
    }
}
