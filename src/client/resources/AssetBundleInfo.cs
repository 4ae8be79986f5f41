
namespace Mirad;

/// <summary>An open bundle and its reference count.</summary>
public sealed class AssetBundleInfo
{
    /// <summary>The count of a bundle that stays open for the whole run.</summary>
    public const int Pinned = int.MaxValue;

    private int refCount;
    private int _readers;
    private Action? _onReadsFinished;

    public AssetBundleInfo(FileClasses fileClasses, Bundle bundle, bool autoUnload)
    {
        this.fileClasses = fileClasses;
        this.bundle = bundle;
        type = fileClasses.m_type;
        (willReleaseOnSceneLoad, immediatelyUnloadOnAsyncQueueEnd) = type switch
        {
            ClassesType.TEXTURE => (true, true),
            ClassesType.AUDIOCLIP => (true, false),
            ClassesType.SPRITE or ClassesType.UI_PREFAB or ClassesType.CHARACTER_PREFAB or ClassesType.VFX_PREFAB
                or ClassesType.LEVEL_PREFAB => (false, true),
            ClassesType.GLOBAL_DEPENDENCY_ASSETS or ClassesType.ANIMATIONCLIP or ClassesType.ANIMATION_PREFAB
                or ClassesType.FONTS or ClassesType.SHADER => (false, false),
            _ => (false, autoUnload),
        };
    }

    /// <summary>Null once it is closed.</summary>
    public FileClasses? fileClasses { get; private set; }

    /// <summary>Null once it is closed.</summary>
    public Bundle? bundle { get; private set; }

    public ClassesType type { get; set; }

    /// <summary>If unused, it is closed when another map loads.</summary>
    public bool willReleaseOnSceneLoad { get; set; }

    /// <summary>If unused, it is closed when the load queues have been idle for a while.</summary>
    public bool immediatelyUnloadOnAsyncQueueEnd { get; set; }

    /// <summary>Fonts and shared dependencies are always pinned.</summary>
    public int RefCount
    {
        get => refCount;
        set => refCount = IsAlwaysPinned ? Pinned : value;
    }

    internal bool IsAlwaysPinned => type is ClassesType.FONTS or ClassesType.GLOBAL_DEPENDENCY_ASSETS;

    internal bool IsBeingRead => _readers > 0;

    internal bool IsUnused => refCount < 1 && !IsBeingRead;

    /// <summary>True if closing the idle bundle also destroys the assets loaded from it.</summary>
    internal bool UnloadsObjects =>
        type is ClassesType.TEXTURE or ClassesType.DEPENDENCY_TEXTURE or ClassesType.SPRITE or ClassesType.ANIMATIONCLIP
        or ClassesType.UI_PREFAB or ClassesType.CHARACTER_PREFAB or ClassesType.VFX_PREFAB or ClassesType.PREFAB or ClassesType.LEVEL_PREFAB;

    /// <summary>Changes the reference count. A pinned bundle stays pinned.</summary>
    public void AddRefs(int delta)
    {
        if (refCount != Pinned) RefCount = refCount + delta;
    }

    /// <summary>Keeps the bundle open until this load has ended.</summary>
    internal void KeepOpenFor(AsyncOperation reading)
    {
        _readers++;
        reading.Completed += _ =>
        {
            if (--_readers > 0) return;
            _onReadsFinished?.Invoke();
            _onReadsFinished = null;
        };
    }

    /// <summary>Runs the action now, or when all loads from this bundle have ended.</summary>
    internal void RunAfterReads(Action action)
    {
        if (IsBeingRead) _onReadsFinished += action;
        else action();
    }

    public void Unload(bool unloadAllLoadedObjects)
    {
        if (fileClasses is not null) fileClasses.m_assetObject = null;
        fileClasses = null;
        if (bundle != null) bundle.Close(unloadAllLoadedObjects);
        bundle = null;
    }
}
