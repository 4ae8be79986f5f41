using System.Diagnostics.CodeAnalysis;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Tells whether an asset is here, and brings it when it is not. While <see cref="DownloadResManager.HasDownloadFileData"/> is false,
/// everything is here and nothing else happens. Main thread only.
/// </summary>
public static partial class DownLoadAssetHelper
{
    // Asked for, and waiting for the player's answer or for the next tick.
    private static readonly List<MapFileData> m_delayDownloadDatas = [];

    // Assets that somebody asked for while a part of them was missing.
    private static readonly List<FileClasses> s_awaited = [];

    // Those that have become whole. Their callers hear of it one in each frame, so that a burst of files is not loaded in one.
    private static readonly Queue<FileClasses> m_downloadBundles = new();

    private static DownloadResManager Manager => DownloadResManager.Instance;

    /// <summary>Whether an asset may be missing now.</summary>
    private static bool IsDownloadPending => Manager.IsInitialized() && !Manager.IsBaseResDownloadFinish();

    public static bool IsDownloadFinish() => !Manager.HasDownloadFileData || Manager.IsBaseResDownloadFinish();

    /// <param name="downloadFinishCall">Runs once the asset is here with all that it depends on; not when it is here already.</param>
    public static bool IsAssetsExistOrDownloadImmediate([NotNullWhen(false)] FileClasses? fileClasses, Action? downloadFinishCall)
    {
        if (fileClasses is null || !IsDownloadPending || !TryDownloadData(fileClasses)) return true;
        fileClasses.m_downloadCallBack += downloadFinishCall;
        return false;
    }

    /// <param name="filePath">As the catalogue lists it.</param>
    /// <param name="outFileClasses">Takes what is to happen on its arrival.</param>
    public static bool IsAssetsExistOrDownloadImmediate(string filePath, [NotNullWhen(false)] out FileClasses? outFileClasses)
    {
        outFileClasses = null;
        return !IsDownloadPending || !ResourcesManager.sharedInstance.TryGetFileClasses(filePath, true, out outFileClasses)
            || IsAssetsExistOrDownloadImmediate(outFileClasses, null);
    }

    public static bool IsUIAssetExistOrDownloadImmediate(string assetPath, out FileClasses? fileClasses) =>
        IsAssetsExistOrDownloadImmediate(assetPath, out fileClasses);

    public static bool IsUISpriteExistOrDownloadImmediate(string spriteName, out FileClasses? fileClasses) =>
        IsAssetsExistOrDownloadImmediate(IsDownloadPending ? SpriteLoader.GetSpriteFullPath(spriteName) : "", out fileClasses);

    public static bool IsUITextureExistOrDownloadImmediate(string texurePath, out FileClasses? fileClasses) =>
        IsAssetsExistOrDownloadImmediate(IsDownloadPending ? TextureLoader.GetTextureFullPath(texurePath) : "", out fileClasses);

    public static bool IsAnimationAssetExistOrDownload(string modelPath, [NotNullWhen(false)] out FileClasses? fileClasses) =>
        IsAssetsExistOrDownloadImmediate(IsDownloadPending ? ResourcesUtils.GetAssetFullPath(AnimationLoader.GetModleAnimationPath(modelPath), "")
            : "", out fileClasses);

    /// <summary>Whether an asset has to be downloaded first.</summary>
    /// <param name="arrived">Runs once it is here with all that it depends on.</param>
    public static bool Awaits(string fullPath, Action arrived)
    {
        if (IsAssetsExistOrDownloadImmediate(fullPath, out var entry)) return false;
        entry.m_downloadCallBack += arrived;
        return true;
    }

    /// <summary>The same for a model, which may share its animations with others.</summary>
    public static bool AwaitsModel(string path, Action arrived)
    {
        var modelPath = ResourcesUtils.GetAssetFullPath(path, AssetsUtils.m_extPrefab);
        if (IsAnimationAssetExistOrDownload(path, out var clips)) return Awaits(modelPath, arrived);
        // Both come at the same time.
        IsAssetsExistOrDownloadImmediate(modelPath, out _);
        clips.m_downloadCallBack += () =>
        {
            if (!Awaits(modelPath, arrived)) arrived();
        };
        return true;
    }

    /// <summary>Whether something that a character wears is here with its materials. If not, the character dresses again when it is.</summary>
    public static bool IsEquipmentAssetsExistOrDownload(string assetPath, int modelID, Character host, EquipmentType type)
    {
        if (!IsDownloadPending) return true;
        var isHere = IsHere(assetPath, AssetsUtils.m_extPrefab);
        if (type == EquipmentType.Clothing && host.UseAvatarController() && host.AvatarController is { } avatar)
        {
            foreach (var piece in avatar.avatarUnitModelInfos)
                if (piece is { modelFileName.Length: > 0 })
                    isHere &= IsHere(AssetsPathManager.ModelPath + piece.modelFileName, AssetsUtils.m_extPrefab) & HasMaterials(piece.modelInfo);
        }
        else if (type is EquipmentType.Clothing or EquipmentType.Weapon or EquipmentType.Offhand)
            isHere &= HasMaterials(ModelData.Get(modelID));
        return isHere;

        bool HasMaterials(ModelData? model) => HasMaterial(model?.Materials) & HasMaterial(model?.MaterialsLow);

        bool HasMaterial(string? name) => string.IsNullOrEmpty(name) || IsHere(AssetsPathManager.MatieralPath + name, AssetsUtils.m_extMat);

        bool IsHere(string path, string extension) => IsEquipmentModelAssetsExist(ResourcesUtils.GetAssetFullPath(path, extension), host, type);
    }

