using VeRazov;

namespace Mirad;

// Fighting fills the player's rage, and full rage buys the skill that transforms it.
public sealed partial class UseSkillPanel
{
    private const string NoDragonIcon = "31097";
    private const int FullRageLesson = 6130, XPTapped = 3101;

    private VFXBase? m_skillReady, m_clickVFX;
    private bool guideDone;

    private static int? XPLevel => globalSetupData.Get("SkillXPMinLv")?.Param;

    public void UpdateRage(ulong value)
    {
        if (Local is not { skillComponent: { XPSkill: not 0 and var skill } skills } player || !Scene.IsGuideScene && Scene.BattleDragonId < 1) return;
        if (skills.GetSkillProto(skill, 1) is not { } proto) return;
        var full = proto.m_cost is [var cost, ..] ? (float)cost.value : player.MaxRage;
        var fill = full > 0 ? MathF.Min(value / full, 1) : 0;
        m_xpButton.UpdateRageUI(fill);
        m_xpButton.UpdateXPFillVFX(fill);
        if (fill >= 1 && !m_xpButton.IsSilenced) PlayFullRage();
        else StopVFX(ref m_skillReady);
    }

    private void InitXPSkill(LocalPlayer player, SkillComponent skills)
    {
        if (XPLevel is not { } needed) return;
        var locked = player.Level < needed && !Scene.IsGuideScene;
        if (locked) m_xpButton.LockUntil(needed);
        else m_xpButton.Lock(null);
        m_xpButton.ShowCover(true);
        if (!locked && skills.FindSkillProto(skills.XPSkill) is { } proto)
        {
            m_xpButton.ShowSkill(proto);
            UpdateRage(player.CurrentRage);
        }
        else if (!Scene.IsGuideScene)
        {
            m_xpButton.ShowIcon(NoDragonIcon);
            m_xpButton.Show(true);
        }
    }

    /// <summary>Each dragon has a glow of its own.</summary>
    private void PlayFullRage()
    {
        if (Scene.IsGuideScene && !guideDone)
        {
            guideDone = true;
            CSGuideManager.Instance.ShowGuide(FullRageLesson);
        }
        if (DragonBaseNewData.Get(Scene.BattleDragonId) is not { } dragon || TransformModelData.Get(dragon.TfmId) is not { IsXP: 1 } shape) return;
        StopVFX(ref m_skillReady);
        m_skillReady = PlayOn(m_xpButton, "Prefabs/VFX/" + shape.UIEffect);
    }

    private void UpdateXPSilence(SkillComponent skills)
    {
        if (m_xpButton.m_id == 0 || skills.IsSilent(m_xpButton.m_id) == m_xpButton.IsSilenced) return;
        m_xpButton.ShowSilenced(!m_xpButton.IsSilenced);
        if (m_xpButton.IsSilenced) StopVFX(ref m_skillReady);
        else if (m_xpButton.Ring >= 1) PlayFullRage();
    }

    /// <summary>How long the player keeps its shape.</summary>
    private void UpdateTransformTime(LocalPlayer player)
    {
        if (player.TransformID == 0 || TransformModelData.Get((int)player.TransformID) is not { IsXP: 1 }) return;
        foreach (var buff in player.BuffList)
        {
            if (buff is not { m_effectType: EBuffEffectType.ChangeShape, m_configTime: > 0 }) continue;
            m_tranXPButton.Ring = buff.m_lifeTime * 1000 / buff.m_configTime;
            if (!Scene.IsGuideScene) m_tranXPButton.UpdateXPFillVFX(m_tranXPButton.Ring);
            return;
        }
    }

    private void OnClickXP()
    {
        if (Local is not { } player || !CheckUse(m_xpButton, player)) return;
        if (Scene.IsGuideScene)
        {
            WebTools.sendPointer(XPTapped, 0, "");
            ClearMonsterAction();
        }
        StopVFX(ref m_skillReady);
        StopVFX(ref m_clickVFX);
        if (Setting($"SkillXPEffectXiaoshi{player.dataId}") is { } burst) m_clickVFX = PlayOn(m_xpButton, Effects + burst);
        CSGuideManager.Instance.FinishCur();
        UseSkill(m_xpButton);
    }

    private static void ClearMonsterAction()
    {
        foreach (var monster in Scene.monsters) monster.actionCmdController?.StopAction();
    }
}
