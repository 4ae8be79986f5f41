/*
 * Moves a load from its dependencies through its own bundle to the asset and, for some models, to
 * the shared animations. Step runs the method of the current step and stores the step it returns;
 * a method that returns m_asyncStep waits for another call. StepUiLoad is the shorter path, which
 * opens bundles synchronously and reads only the asset asynchronously. m_downloadingWWW must be
 * right before m_funcOp runs, because FetchOrTakeResult uses it to choose between requesting and
 * taking.
 */
using Common;

namespace Mirad;

// The steps of a load. The first load of each queue takes one step per frame.
public sealed partial class AsyncActionItem
{
    /// <summary>The number of dependencies that a load for the interface opens per frame.</summary>
    private const int MaxLoadDependencyFileCount = 5;

    /// <summary>
    /// Rented from the pool by RequestDependencies and given back by WaitForDependencies.
    /// </summary>
    private List<AsyncActionItem>? m_listAsyncLoadTempActionItem;
    private AsyncActionItem? m_asyncLoadTempActionItem;
    /// <summary>
    /// Kept between calls, so that SyncLoadDependencyBundles resumes where it stopped.
    /// </summary>
    private int m_dependencyLoadIndex;

    /// <summary>Opens the next few dependencies. True if all are open.</summary>
    public bool SyncLoadDependencyBundles()
    {
        var dependencies = Manager.DependenciesOf(m_fileClasses);
        // With 12 dependencies, three calls open 5, 5 and 2, and the third returns true. Without
        // dependencies the first call returns true.
        var end = Math.Min(dependencies.Length, m_dependencyLoadIndex + MaxLoadDependencyFileCount);
        while (m_dependencyLoadIndex < end) Manager.SyncLoadBundleInfo(dependencies[m_dependencyLoadIndex++], true);
        return end == dependencies.Length;
    }

    /// <summary>
    /// Finish has no case of its own, so a load that reaches it through a returned step gets
    /// m_finish only on the next call.
    /// </summary>
    internal void Step() => m_asyncStep = m_asyncStep switch
    {
        AsyncActionStep.AsyncloadDependencyWWWs => RequestDependencies(),
        AsyncActionStep.AsyncloadDependencyBundles => WaitForDependencies(),
        AsyncActionStep.AsyncloadWWW => RequestBundle(),
        AsyncActionStep.AsyncloadBundle => WaitForBundle(),
        AsyncActionStep.AsyncloadObject => WaitForAsset(),
        AsyncActionStep.AsyncloadObjectCommonAnimationsBundle => WaitForAnimations(),
        AsyncActionStep.AsyncloadObjectCommonAnimations => AttachAnimations(),
        _ => End(),
    };

    /// <summary>Panels depend on few and small bundles, so these are opened synchronously.</summary>
    internal void StepUiLoad()
    {
        if (m_bundleRequest is null)
        {
            // The load's own bundle is opened in the same call that opens the last dependency.
            if (SyncLoadDependencyBundles()) m_asyncStep = OpenAndRead();
        }
        else if (m_bundleRequest.Done)
        {
            m_funcOp(this);
            m_asyncStep = End();
        }
    }

    private AsyncActionStep OpenAndRead()
    {
        // Marks the bundle as requested, so that FetchOrTakeResult takes the asset later instead
        // of fetching.
        m_downloadingWWW = true;
        m_assetBundle = Manager.SyncLoadBundleInfo(m_fileClasses, true);
        return m_assetBundle?.bundle is { } bundle ? Read(bundle) : End();
    }

    private AsyncActionStep RequestDependencies()
    {
        m_listAsyncLoadTempActionItem = ListPool<AsyncActionItem>.Get();
        foreach (var dependency in Manager.DependenciesOf(m_fileClasses))
            if (!Manager.IsBundleInfoExist(dependency)) m_listAsyncLoadTempActionItem.Add(RequestBundleOf(dependency));
        return AsyncActionStep.AsyncloadDependencyBundles;
    }

