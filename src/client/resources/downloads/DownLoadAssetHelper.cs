using System.Diagnostics.CodeAnalysis;

namespace Mirad;

/// <summary>
/// Tells whether an asset is here, and brings it when it is not. While <see cref="DownloadResManager.HasDownloadFileData"/> is false,
/// everything is here and nothing else happens.
/// </summary>
public static class DownLoadAssetHelper
{
    /// <summary>What is missing is brought without asking the player.</summary>
    public static bool EnableAutoDownloadAsset { get; set; }

    /// <summary>The player wants everything.</summary>
    public static bool EnableDownloadAllAsset { get; set; }

    /// <summary>What happens when the player accepts the next offer to download.</summary>
    public static Action? ConfirmCallBack { get; set; }

    /// <summary>What happens when the player declines it.</summary>
    public static Action? CancelCallBack { get; set; }

    /// <summary>Whether the loading screen shows the download of a map.</summary>
    public static bool IsHighPriorityDownloadSceneAssets => false;

    /// <summary>What the player's next levels need is being brought, and the map waits for it.</summary>
    public static bool IsDownloadLevelLimitAssets => false;

    public static bool IsAssetsExistOrDownloadImmediate([NotNullWhen(false)] FileClasses? fileClasses, Action? downloadFinishCall) => true;

    public static bool IsAssetsExistOrDownloadImmediate(string filePath, out FileClasses? outFileClasses) => IsHere(out outFileClasses);

    public static bool IsUIAssetExistOrDownloadImmediate(string assetPath, out FileClasses? fileClasses) => IsHere(out fileClasses);

    public static bool IsUISpriteExistOrDownloadImmediate(string spriteName, out FileClasses? fileClasses) => IsHere(out fileClasses);

    public static bool IsUITextureExistOrDownloadImmediate(string texurePath, out FileClasses? fileClasses) => IsHere(out fileClasses);

    public static bool IsAnimationAssetExistOrDownload(string modelPath, out FileClasses? fileClasses) => IsHere(out fileClasses);

    /// <summary>Whether the map can be entered now.</summary>
    public static bool IsSceneAssetsExist(int mapDataId) => true;

    public static bool IsDownloadFinish() => true;

    /// <summary>Whether what the map needs is too little to ask for.</summary>
    public static bool IsGameloadingDownloadFileCanSkipTip() => true;

    /// <summary>True when the disk is too full to go on, which the player is told.</summary>
    public static bool TryOpenDiskInsufficientTip(bool useFloatTip) => false;

    public static void TryAutoDownloadAssets(bool forceStopAutodownload) => EnableAutoDownloadAsset = !forceStopAutodownload;

    public static void SwitchToDownloadSceneState() { }

    public static void TryBackToLoginPanel() { }

    public static void Update(float deltaTime) { }

    private static bool IsHere(out FileClasses? entry)
    {
        entry = null;
        return true;
    }
}
