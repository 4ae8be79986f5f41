namespace Mirad;

/// <summary>A queued load, or the opening of another bundle that such a load waits for.</summary>
public sealed partial class AsyncActionItem
{
    private readonly Func<AsyncActionItem, bool> m_funcOp;
    private readonly PefabSerializeInfo? m_prefabSerializeInfo;

    // True if its bundle was requested or was open already.
    private bool m_downloadingWWW;
    private AsyncOperation? m_bundleRequest;

    internal AsyncActionItem(Func<AsyncActionItem, bool> func, FileClasses entry, AsyncActionType type, AssetBundleInfo? openBundle = null,
        PefabSerializeInfo? animations = null)
    {
        m_funcOp = func;
        m_fileClasses = entry;
        m_eActionType = type;
        m_assetBundle = openBundle;
        m_downloadingWWW = openBundle is not null;
        m_prefabSerializeInfo = animations;
        m_asyncStep = entry.m_dependencyFiles is { Length: > 0 } ? AsyncActionStep.AsyncloadDependencyWWWs
            : m_downloadingWWW ? AsyncActionStep.AsyncloadBundle
            : AsyncActionStep.AsyncloadWWW;
    }

    public FileClasses m_fileClasses { get; }

    public AsyncActionType m_eActionType { get; }

    public AsyncActionStep m_asyncStep { get; private set; }

    /// <summary>The waiting callbacks, in the order of their requests.</summary>
    internal List<Action<EngineObject?, AssetBundleInfo?>> m_dicActionRets { get; } = [];

    /// <summary>The bundle that contains the asset; null until it is open, or if it can't be opened.</summary>
    internal AssetBundleInfo? m_assetBundle { get; private set; }

    internal EngineObject? m_retObject { get; private set; }

    /// <summary>True if the load has ended, successfully or not.</summary>
    internal bool m_finish { get; private set; }

    /// <summary>True if <see cref="AsyncActionQueue.Sweep"/> may drop the load. False once it has started.</summary>
    internal bool m_canSweep { get; set; }

    private static ResourcesManager Manager => ResourcesManager.sharedInstance;

    private bool IsWaitingForBundle => !m_finish && m_assetBundle is null;

    public void Finish() => m_finish = true;

    public bool IsLoading(string fullPath) => string.Equals(m_fileClasses.m_originPath, fullPath, StringComparison.OrdinalIgnoreCase);

    /// <summary>Requests the bundle on the first call; takes the result afterwards.</summary>
    internal void FetchOrTakeResult()
    {
        if (!m_downloadingWWW)
            Fetch();
        else if (m_eActionType == AsyncActionType.LoadObject)
            m_retObject = m_fileClasses.m_assetObject = (EngineObject?)m_bundleRequest?.Result;
        else
            m_retObject = m_assetBundle?.bundle;
    }

    private void Fetch()
    {
        m_downloadingWWW = true;
        m_assetBundle = Manager.GetBundleInfo(m_fileClasses);
        if (m_assetBundle is null) AssetBundleLoader.Instance.AsyncLoadAssetBundle(m_fileClasses, OnFetched, true);
    }

    private void OnFetched(AssetBundleInfo? record)
    {
        m_assetBundle = record;
        if (record is null) Finish();
    }
}

/// <summary>The result of a load: the open bundle, or an asset from it.</summary>
public enum AsyncActionType { LoadBundle, LoadObject }

/// <summary>The next step of a load.</summary>
public enum AsyncActionStep
{
    /// <summary>Requests the bundles that its own depends on.</summary>
    AsyncloadDependencyWWWs,

    /// <summary>Waits for them.</summary>
    AsyncloadDependencyBundles,

    /// <summary>Requests its own bundle.</summary>
    AsyncloadWWW,

    /// <summary>Waits for its own bundle, then starts to load the asset.</summary>
    AsyncloadBundle,

    /// <summary>Waits for the asset.</summary>
    AsyncloadObject,

    /// <summary>Requests and waits for the bundle with a model's shared animations.</summary>
    AsyncloadObjectCommonAnimationsBundle = 7,

    /// <summary>Registers that bundle for the model.</summary>
    AsyncloadObjectCommonAnimations,

    Finish,
}
