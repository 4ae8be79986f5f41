/*
 * Keeps the floating numbers of one host. SetString borrows a floater for each hit and starts its
 * animation, SetLocation pins and stacks the floaters, and UpdateHUDUnit returns those that have
 * ended. Hiding or repaying the unit returns the rest at once.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Shows a rising number for each hit. It stays where its host was at that time.</summary>
public sealed class HUDUnitCombatUI(HUDObject owner) : HUDUnit(owner, eHUDUnitType.CombatUI, eHUDElementType.CombatUI, eHUDUnitLocationType.Free)
{
    /// <summary>
    /// Oldest first; the stacking in SetLocation relies on this order.
    /// </summary>
    private readonly List<sCombatUnitSaved> combatUnitList = new(10);

    public override bool SetString(Character target, Character user, string text, eHUDCombatType type, eHUDCombatUIType kind)
    {
        if (HUDWarehouse.Instance.BorrowCombatUI(type, kind) is not { } floater) return false;
        floater.text.Value = text;
        // Hits by pets and relics get an extra image, whose name is the combat image's plus a
        // suffix; other hits pass null.
        floater.Mark(user.IsPet() || user.IsRelic() ? HUDCombatUnitManager.GetCombatImage(type, kind) + MarkOf(user) : null);
        floater.curveAnim.Start(target);
        combatUnitList.Add(floater);
        return true;
    }

    public override void SetLocation(Vector3 location)
    {
        foreach (var floater in combatUnitList) floater.curveAnim.Pin(location);
        // Hits at the same time would overlap, so each new number pushes the earlier ones up.
        for (var i = combatUnitList.Count - 2; i >= 0; i--)
            combatUnitList[i].curveAnim.KeepAbove(combatUnitList[i + 1].curveAnim);
    }

    public override void UpdateHUDUnit(float deltaTime)
    {
        // Runs backwards, because RemoveAt shifts the later entries down and a forward loop would
        // skip one.
        for (var i = combatUnitList.Count - 1; i >= 0; i--)
        {
            if (!combatUnitList[i].curveAnim.IsOver) continue;
            combatUnitList[i].Repay();
            combatUnitList.RemoveAt(i);
        }
    }

    public override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        if (!visible) OnRepay();
    }

    protected override void OnRepay()
    {
        foreach (var floater in combatUnitList) floater.Repay();
        // Without this, the next call would repay the same floaters again.
        combatUnitList.Clear();
    }

    private static string MarkOf(Character user) => user is not Relic relic ? "Pet" : (RelicElementType)relic.ElementType switch
    {
        RelicElementType.Fire => "Fire",
        RelicElementType.Water => "Water",
        RelicElementType.Thunder => "Electric",
        RelicElementType.Soil => "Soil",
        _ => "",
    };
}
