using Common;

namespace Mirad;

// Loading over several frames. Each kind of asset has channels of its own, so that a character never waits for the scenery.
public sealed partial class ResourcesManager
{
    public const uint StartCharacterPrefabChannel = 1, EndCharacterPrefabChannel = 3;
    public const uint StartOtherPrefabChannel = 4, EndOtherPrefabChannel = 6;
    public const uint StartVFXPrefabChannel = 7, EndVFXPrefabChannel = 8;
    public const uint StartMaterialChannel = 9, EndMaterialChannel = 10;
    public const uint StartSceneChannel = 11, EndSceneChannel = 12;

    public static ulong ASYNCLOADCHANNEL_AUDIOCLIP = MakeUInt32ToUInt64High(13);
    public static ulong ASYNCLOADCHANNEL_UI = MakeUInt32ToUInt64High(14);
    public static ulong ASYNCLOADCHANNEL_LIGHTMAP = MakeUInt32ToUInt64High(15);
    public static ulong ASYNCLOADCHANNEL_ANIMATION = MakeUInt32ToUInt64High(16);

    private readonly Dictionary<ulong, AsyncActionQueue> _queues = [];

    // In the order in which they were first used.
    private readonly List<AsyncActionQueue> _channels = [];

    private bool doLockedActionsFlag;

    /// <summary>Everybody after the first who waited for the same load: one is called every other tick.</summary>
    public static Queue<UnlockedActionParams> m_unLockedAction { get; } = [];

    /// <summary>The id of a channel.</summary>
    public static ulong MakeUInt32ToUInt64High(uint channel) => (ulong)channel << 32;

    /// <summary>
    /// Loads an asset and calls back with it and its bundle, or with nothing when it cannot be loaded. Packaged resources come at once;
    /// false then means that there is none, or that the catalogue's own is not here yet.
    /// </summary>
    public bool AsyncLoadAsset(string path, string extension, Action<EngineObject?, AssetBundleInfo?> callback, AssetBundleInfo? existBundleInfo = null,
        ClassesType kind = ClassesType.NONE)
    {
        var fullPath = ResourcesUtils.GetAssetFullPath(path, extension);
        if (!ResourcesUtils.ExistAsset(fullPath, out var entry))
        {
            callback(AssetsUtils.ResourcesLoad(path, extension), null);
            return false;
        }
        if (IsLoadingAsset(fullPath, out var loading))
        {
            loading!.Callbacks.Add(callback);
            return true;
        }
        if (entry is not null)
            return AsyncLoadFileAssets(entry, callback, existBundleInfo, AnimationLoader.DicPefabSerializeInfos?.GetValueOrDefault(path), entry.m_type);
        var packaged = AssetsUtils.ResourcesLoad(path, extension);
        callback(packaged, null);
        return packaged != null;
    }

    /// <summary>Queues the load of an entry; its kind decides where.</summary>
    public bool AsyncLoadFileAssets(FileClasses? entry, Action<EngineObject?, AssetBundleInfo?>? callback, AssetBundleInfo? existBundle = null,
        PefabSerializeInfo? animations = null, ClassesType kind = ClassesType.NONE) =>
        PostAsyncAction(AsyncRetObject, QueueFor(kind), entry, callback, existBundle, GetAsyncActionType(kind), animations) is not null;

    /// <summary>Queues a load. Null when one of the first four is missing.</summary>
    /// <param name="func">Takes the result once it is there, as <see cref="AsyncRetObject"/> does.</param>
    public static AsyncActionItem? PostAsyncAction(Func<AsyncActionItem, bool>? func, AsyncActionQueue? async, FileClasses? fileClasses,
        Action<EngineObject?, AssetBundleInfo?>? aciontRet, AssetBundleInfo? existBundle = null, AsyncActionType type = AsyncActionType.LoadObject,
        PefabSerializeInfo? pefabSerializeInfo = null, bool canSweep = true)
    {
        if (func is null || async is null || fileClasses is null || aciontRet is null)
            return null;
        var isInterface = async.Channel == ASYNCLOADCHANNEL_UI;
        var item = new AsyncActionItem(func, fileClasses, type, aciontRet, existBundle, pefabSerializeInfo, isInterface) { CanSweep = canSweep };
        async.Add(item);
        return item;
    }

    public static bool AsyncRetObject(AsyncActionItem item)
    {
        item.TakeResult();
        return true;
    }

    /// <summary>Loads the template of a panel and calls back with a new instance of it.</summary>
    public void AsyncLoadUIPrefab(string path, string extension, bool persistentPanel, Action<GameObject, AssetBundleInfo?> callback)
    {
        if (extension.Length == 0)
            extension = AssetsUtils.m_extPrefab;
        if (!DownLoadAssetHelper.IsUIAssetExistOrDownloadImmediate(ResourcesUtils.GetAssetFullPath(path, extension), out _))
        {
            LuaCallCS.CloseSampleWait();
            return;
        }
        AsyncLoadAsset(path, extension, (template, record) =>
        {
            if (template is GameObject prefab && prefab != null)
                callback(EngineObject.Clone(prefab), record);
        });
    }

    public static AsyncActionType GetAsyncActionType(ClassesType kind) =>
        kind is ClassesType.GLOBAL_DEPENDENCY_ASSETS or ClassesType.ANIMATIONCLIP or ClassesType.LEVEL or ClassesType.LIGHTMAP or ClassesType.FONTS
            ? AsyncActionType.LoadBundle
            : AsyncActionType.LoadObject;

