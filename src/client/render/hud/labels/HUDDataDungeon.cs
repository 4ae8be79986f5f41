/*
 * Keeps one borrowed label in step with a machine by polling: Refrash reads the name, the extra
 * text and the hit points, rewrites the label only if they differ from the last reading, and moves
 * it in either case. Release returns the label to the pool, so Refrash must not be called
 * afterwards.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>The label of one machine. There are no change events, so it is compared every frame.</summary>
public sealed class HUDDataDungeon(Dungeon mDungeon, HUDObject hudObject)
{
    private static readonly Color nameColor = Color.White;

    private HUDBarData hpData;
    private string? name, hudExtInfo;

    public Dungeon Dungeon => mDungeon;

    public void Refrash()
    {
        if (RefrashData()) RefrashHUD();
        RefrashHUDLocation();
    }

    public void Release() => HUDWarehouse.Instance.RepayHUDObject(hudObject);

    /// <returns>Whether anything has changed.</returns>
    private bool RefrashData()
    {
        // On the first call name is still null and becomes non-null here, so a freshly borrowed
        // label is filled.
        var before = (name, hudExtInfo, hpData);
        (name, hudExtInfo, hpData) = (mDungeon.Name ?? "", mDungeon.HUDExtInfo ?? "", HUDBarData.Of(mDungeon.BattleHp, mDungeon.MaxHP));
        return before != (name, hudExtInfo, hpData);
    }

    private void RefrashHUD()
    {
        hudObject.SetString(hudExtInfo, nameColor, eHUDElementType.Title);
        hudObject.SetString(name, nameColor, eHUDElementType.Name);
        hudObject.SetFloat(hpData.GetValue(), eHUDElementType.HP | eHUDElementType.LHP);
    }

    private void RefrashHUDLocation() =>
        hudObject.SetLocation(HUDTool.HidesLabels ? HUDTool.HUDImpossableLocation : HUDTool.ComputeHeadLocationCha(mDungeon));
}
