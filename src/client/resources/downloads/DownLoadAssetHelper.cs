using System.Diagnostics.CodeAnalysis;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Checks whether assets are installed, and downloads missing ones. While <see cref="DownloadResManager.HasDownloadFileData"/> is false,
/// everything counts as installed. Main thread only.
/// </summary>
public static partial class DownLoadAssetHelper
{
    // Requested files that wait for the player's consent or the next tick.
    private static readonly List<MapFileData> m_delayDownloadDatas = [];

    // Requested assets of which some files are missing.
    private static readonly List<FileClasses> s_pending = [];

    // Completed assets. Only one is called back per frame, so that many downloads don't cause many loads in one frame.
    private static readonly Queue<FileClasses> m_downloadBundles = new();

    private static DownloadResManager Manager => DownloadResManager.Instance;

    /// <summary>True if assets may be missing.</summary>
    private static bool IsDownloadPending => Manager.IsInitialized() && !Manager.IsBaseResDownloadFinish();

    public static bool IsDownloadFinish() => !Manager.HasDownloadFileData || Manager.IsBaseResDownloadFinish();

    /// <param name="downloadFinishCall">Called when the asset and its dependencies are downloaded; not called if they are installed already.</param>
    public static bool IsAssetsExistOrDownloadImmediate([NotNullWhen(false)] FileClasses? fileClasses, Action? downloadFinishCall)
    {
        if (fileClasses is null || !IsDownloadPending || !TryDownloadData(fileClasses)) return true;
        fileClasses.m_downloadCallBack += downloadFinishCall;
        return false;
    }

    /// <param name="filePath">The asset's path in the catalogue.</param>
    /// <param name="outFileClasses">The entry whose callback runs after the download.</param>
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

    /// <summary>True if an asset has to be downloaded first.</summary>
    /// <param name="downloaded">Called when the asset and its dependencies are downloaded.</param>
    public static bool NeedsDownload(string fullPath, Action downloaded)
    {
        if (IsAssetsExistOrDownloadImmediate(fullPath, out var entry)) return false;
        entry.m_downloadCallBack += downloaded;
        return true;
    }

    /// <summary>The same for a model, which may share its animations with others.</summary>
    public static bool ModelNeedsDownload(string path, Action downloaded)
    {
        var modelPath = ResourcesUtils.GetAssetFullPath(path, AssetsUtils.m_extPrefab);
        if (IsAnimationAssetExistOrDownload(path, out var clips)) return NeedsDownload(modelPath, downloaded);
        // Downloads the model at the same time as its animations.
        IsAssetsExistOrDownloadImmediate(modelPath, out _);
        clips.m_downloadCallBack += () =>
        {
            if (!NeedsDownload(modelPath, downloaded)) downloaded();
        };
        return true;
    }

    /// <summary>True if a character's equipment and its materials are installed. If not, its look is updated after the download.</summary>
    public static bool IsEquipmentAssetsExistOrDownload(string assetPath, int modelID, Character host, EquipmentType type)
    {
        if (!IsDownloadPending) return true;
        var isInstalled = IsInstalled(assetPath, AssetsUtils.m_extPrefab);
        if (type == EquipmentType.Clothing && host.UseAvatarController() && host.AvatarController is { } avatar)
        {
            foreach (var piece in avatar.avatarUnitModelInfos)
                if (piece is { modelFileName.Length: > 0 })
                    isInstalled &= IsInstalled(AssetsPathManager.ModelPath + piece.modelFileName, AssetsUtils.m_extPrefab)
                        & HasMaterials(piece.modelInfo);
        }
        else if (type is EquipmentType.Clothing or EquipmentType.Weapon or EquipmentType.Offhand)
            isInstalled &= HasMaterials(ModelData.Get(modelID));
        return isInstalled;

        bool HasMaterials(ModelData? model) => HasMaterial(model?.Materials) & HasMaterial(model?.MaterialsLow);

        bool HasMaterial(string? name) => string.IsNullOrEmpty(name) || IsInstalled(AssetsPathManager.MatieralPath + name, AssetsUtils.m_extMat);

        bool IsInstalled(string path, string extension) => IsEquipmentModelAssetsExist(ResourcesUtils.GetAssetFullPath(path, extension), host, type);
    }

    /// <summary>Called once a frame.</summary>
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

    /// <summary>Called at the end of each file's download.</summary>
    /// <param name="obj">The file's <see cref="MapFileData"/>.</param>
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
        s_pending.RemoveAll(TryComplete);
        var isDecompressed = file.ArgObj is FileClasses { m_bundleMode: BundleLoadMode.Decompressed };
        ResourcesManager.sharedInstance.UpdateFreeDiskSize(isDecompressed ? file.FinalFileSize : file.FileSize);
        if (!ResourcesManager.sharedInstance.IsHasEnoughFreeDiskSize(0)) SetDiskInsufficient();
        UpdateRecordDownloadProgress();
    }

    /// <summary>Drops the files that wait for the player's consent. Their callbacks still run if the background download completes them.</summary>
    public static void ClearDelayDownloadData() => m_delayDownloadDatas.Clear();

    private static bool IsEquipmentModelAssetsExist(string fullPath, Character host, EquipmentType type)
    {
        if (IsAssetsExistOrDownloadImmediate(fullPath, out var entry)) return true;
        // Other characters may wait for the same file. Removing the callback before adding it keeps it from being called twice.
        Action dress = type == EquipmentType.Mount ? host.OnMountArrived : host.DirtyAllSkin;
        entry.m_downloadCallBack = entry.m_downloadCallBack - dress + dress;
        return false;
    }

    /// <summary>Requests the missing files of an asset. True if there are any.</summary>
    /// <param name="missing">Takes them.</param>
    private static bool TryDownloadData(FileClasses entry, HashSet<MapFileData>? missing = null)
    {
        var isPending = false;
        foreach (var file in MissingFilesOf(entry)) isPending |= StartDownloadData(file, missing);
        if (isPending && !s_pending.Contains(entry)) s_pending.Add(entry);
        return isPending;
    }

    private static IEnumerable<MapFileData> MissingFilesOf(FileClasses entry) => ResourcesManager.sharedInstance.DependenciesOf(entry).Append(entry)
        .Select(part => Manager.GetMapFileDataByPath(part.m_assetsPath)).OfType<MapFileData>().Where(file => !file.Downloaded);

    private static bool StartDownloadData(MapFileData file, HashSet<MapFileData>? missing)
    {
        if (file.Downloaded) return false;
        missing?.Add(file);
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

    /// <summary>True if there were any files.</summary>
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
    private static void UpdateCatalogue(string bundle, FileClasses downloaded)
    {
        foreach (var entry in ResourcesManager.sharedInstance.DicFileClasses.Values)
            if (entry.m_assetsCode == downloaded.m_assetsCode)
                (entry.m_assetsPath, entry.m_curBundleMode) = (bundle, downloaded.m_bundleMode);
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
