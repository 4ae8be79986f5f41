/*
 * Shows the hit count of a combo, one text per digit, and a bonus reached at certain counts. Each
 * call to UpdateComboNum sets the digits, restarts the counter's clip and then updates the bonus.
 * The panel is hidden whenever it is enabled and appears from the second hit on.
 */
namespace Mirad;

/// <summary>The player's combo counter, with the bonus for it.</summary>
public sealed class ComboNumInfo : BattleUIScene
{
    private const int MaxHits = 9999, FirstBonus = 10;

    private static readonly string[] s_digits = ["0", "1", "2", "3", "4", "5", "6", "7", "8", "9"];

    [Child("Panel")] private readonly GameObject m_panel = null!;
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Combo_Num")] private readonly Transform _digits = null!;
    [Child("Panel/Combo_back")] private readonly Transform m_comboBack = null!;
    [Child("Panel/Panel")] private readonly GameObject m_buffPanel = null!;
    [Child("Panel/Panel")] private readonly ClipPlayer m_buffAnimation = null!;
    [Child("Panel/Panel/buff")] private readonly Text _buffLabel = null!;
    [Child("Panel/Panel/buff/plus")] private readonly Text _plus = null!;
    [Child("Panel/Panel/buff/count")] private readonly Text m_buffText = null!;

    /// <summary>From the thousands down to the ones.</summary>
    private Text[] m_num = [];

    protected override void InitBattleUI()
    {
        _plus.Value = "+";
        _buffLabel.Value = Text("AutoExport1544");
        // UpdateComboNum fills this array from its end, so the child order decides which text
        // shows the ones.
        m_num = _digits.GetAllInChildren<Text>(true);
        LetFingersThrough();
        m_buffPanel.SetActive(false);
        // The background is picked once, at creation, and kept for all combos.
        var back = Dice.Range(0, m_comboBack.ChildCount);
        for (var i = 0; i < m_comboBack.ChildCount; i++) m_comboBack.Child(i).GameObject.SetActive(i == back);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        m_panel.SetActive(false);
    }

    public void UpdateComboNum(int hit)
    {
        m_panel.SetActive(hit > 1);
        if (hit <= 1) return;
        // Only the digits are capped; the bonus is worked out from the real count.
        var rest = Math.Min(hit, MaxHits);
        // Goes from the ones upwards. For 120 it sets 0, 2 and 1, then rest is 0 and the thousands
        // are hidden. The test is on rest and not on the digit, so zeros inside a number stay
        // visible.
        for (var place = m_num.Length - 1; place >= 0; place--, rest /= 10)
        {
            m_num[place].GameObject.SetActive(rest > 0);
            m_num[place].Value = s_digits[rest % 10];
        }
        PlayAnimation(m_animation, "ComboNum", false, force: true);
        UpdateBonus(hit);
    }

    private void UpdateBonus(int hit)
    {
        // The bonus of the last combo is still active under the hidden panel, so a new combo has
        // to switch it off.
        if (hit < FirstBonus) m_buffPanel.SetActive(false);
        // Only these exact counts change the bonus and play its clip; at 37 hits the 1% just
        // stays.
        if (hit switch { FirstBonus => "1%", 50 => "2%", 100 => "3%", _ => null } is not { } bonus) return;
        m_buffText.Value = bonus;
        m_buffPanel.SetActive(true);
        PlayAnimation(m_buffAnimation, "ComboBuff", false, force: true);
    }
}