    public AsyncActionQueue GetAsyncActionQueue(ulong channelId)
    {
        if (!_queues.TryGetValue(channelId, out var queue))
        {
            _queues[channelId] = queue = new(channelId);
            _channels.Add(queue);
        }
        return queue;
    }

    /// <summary>The queue with the least to do, the first of equals.</summary>
    public AsyncActionQueue GetAsyncActionQueue(uint firstChannel, uint lastChannel)
    {
        var least = GetAsyncActionQueue(MakeUInt32ToUInt64High(firstChannel));
        for (var channel = firstChannel + 1; channel <= lastChannel; channel++)
            if (GetAsyncActionQueue(MakeUInt32ToUInt64High(channel)) is var queue && queue.Count < least.Count)
                least = queue;
        return least;
    }

    /// <summary>The load of this path that is under way.</summary>
    public bool IsLoadingAsset(string fullPath, out AsyncActionItem? item)
    {
        item = null;
        if (fullPath.Length > 0)
            foreach (var queue in _channels)
                if ((item = queue.Find(fullPath)) is not null)
                    return true;
        return false;
    }

    public bool IsAllAsyncActionQueueEnd() => GetAsyncActionQueueActionCount() == 0;

    public bool IsAsyncActionQueueEnd(ulong channelId) => !_queues.TryGetValue(channelId, out var queue) || queue.Count == 0;

    public bool IsAsyncActionQueueEnd(uint firstChannel, uint lastChannel) => CountIn(firstChannel, lastChannel) == 0;

    public int GetAsyncActionQueueActionCount()
    {
        var count = 0;
        foreach (var queue in _channels)
            count += queue.Count;
        return count;
    }

    public int GetAsyncCharacterActionCount() => CountIn(StartCharacterPrefabChannel, EndCharacterPrefabChannel);

    /// <summary>Once a frame, and once more while a map loads.</summary>
    public void Update(float deltaTime)
    {
        // By index: a callback may open another channel.
        for (var i = 0; i < _channels.Count; i++)
        {
            if (_channels[i].Count == 0)
                continue;
            m_unloadBunleInteralTime = QuietTicks;
            if (_channels[i].Step() is { } finished)
                Answer(finished);
        }
        doLockedActionsFlag = !doLockedActionsFlag;
        if (doLockedActionsFlag && m_unLockedAction.TryDequeue(out var later))
            Call(later.m_action, later.m_retObject, later.m_retBundle);
        CloseIdleBundles();
    }

    /// <summary>Drops all loads. Nobody is called back.</summary>
    public void DisposeAction(bool useLog)
    {
        foreach (var queue in _channels)
        {
            if (useLog && queue.CurActionInfo() is { Length: > 0 } path)
                ULogFile.sharedInstance.LogEx(LogFile.Exception, "异步队列释放：" + path);
            queue.Dispose();
        }
        AssetBundleLoader.ReleaseCallActionFunction();
    }

    /// <summary>Drops the loads that have not begun. Nobody is called back.</summary>
    public void SweepAction()
    {
        foreach (var queue in _channels)
            queue.Sweep();
    }

    public static void StopAllLoadingCoroutines() => sharedInstance.SweepAction();

    internal IEnumerable<FileClasses> MissingDependenciesOf(FileClasses entry) => DependenciesOf(entry).Where(dependency => !IsBundleInfoExist(dependency));

    private AsyncActionQueue QueueFor(ClassesType kind) => kind switch
    {
        ClassesType.ANIMATIONCLIP => GetAsyncActionQueue(ASYNCLOADCHANNEL_ANIMATION),
        ClassesType.MATERIAL => GetAsyncActionQueue(StartMaterialChannel, EndMaterialChannel),
        ClassesType.AUDIOCLIP => GetAsyncActionQueue(ASYNCLOADCHANNEL_AUDIOCLIP),
        ClassesType.UI_PREFAB => GetAsyncActionQueue(ASYNCLOADCHANNEL_UI),
        ClassesType.CHARACTER_PREFAB => GetAsyncActionQueue(StartCharacterPrefabChannel, EndCharacterPrefabChannel),
        ClassesType.VFX_PREFAB => GetAsyncActionQueue(StartVFXPrefabChannel, EndVFXPrefabChannel),
        ClassesType.LEVEL or ClassesType.LEVEL_PREFAB => GetAsyncActionQueue(StartSceneChannel, EndSceneChannel),
        ClassesType.LIGHTMAP => GetAsyncActionQueue(ASYNCLOADCHANNEL_LIGHTMAP),
        _ => GetAsyncActionQueue(StartOtherPrefabChannel, EndOtherPrefabChannel),
    };

    private int CountIn(uint firstChannel, uint lastChannel)
    {
        var count = 0;
        for (var channel = firstChannel; channel <= lastChannel; channel++)
            count += _queues.GetValueOrDefault(MakeUInt32ToUInt64High(channel))?.Count ?? 0;
        return count;
    }

    private void Answer(AsyncActionItem finished)
    {
        for (var i = 1; i < finished.Callbacks.Count; i++)
            m_unLockedAction.Enqueue(new(finished.Callbacks[i], finished.Result, finished.Record));
        Call(finished.Callbacks[0], finished.Result, finished.Record);
    }

    private static void Call(Action<EngineObject?, AssetBundleInfo?> callback, EngineObject? result, AssetBundleInfo? record)
    {
        try
        {
            callback(result, record);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
