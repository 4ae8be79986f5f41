namespace Mirad;

/// <summary>A load in one of the queues, or the opening of a further bundle that such a load waits for.</summary>
public sealed partial class AsyncActionItem
{
    private readonly Func<AsyncActionItem, bool> m_funcOp;
    private readonly PefabSerializeInfo? m_prefabSerializeInfo;

    // Its bundle was asked for, or was found open.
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

    /// <summary>The callers that wait for the load, the first one first.</summary>
    internal List<Action<EngineObject?, AssetBundleInfo?>> m_dicActionRets { get; } = [];

    /// <summary>The bundle that holds the asset; null until it is open, and when it cannot be opened.</summary>
    internal AssetBundleInfo? m_assetBundle { get; private set; }

    internal EngineObject? m_retObject { get; private set; }

    /// <summary>It is over, well or badly.</summary>
    internal bool m_finish { get; private set; }

    /// <summary>Once it has begun, sweeping lets it finish.</summary>
    internal bool m_canSweep { get; set; }

    private static ResourcesManager Manager => ResourcesManager.sharedInstance;

    private bool IsWaitingForBundle => !m_finish && m_assetBundle is null;

    public void Finish() => m_finish = true;

    public bool IsLoading(string fullPath) => string.Equals(m_fileClasses.m_originPath, fullPath, StringComparison.OrdinalIgnoreCase);

    /// <summary>At first asks for the bundle; after that, takes the result.</summary>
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
