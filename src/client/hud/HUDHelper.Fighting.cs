using VeRazov;

namespace Mirad;

public static partial class HUDHelper
{
    /// <summary>Shows a result over its target.</summary>
    /// <param name="damageType">How it went, as results carry it.</param>
    public static void SetCombatMsg(Character? from, Character? to, byte damageType, uint value)
    {
        if (from != null && to != null) HUDManager.Instance.SetCombatMsg(from, to, damageType, value);
    }

    /// <summary>Shows the buffs of a character anew.</summary>
    public static void UpdateHUDBuffVisual(Character owner, BuffBaseData buff, int layers, bool added)
    {
        if (owner.IsPlayer() && !string.IsNullOrEmpty(buff.BUFF_ICON)) HUDManager.Instance.RefreshHUD(owner, eHUDElementType.Buff);
    }
}
