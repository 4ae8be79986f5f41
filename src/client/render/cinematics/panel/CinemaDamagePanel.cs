/*
 * Adds up the amounts of one skill and lets the displayed total run after the sum.
 * ShowCinemaDamage chooses the skill and clears the numbers, Hit and Cure pass amounts to
 * SetDamage, which raises the target, and UpdateUI moves the display towards it. Amounts before
 * ShowCinemaDamage, after HideCinemaDamage or of another skill don't count.
 */
using System.Globalization;
using VeRazov;

namespace Mirad;

/// <summary>The total damage or healing of a great skill during its cinematic, as one number that counts up.</summary>
public sealed class CinemaDamagePanel : BattleUIScene
{
    /// <summary>The displayed number catches up within half a second.</summary>
    private const int GapsInASecond = 2;

    [Child("DamageShow")] private GameObject m_uiPanel = null!;
    [Child("DamageShow/context")] private Text m_damageText = null!;
    [Child("DamageShow/bk/Damage")] private GameObject m_damageImage = null!;
    [Child("DamageShow/bk/Damage/Text")] private Text _damageLabel = null!;
    [Child("DamageShow/bk/Cure")] private Text m_cureImage = null!;

    private long m_curDamage, m_tarDamage, m_speed;
    private uint m_skill;
    private bool m_show, m_update;

    public override bool CanHide() => false;

    protected override void InitBattleUI()
    {
        (_damageLabel.Value, m_cureImage.Value) = (LuaCallCS.String0("BranchAuto1035"), LuaCallCS.String0("BranchAuto2807"));
        m_uiPanel.SetActive(false);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowIcons(damage: false, cure: false);
    }

    /// <summary>Opens the total of a skill. It stays hidden until the first hit.</summary>
    public void ShowCinemaDamage(Character? character, uint skillID)
    {
        (m_curDamage, m_tarDamage, m_speed) = (0, 0, 0);
        (m_skill, m_show, m_update) = (skillID, true, false);
        // Written here because UpdateUI leaves the text alone until an amount arrives.
        m_damageText.Value = "0";
    }

    public void HideCinemaDamage()
    {
        m_show = false;
        m_uiPanel.SetActive(false);
    }

    public void Hit(Character? character, uint skill, int damage)
    {
        SetDamage(character, skill, damage);
        ShowIcons(damage: true, cure: false);
    }

    public void Cure(Character? character, uint skill, int cure)
    {
        SetDamage(character, skill, cure);
        ShowIcons(damage: false, cure: true);
    }

    public void SetDamage(Character? character, uint skill, int amount)
    {
        if (!m_show || skill != m_skill) return;
        // The speed is set anew from what is still missing: with 400 shown and the target raised
        // from 1000 to 1500, it becomes 2 * 1100 = 2200 a second, so the rest again takes half a
        // second.
        m_tarDamage += amount;
        (m_speed, m_update) = (GapsInASecond * (m_tarDamage - m_curDamage), true);
        m_uiPanel.SetActive(true);
    }

    public override void UpdateUI(float time)
    {
        if (!m_update) return;
        // Rounding up advances by at least 1 even for tiny amounts, while time passes; the minimum
        // stops it at the target.
        m_curDamage = Math.Min(m_curDamage + (long)MathF.Ceiling(m_speed * Clock.Delta), m_tarDamage);
        m_update = m_curDamage < m_tarDamage;
        m_damageText.Value = m_curDamage.ToString(CultureInfo.InvariantCulture);
    }

    private void ShowIcons(bool damage, bool cure)
    {
        m_damageImage.SetActive(damage);
        m_cureImage.GameObject.SetActive(cure);
    }
}
