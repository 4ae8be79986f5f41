/*
 * Labels the map's transfer doors with the names of where they lead. InitData builds the whole
 * list from the present scene, Refrash then only moves the labels, and Release hands them back.
 * Doors that appear after InitData get no label until it is called again.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Where the doors of the map lead.</summary>
public sealed class HUDDataTrigger
{
    private readonly List<(Character Door, float Height, HUDObject Label)> _labels = [];

    public void InitData()
    {
        // Hands back the labels of an earlier call, so that calling twice doesn't list doors
        // twice. It runs even when the scene then has no doors.
        Release();
        if (GameSceneManager.Instance.GetCharacterWithType((int)CharacterType.TransferDoor) is not { } doors) return;
        foreach (var door in doors)
        {
            // Only doors whose row has a ShowName of 1 get a label; the same row gives its height.
            if (Dungeon_TeleportData.Get((int)door.dataId) is not { ShowName: 1 } row) continue;
            if (HUDLabels.Borrow(HUDSchemeManager.Instance.JudgeHostType(door)) is not { } label) continue;
            label.SetString(HUDTool.GetDoorName(door), Color.White, eHUDElementType.Name);
            _labels.Add((door, row.NamePositionY, label));
        }
    }

    public void Refrash()
    {
        foreach (var (door, height, label) in _labels) label.SetLocation(HUDTool.ComputeHeadLocationEnt(door.transform, 0, height));
    }

    public void Release()
    {
        foreach (var (_, _, label) in _labels) HUDWarehouse.Instance.RepayHUDObject(label);
        _labels.Clear();
    }
}
