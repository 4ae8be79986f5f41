using VeRazov;

namespace Mirad;

// The player's skills: their buttons, the bar of charged skills, and the cinematics of special ones.
public sealed partial class BattleUIManager
{
    public void InitSkill() => Tell(m_useSkillPanel, panel => panel.InitSkill());

    /// <summary>Opens the slots that a new level unlocks.</summary>
    public void OpenSkillSlots() => Tell(m_useSkillPanel, panel => panel.FillButtons());

    public void ChangeRollSprite(bool isMount) => Tell(m_useSkillPanel, panel => panel.ChangeRollSprite(isMount));

    /// <summary>Shows the level of automatic combat.</summary>
    public void PlayAutoFightingVFX(int ai)
    {
        Tell(m_battleTipPanel, panel => panel.PlayAutoFightingVFX(ai));
        Tell(m_useSkillPanel, panel => panel.SetAutoFightState(ai));
    }

    /// <param name="bShow">True hides the sign for automatic combat.</param>
    public void HideAutoAttackPanel(bool bShow) => m_battleTipPanel.Get()?.HideOrShowAutoNode(!bShow);

    /// <summary>Called when the next base attack can follow.</summary>
    public void PressBaseSkill() => m_useSkillPanel.Get()?.PressBase();

    public void SimulatePressBaseSkillBtn() => m_useSkillPanel.Get()?.SimulatePressBase();
    public void UseXPSkill() => m_useSkillPanel.Get()?.UseXPSkill();
    public void ShowUseSkillPanel() => m_useSkillPanel.Get()?.Show();
    public void HideUseSkillPanel() => m_useSkillPanel.Get()?.Hide();
    public void SetUseSkillPanelShow(bool isShow, bool isForce = false) => m_useSkillPanel.Get()?.SetSwitchShow(isShow, isForce);
    public Vector3 GetUseSkillNormalSkillPos(int index) => m_useSkillPanel.Get()?.GetNormalSkillPos(index) ?? Vector3.Zero;

    /// <summary>Called when the guide map has given the player a skill.</summary>
    public void UpdateGuideSkill(uint skill) => m_useSkillPanel.Get()?.UpdateGuideSceneSkill(skill);

    /// <summary>Shows a hint that the ring of skills can be rotated.</summary>
    public void ShowSkillAnim()
    {
        if (!QueueIfNotReady(InitSkill)) m_useSkillPanel.Get()?.ShowGuideAnim();
    }

    public void StartReady(uint skillID) => ChargeBar()?.StartReady(skillID);
    public void LengthChange(int length) => ChargeBar()?.LengthChange(length);
    public void EndReady() => ChargeBar()?.EndReady();

    public void AddSkillTip(string path, string png, Character user)
    {
        if (m_initFinish) m_battleTipPanel.Get()?.AddSkillTip(path, png, user);
    }

    public void ShowBossSkillTip() => m_battleTipPanel.Get()?.ShowBossSkillTip();

    /// <summary>Called at the start of a special skill's cinematic.</summary>
    public void ShowSpecSkillUI(Character character, uint skillID, SkillShowType skillType)
    {
        m_closeReforce.Get()?.ShowCloseButton(skillType);
        m_cinemaDamage.Get()?.ShowCinemaDamage(character, skillID);
    }

    public void HideSpecSkillUI()
    {
        m_closeReforce.Get()?.HideCloseButton();
        m_cinemaDamage.Get()?.HideCinemaDamage();
    }

    public void SkillHit(Character user, uint skill, int damage) => m_cinemaDamage.Get()?.Hit(user, skill, damage);

    public void SkillCure(Character user, uint skill, int cure) => m_cinemaDamage.Get()?.Cure(user, skill, cure);

    private ReadySkillPanel? ChargeBar() => m_initFinish ? m_readySkillPanel.Get() : null;
}