    private AsyncActionStep WaitForDependencies()
    {
        // A dependency that failed to open no longer waits either, so it can't block the load.
        m_listAsyncLoadTempActionItem!.RemoveAll(static dependency => !dependency.IsWaitingForBundle);
        if (m_listAsyncLoadTempActionItem.Count > 0) return m_asyncStep;
        ListPool<AsyncActionItem>.Release(m_listAsyncLoadTempActionItem);
        m_listAsyncLoadTempActionItem = null;
        return AsyncActionStep.AsyncloadWWW;
    }

    /// <summary>
    /// Also entered again from WaitForBundle if the bundle was closed meanwhile, so both fields are
    /// reset to make a fresh request possible.
    /// </summary>
    private AsyncActionStep RequestBundle()
    {
        (m_assetBundle, m_downloadingWWW) = (null, false);
        m_funcOp(this);
        return AsyncActionStep.AsyncloadBundle;
    }

    private AsyncActionStep WaitForBundle()
    {
        if (!m_downloadingWWW) return End();
        // If opening fails, OnFetched sets m_finish and the step stays here.
        if (m_assetBundle is null) return m_asyncStep;
        // The bundle had no users yet, so it may have been closed since the last frame because memory was low.
        if (m_assetBundle.bundle.OrNull() is not { } bundle) return AsyncActionStep.AsyncloadWWW;
        if (m_eActionType == AsyncActionType.LoadObject) return Read(bundle);
        m_funcOp(this);
        return AsyncActionStep.Finish;
    }

    private AsyncActionStep Read(Bundle bundle)
    {
        m_bundleRequest = bundle.LoadAsync(m_fileClasses.NameInBundle, m_fileClasses.AssetType);
        // The bundle counts as in use until the read completes, even with no references. The
        // dependencies below are held by the same request.
        m_assetBundle!.KeepOpenFor(m_bundleRequest);
        // If a map began to load meanwhile, it has closed bundles without users. So they are opened again.
        foreach (var dependency in Manager.DependenciesOf(m_fileClasses))
            Manager.SyncLoadBundleInfo(dependency, true)?.KeepOpenFor(m_bundleRequest);
        return AsyncActionStep.AsyncloadObject;
    }

    private AsyncActionStep WaitForAsset()
    {
        if (!m_bundleRequest!.Done) return m_asyncStep;
        m_funcOp(this);
        return m_prefabSerializeInfo is null ? AsyncActionStep.Finish : AsyncActionStep.AsyncloadObjectCommonAnimationsBundle;
    }

    private AsyncActionStep WaitForAnimations()
    {
        // Without a loaded model there is nothing to attach animations to.
        if (m_retObject == null) return AsyncActionStep.Finish;
        if (m_asyncLoadTempActionItem is null
            && ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(m_prefabSerializeInfo!.prefabPath, ""), out var animations)
            && animations is not null)
            m_asyncLoadTempActionItem = RequestBundleOf(animations);
        // Missing or unopenable animations end the load normally, and the model is kept without
        // them.
        return m_asyncLoadTempActionItem switch
        {
            { IsWaitingForBundle: true } => m_asyncStep,
            { m_assetBundle: not null } => AsyncActionStep.AsyncloadObjectCommonAnimations,
            _ => AsyncActionStep.Finish,
        };
    }

    private AsyncActionStep AttachAnimations()
    {
        AnimationLoader.CacheAnimationBundle(m_retObject as GameObject, m_asyncLoadTempActionItem!.m_assetBundle);
        m_asyncLoadTempActionItem = null;
        return AsyncActionStep.Finish;
    }

    /// <summary>
    /// Sets m_finish at once, unlike returning Finish, which leaves that to the next Step.
    /// </summary>
    private AsyncActionStep End()
    {
        Finish();
        return AsyncActionStep.Finish;
    }

    private AsyncActionItem RequestBundleOf(FileClasses bundle)
    {
        // This item is not stepped here; its m_assetBundle and m_finish alone tell the waiting
        // load how the opening went.
        var opening = new AsyncActionItem(m_funcOp, bundle, AsyncActionType.LoadBundle);
        m_funcOp(opening);
        return opening;
    }
}
