using Mirad;
using ZuzOzidi;

namespace VeRazov;

// In a partly downloaded game, a slot waits for its model and is refreshed when the download has finished.
public partial class CharacterSkin
{
    private bool WaitsForDownload(EquipInfo info, string path)
    {
        if (Host is not { } host || DownLoadAssetHelper.IsDownloadFinish()) return false;
        if (info.type is not (EquipmentType.Weapon or EquipmentType.Offhand)
            && !DownLoadAssetHelper.IsAnimationAssetExistOrDownload(path, out var clips))
            clips.m_downloadCallBack += info.type == EquipmentType.Mount ? host.OnMountArrived : host.ReflushVisual;
        else if (DownLoadAssetHelper.IsEquipmentAssetsExistOrDownload(path, info.modelId, host, info.type))
            return false;
        if (info.type == EquipmentType.Clothing) HandleInvalidModel();
        if (info.type != EquipmentType.Mount) return true;
        host.AwaitMount();
        TakeOff(info);
        return true;
    }

    // The fight goes on during the download, so an effect shows the player that a monster has appeared.
    private void HandleInvalidModel()
    {
        if (Host is Monster monster) monster.PlayBirthEffect();
    }
}
