/*
 * Names the doors that lead elsewhere, with labels borrowed for a whole map. InitData rebuilds
 * both lists from the scene's present doors, so doors that appear later need another call. Refrash
 * only moves the labels, and Release returns them.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Where those doors of the map lead that have no display of their own.</summary>
public sealed class HUDDataTrigger
{
    // Each label belongs to the door with the same index.
    private readonly List<(Character Door, float Height)> trigerList = [];
    private readonly List<HUDObject> hudList = [];

    public void InitData()
    {
        // Returns the old labels first, so that InitData can be repeated, and a map without doors
        // ends up with empty lists.
        Release();
        if (GameSceneManager.Instance.GetCharacterWithType((int)CharacterType.TransferDoor) is not { } doors) return;
        foreach (var door in doors)
        {
            // Doors with a display of their own are skipped, or their name would appear twice.
            if (Dungeon_TeleportData.Get(door.dataId) is not { ShowName: 1 } row || HUDDataManager.Instance.HasHUD(door)) continue;
            if (HUDWarehouse.Instance.BorrowLabel(HUDSchemeManager.Instance.JudgeHostType(door)) is not { } label)
                continue;
            label.SetString(HUDTool.GetDoorName(door), Color.White, eHUDElementType.Name);
            trigerList.Add((door, row.NamePositionY));
            hudList.Add(label);
        }
    }

    public void Refrash()
    {
        for (var i = 0; i < hudList.Count; i++)
            hudList[i].SetLocation(HUDTool.ComputeHeadLocationEnt(trigerList[i].Door.transform, 0, trigerList[i].Height));
    }

    public void Release()
    {
        foreach (var label in hudList) HUDWarehouse.Instance.RepayHUDObject(label);
        hudList.Clear();
        trigerList.Clear();
    }
}
