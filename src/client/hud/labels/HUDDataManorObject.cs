/*
 * Pairs machines with borrowed displays and, at each Refrash, writes the info, name, health and
 * place of each one anew. AddMFlagHUD and RemoveCFHUD keep at most one display for a machine. A
 * display leaves the list only together with its return to the warehouse.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>The names and bars of the map's machines.</summary>
public sealed class HUDDataManorObject
{
    private readonly List<(Dungeon Machine, HUDObject Label)> mMFList = [];

    public bool HasHUD(Dungeon machine) => mMFList.Exists(entry => entry.Machine == machine);

    public void AddMFlagHUD(Dungeon machine)
    {
        // HasHUD is asked before Borrow, so adding a machine twice takes no second display. A null
        // from Borrow leaves the machine unlisted, and it may be added again later.
        if (!HasHUD(machine) && HUDLabels.Borrow(HUDSchemeManager.Instance.JudgeHostType(machine)) is { } label) mMFList.Add((machine, label));
    }

    public void RemoveCFHUD(Dungeon machine)
    {
        var at = mMFList.FindIndex(entry => entry.Machine == machine);
        // Removing a machine that has no display does nothing.
        if (at < 0) return;
        HUDWarehouse.Instance.RepayHUDObject(mMFList[at].Label);
        mMFList.RemoveAt(at);
    }

    public void Refrash()
    {
        foreach (var (machine, label) in mMFList)
        {
            label.SetString(machine.HUDExtInfo, Color.White, eHUDElementType.Title);
            label.SetString(machine.Name, Color.White, eHUDElementType.Name);
            // One call feeds both kinds of health bar, as the flags are combined.
            label.SetFloat(HUDBarData.Of(machine.BattleHp, machine.MaxHP).value, eHUDElementType.HP | eHUDElementType.LHP);
            label.SetLocation(HUDTool.ComputeHeadLocationCha(machine));
        }
    }

    public void Release()
    {
        foreach (var (_, label) in mMFList) HUDWarehouse.Instance.RepayHUDObject(label);
        mMFList.Clear();
    }
}