    /// <summary>Once a frame.</summary>
    public static void Update(float deltaTime)
    {
        ReportEnd();
        if (!Manager.IsInitialized()) return;
        BackDownload.Update();
        if (IsDownloadPending)
        {
            CheckForFailure(deltaTime);
            UpdateDownloadState(deltaTime);
        }
        if (m_downloadBundles.TryDequeue(out var entry))
        {
            var waiting = entry.m_downloadCallBack;
            entry.m_downloadCallBack = null;
            waiting?.Invoke();
        }
    }

    /// <summary>Hears of the end of each file's download.</summary>
    /// <param name="obj">Its <see cref="MapFileData"/>.</param>
    public static void DefaultDownloadCallBackFunction(string filePath, bool isSuccess, object obj)
    {
        var file = (MapFileData)obj;
        if (!isSuccess)
        {
            CountFailure(file);
            return;
        }
        ResetFailures();
        m_intervalTime = PromptDelay;
        if (file.ArgObj is FileClasses { m_type: not ClassesType.STREAMINGASSETS } entry)
            UpdateCatalogue(filePath, entry);
        s_awaited.RemoveAll(TryComplete);
        var isDecompressed = file.ArgObj is FileClasses { m_bundleMode: BundleLoadMode.Decompressed };
        ResourcesManager.sharedInstance.UpdateFreeDiskSize(isDecompressed ? file.FinalFileSize : file.FileSize);
        if (!ResourcesManager.sharedInstance.IsHasEnoughFreeDiskSize(0)) SetDiskInsufficient();
        UpdateRecordDownloadProgress();
    }

    /// <summary>Gives up what waits for the player's answer. Who waited for it still hears when it comes with the rest.</summary>
    public static void ClearDelayDownloadData() => m_delayDownloadDatas.Clear();

    private static bool IsEquipmentModelAssetsExist(string fullPath, Character host, EquipmentType type)
    {
        if (IsAssetsExistOrDownloadImmediate(fullPath, out var entry)) return true;
        // Other characters may wait for the same file. Removing the callback before adding it keeps it from being called twice.
        Action dress = type == EquipmentType.Mount ? host.OnMountArrived : host.DirtyAllSkin;
        entry.m_downloadCallBack = entry.m_downloadCallBack - dress + dress;
        return false;
    }

    /// <summary>Asks for what is missing of an asset. True when there is anything.</summary>
    private static bool TryDownloadData(FileClasses entry)
    {
        var isPending = false;
        foreach (var file in MissingFilesOf(entry)) isPending |= StartDownloadData(file);
        if (isPending && !s_awaited.Contains(entry)) s_awaited.Add(entry);
        return isPending;
    }

    private static IEnumerable<MapFileData> MissingFilesOf(FileClasses entry) => ResourcesManager.sharedInstance.DependenciesOf(entry).Append(entry)
        .Select(part => Manager.GetMapFileDataByPath(part.m_assetsPath)).OfType<MapFileData>().Where(file => !file.Downloaded);

    private static bool StartDownloadData(MapFileData file)
    {
        if (file.Downloaded) return false;
        // A file that is already being downloaded at this level needs no new consent.
        if (file is { Downloading: true, DataLevel: DataLevel.High } || m_delayDownloadDatas.Contains(file))
            return true;
        m_delayDownloadDatas.Add(file);
        if (m_state == DownLoadAssetState.DownloadAssetFailException)
        {
            ResetFailures();
            m_state = DownLoadAssetState.Idle;
        }
        return true;
    }

    /// <summary>True when there was anything to hand over.</summary>
    private static bool TransDelayDataToDownloadPool()
    {
        foreach (var file in m_delayDownloadDatas) AddBackDownloadPool(file, DataLevel.High);
        var hadAny = m_delayDownloadDatas.Count > 0;
        m_delayDownloadDatas.Clear();
        return hadAny;
    }

    private static void AddBackDownloadPool(MapFileData fileData, DataLevel dataLevel)
    {
        BackDownload.AddDataToPool(fileData, dataLevel);
        Manager.AddToHighPriorityResList(dataLevel, fileData);
    }

    // Several assets may share the bundle.
    private static void UpdateCatalogue(string bundle, FileClasses arrived)
    {
        foreach (var entry in ResourcesManager.sharedInstance.DicFileClasses.Values)
            if (entry.m_assetsCode == arrived.m_assetsCode)
                (entry.m_assetsPath, entry.m_curBundleMode) = (bundle, arrived.m_bundleMode);
    }

    private static bool TryComplete(FileClasses entry)
    {
        if (MissingFilesOf(entry).Any()) return false;
        AddDownloadBundle(entry);
        return true;
    }

    private static void AddDownloadBundle(FileClasses fileClass)
    {
        if (fileClass.m_downloadCallBack is not null) m_downloadBundles.Enqueue(fileClass);
    }
}
