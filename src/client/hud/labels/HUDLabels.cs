/*
 * Borrows a display with the scheme for its host type and shows it, or passes on null when the
 * warehouse gives none.
 */
using Mirad;

namespace HUD.NHUD;

static class HUDLabels
{
    public static HUDObject? Borrow(eHUDHostType mask)
    {
        var label = HUDWarehouse.Instance.BorrowHUDObject(mask, HUDSchemeManager.Instance.GetHUDScheme(mask));
        label?.SetVisible(true);
        return label;
    }
}
