/*
 * Binds one list row to an attacker and reports taps through the two callbacks given to the
 * constructor. Show fills the row and sets Code, ShowHp and Select update it while visible, and
 * Hide resets Code to 0, so the same row can serve another attacker later.
 */
using VeRazov;

namespace Mirad;

/// <summary>A row for an attacker of the player. The scripts create its portrait; tapping it selects the attacker.</summary>
internal sealed class AttackerRow
{
    private readonly GameObject _row, _mark;
    private readonly Transform _headPlace;
    private readonly Text _name;
    private readonly Slider _health;
    private readonly Action<ulong> _chosen;

    public AttackerRow(GameObject row, Action<ulong> chosen, Action<ulong> dropped)
    {
        (_row, _chosen) = (row, chosen);
        _mark = row.Transform.At("Image_Select").GameObject;
        _headPlace = row.Transform.At("Ts_HeadItemParent");
        _name = row.Transform.At<Text>("Name");
        _health = row.Transform.At<Slider>("BloodSlider");
        // Reads Code at the time of the tap, so this one handler stays right when the row changes
        // its attacker.
        row.Transform.At<Button>("quitBtn").Clicked.Add(() => dropped(Code));
    }

    /// <summary>0 while the row is hidden.</summary>
    public ulong Code { get; private set; }

    public void Show(Character attacker)
    {
        Code = attacker.code;
        _row.SetActive(true);
        _name.Value = attacker.Name ?? "";
        ShowHp(attacker.BattleHp, attacker.MaxHP);
        var head = ScriptTables.Ask<Transform?>("HeadManager", "CreateHead", null, _headPlace, attacker.HeadId, attacker.dataId);
        if (head?.Get<Button>() is not { } button) return;
        // Cleared first so that one tap calls _chosen once, even if the button already had
        // handlers.
        button.Clicked.Clear();
        button.Clicked.Add(() => _chosen(Code));
    }

    /// <summary>
    /// The cast comes before the division, so 50 of 200 gives 0.25 and not 0. A maximum of 0 gives
    /// an empty bar.
    /// </summary>
    public void ShowHp(long health, long max) => _health.Value = max > 0 ? (float)health / max : 0;

    public void Select(bool selected) => _mark.SetActive(selected);

    public void Hide()
    {
        Code = 0;
        _row.SetActive(false);
    }
}
