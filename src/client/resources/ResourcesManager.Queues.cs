using Common;

namespace Mirad;

// Asynchronous loading. Each kind of asset has its own channels, so that a character never waits for the scenery.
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

    private readonly Dictionary<ulong, AsyncActionQueue> dicDelegateActions = [];

    // In the order of their first use.
    private readonly List<ulong> listDelegateActionIDs = [];

    private bool doLockedActionsFlag;

    /// <summary>The callbacks of all but the first caller of the same load. One of them is called every other tick.</summary>
    public static Queue<UnlockedActionParams> m_unLockedAction { get; set => field = value ?? throw new ArgumentNullException(nameof(value)); } = [];

    /// <summary>The id of a channel.</summary>
    public static ulong MakeUInt32ToUInt64High(ulong channel) => MathLib.MakeUInt32ToUInt64High(channel);

    /// <summary>
    /// Loads an asset and calls back with it and its bundle, or with nulls if it can't be loaded. Packaged resources are loaded synchronously;
    /// false then means that there is none, or that the catalogue's bundle isn't downloaded yet.
    /// </summary>
    public bool AsyncLoadAsset(string path, string extension, Action<EngineObject?, AssetBundleInfo?> callback,
        AssetBundleInfo? existBundleInfo = null,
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
            loading!.m_dicActionRets.Add(callback);
            return true;
        }
        if (entry is not null)
            return AsyncLoadFileAssets(entry, callback, existBundleInfo, AnimationLoader.DicPefabSerializeInfos?.GetValueOrDefault(path),
                entry.m_type);
        var packaged = AssetsUtils.ResourcesLoad(path, extension);
        callback(packaged, null);
        return packaged != null;
    }

    /// <summary>Queues the load of an entry in a channel for its kind.</summary>
    public bool AsyncLoadFileAssets(FileClasses? entry, Action<EngineObject?, AssetBundleInfo?>? callback, AssetBundleInfo? existBundle = null,
        PefabSerializeInfo? animations = null, ClassesType kind = ClassesType.NONE) =>
        PostAsyncAction(AsyncRetObject, QueueFor(kind), entry, callback, existBundle, GetAsyncActionType(kind), animations) is not null;

    /// <summary>Queues a load. Null if one of the first four arguments is missing.</summary>
    /// <param name="func">Requests the bundle and later receives the result, as <see cref="AsyncRetObject"/> does.</param>
    public static AsyncActionItem? PostAsyncAction(Func<AsyncActionItem, bool>? func, AsyncActionQueue? async, FileClasses? fileClasses,
        Action<EngineObject?, AssetBundleInfo?>? aciontRet, AssetBundleInfo? existBundle = null, AsyncActionType type = AsyncActionType.LoadObject,
        PefabSerializeInfo? pefabSerializeInfo = null, bool canSweep = true)
    {
        if (func is null || async is null || fileClasses is null || aciontRet is null) return null;
        var item = new AsyncActionItem(func, fileClasses, type, existBundle, pefabSerializeInfo) { m_canSweep = canSweep };
        item.m_dicActionRets.Add(aciontRet);
        async.Add(item);
        return item;
    }

    public static bool AsyncRetObject(AsyncActionItem item)
    {
        item.FetchOrTakeResult();
        return true;
    }

    /// <summary>Loads the template of a panel and calls back with a new instance of it.</summary>
    /// <param name="failed">Called if there is no such template, or it must be downloaded first.</param>
    public void AsyncLoadUIPrefab(string path, string extension, bool persistentPanel, Action<GameObject, AssetBundleInfo?> callback,
        Action? failed = null)
    {
        if (extension.Length == 0) extension = AssetsUtils.m_extPrefab;
        if (DownLoadAssetHelper.IsUIAssetExistOrDownloadImmediate(ResourcesUtils.GetAssetFullPath(path, extension), out _))
            AsyncLoadUIAssetInternal(path, extension, callback, failed);
        else
        {
            LuaCallCS.CloseSampleWait();
            failed?.Invoke();
        }
    }

    /// <summary>Calls back with a pooled instance of a loaded template, or with null if there is none.</summary>
    public static Transform? PostSpawnCall(GameObject? template, Bundle? bundle, Action<Transform?, Bundle?>? callback, SpawnPool? pool)
    {
        Transform? instance = null;
        try
        {
            PrefabPool? created = null;
            if (template != null && pool != null)
                KivoUtils.Reset(instance = pool.Spawn(template.Transform, ref created));
            callback?.Invoke(instance, bundle);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        return instance;
    }

    public static AsyncActionType GetAsyncActionType(ClassesType kind) =>
        kind is ClassesType.GLOBAL_DEPENDENCY_ASSETS or ClassesType.ANIMATIONCLIP or ClassesType.LEVEL or ClassesType.LIGHTMAP or ClassesType.FONTS
            ? AsyncActionType.LoadBundle
            : AsyncActionType.LoadObject;

    public AsyncActionQueue GetAsyncActionQueue(ulong channelId)
    {
        if (!dicDelegateActions.TryGetValue(channelId, out var queue))
        {
            dicDelegateActions[channelId] = queue = new(channelId);
            listDelegateActionIDs.Add(channelId);
        }
        return queue;
    }

    /// <summary>The shortest queue; the first one if several are equal.</summary>
    public AsyncActionQueue GetAsyncActionQueue(uint firstChannel, uint lastChannel)
    {
        var shortest = GetAsyncActionQueue(MakeUInt32ToUInt64High(firstChannel));
        for (var channel = firstChannel + 1; channel <= lastChannel; channel++)
            if (GetAsyncActionQueue(MakeUInt32ToUInt64High(channel)) is var queue && queue.Count < shortest.Count)
                shortest = queue;
        return shortest;
    }

    public AsyncActionQueue GetAsyncActionCharactersQueue() => GetAsyncActionQueue(StartCharacterPrefabChannel, EndCharacterPrefabChannel);
    public AsyncActionQueue GetAsyncActionAssetsQueue() => GetAsyncActionQueue(StartOtherPrefabChannel, EndOtherPrefabChannel);
    public AsyncActionQueue GetAsyncActionVFXQueue() => GetAsyncActionQueue(StartVFXPrefabChannel, EndVFXPrefabChannel);
    public AsyncActionQueue GetAsyncActionMaterialQueue() => GetAsyncActionQueue(StartMaterialChannel, EndMaterialChannel);
    public AsyncActionQueue GetAsyncActionSceneQueue() => GetAsyncActionQueue(StartSceneChannel, EndSceneChannel);
    public AsyncActionQueue GetAsyncActionAudioQueue() => GetAsyncActionQueue(ASYNCLOADCHANNEL_AUDIOCLIP);
    public AsyncActionQueue GetAsyncActionUIQueue() => GetAsyncActionQueue(ASYNCLOADCHANNEL_UI);
    public AsyncActionQueue GetAsyncActionAnimationQueue() => GetAsyncActionQueue(ASYNCLOADCHANNEL_ANIMATION);

    /// <summary>The running load of this path.</summary>
    public bool IsLoadingAsset(string fullPath, out AsyncActionItem? item)
    {
        item = null;
        if (fullPath.Length > 0)
            foreach (var id in listDelegateActionIDs)
                if (dicDelegateActions[id].IsLoading(fullPath, out item)) return true;
        return false;
    }

    public bool IsAllAsyncActionQueueEnd() => GetAsyncActionQueueActionCount() == 0;

    public bool IsAsyncActionQueueEnd(ulong channelId) => !dicDelegateActions.TryGetValue(channelId, out var queue) || queue.Count == 0;

    public bool IsAsyncActionQueueEnd(uint firstChannel, uint lastChannel) => CountIn(firstChannel, lastChannel) == 0;

    public int GetAsyncActionQueueActionCount()
    {
        var count = 0;
        foreach (var queue in dicDelegateActions.Values) count += queue.Count;
        return count;
    }

    public int GetAsyncCharacterActionCount() => CountIn(StartCharacterPrefabChannel, EndCharacterPrefabChannel);

    /// <summary>Called once a frame, and twice while a map loads.</summary>
    public void Update(float deltaTime) => TickAsyncActionQueue(deltaTime);

    /// <summary>Drops all loads without calling back. Panels no longer wait for each other.</summary>
    public void DisposeAction(bool useLog)
    {
        foreach (var queue in dicDelegateActions.Values)
        {
            if (useLog && queue.CurActionInfo() is { Length: > 0 } path)
                ULogFile.sharedInstance.LogEx(LogFile.Exception, "异步队列释放：" + path); // "Released from the load queue"
            queue.Dispose();
        }
        AssetBundleLoader.Instance.ReleaseCallActionFunction();
        if (UIManager.IsCreated) UIManager.Instance.CancelOpening();
    }

    /// <summary>Drops the loads that haven't started, without calling back.</summary>
    public void SweepAction()
    {
        foreach (var queue in dicDelegateActions.Values) queue.Sweep();
    }

    public static void StopAllLoadingCoroutines() => sharedInstance.SweepAction();

    private void TickAsyncActionQueue(float deltaTime)
    {
        // By index: a callback may open another channel.
        for (var i = 0; i < listDelegateActionIDs.Count; i++)
        {
            var queue = dicDelegateActions[listDelegateActionIDs[i]];
            if (queue.m_channel == ASYNCLOADCHANNEL_UI ? queue.UpdateUIDelegateAction(deltaTime) : queue.Update(deltaTime))
                m_unloadBunleInteralTime = IdleTicks;
        }
        doLockedActionsFlag = !doLockedActionsFlag;
        if (doLockedActionsFlag && m_unLockedAction.TryDequeue(out var later)) later.Call();
        CloseIdleBundles();
    }

    private void AsyncLoadUIAssetInternal(string path, string extension, Action<GameObject, AssetBundleInfo?> callback, Action? failed) =>
        AsyncLoadAsset(path, extension, (template, record) =>
        {
            if (template is GameObject prefab && prefab != null)
                callback(EngineObject.Clone(prefab), record);
            else
                failed?.Invoke();
        });

    private AsyncActionQueue QueueFor(ClassesType kind) => kind switch
    {
        ClassesType.ANIMATIONCLIP => GetAsyncActionAnimationQueue(),
        ClassesType.MATERIAL => GetAsyncActionMaterialQueue(),
        ClassesType.AUDIOCLIP => GetAsyncActionAudioQueue(),
        ClassesType.UI_PREFAB => GetAsyncActionUIQueue(),
        ClassesType.CHARACTER_PREFAB => GetAsyncActionCharactersQueue(),
        ClassesType.VFX_PREFAB => GetAsyncActionVFXQueue(),
        ClassesType.LEVEL or ClassesType.LEVEL_PREFAB => GetAsyncActionSceneQueue(),
        ClassesType.LIGHTMAP => GetAsyncActionQueue(ASYNCLOADCHANNEL_LIGHTMAP),
        _ => GetAsyncActionAssetsQueue(),
    };

    private int CountIn(uint firstChannel, uint lastChannel)
    {
        var count = 0;
        for (var channel = firstChannel; channel <= lastChannel; channel++)
            count += dicDelegateActions.GetValueOrDefault(MakeUInt32ToUInt64High(channel))?.Count ?? 0;
        return count;
    }
}
