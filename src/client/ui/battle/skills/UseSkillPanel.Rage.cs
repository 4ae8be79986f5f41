using VeRazov;

namespace Mirad;

// Fighting increases the player's rage; full rage is needed for the transformation skill.
public sealed partial class UseSkillPanel
{
    private const string NoDragonIcon = "31097";
    private const int FullRageGuide = 6130, XPTapped = 3101;

    private VFXBase? m_skillReady, m_clickVFX, m_skillBG, m_skillLine;
    private bool guideDone;

    private static int? XPLevel => globalSetupData.Get("SkillXPMinLv")?.Param;

    public void UpdateRage(ulong value)
    {
        if (Local is not { skillComponent: { XPSkill: not 0 and var skill } skills } player || !Scene.IsGuideScene && Scene.BattleDragonId < 1)
            return;
        if (skills.GetSkillProto(skill, 1) is not { } proto) return;
        var full = proto.m_cost is [var cost, ..] ? (float)cost.value : player.MaxRage;
        var fill = full > 0 ? MathF.Min(value / full, 1) : 0;
        m_xpButton.UpdateRageUI(fill);
        m_xpButton.UpdateXPFillVFX(fill);
        if (fill >= 1 && !m_xpButton.IsSilenced) PlayFullRage();
        else StopFullVFX();
    }

    /// <summary>Shows the rage as the level of a liquid in the button.</summary>
    /// <param name="value">0 to 1.</param>
    public void PlayNotFullVFX(float value)
    {
        if (value <= 0)
        {
            StopNotFullVFX();
            return;
        }
        m_skillBG ??= PlaySetting(m_xpButton, "SkillXPEffectNuqiqiubg1004");
        m_skillLine ??= PlaySetting(m_xpButton, "SkillXPEffectNuqiqiu1004");
    }

    /// <summary>Moves the surface of the liquid, whose width is that of the round button at this height.</summary>
    public void UpdateLine(float value)
    {
        const float SizePerWidth = 4;
        if (value <= 0 || m_skillLine == null) return;
        var button = (RectTransform)m_xpButton.m_object.Transform;
        var (width, overMiddle) = (button.Rect.Width * button.WorldScale.x, MathF.Min(value, 1) - 0.5f);
        var size = SizePerWidth * width * MathF.Sqrt(1 - 4 * overMiddle * overMiddle);
        m_skillLine.SetScaleSize(size > 1 ? value : size);
        m_skillLine.SetPosition(button.Position + Vector3.Up * (overMiddle * width));
    }

    public void StopFullVFX() => StopVFX(ref m_skillReady);

    public void StopNotFullVFX()
    {
        StopVFX(ref m_skillLine);
        StopVFX(ref m_skillBG);
    }

    private void InitXPSkill(LocalPlayer player, SkillComponent skills)
    {
        if (XPLevel is not { } needed) return;
        var locked = player.Level < needed && !Scene.IsGuideScene;
        if (locked) m_xpButton.LockUntil(needed);
        else m_xpButton.Lock(null);
        if (!locked && skills.FindSkillProto(skills.XPSkill) is { } proto) InitXPSkill(player, proto);
        else if (!Scene.IsGuideScene)
        {
            // The last dragon may have left its skill, its rage and its silence.
            m_xpButton.BindSkillID(0);
            m_xpButton.UpdateRageUI(0);
            m_xpButton.StopFillVFX();
            m_xpButton.ShowSilenced(false);
            StopFullVFX();
            m_xpButton.ShowIcon(NoDragonIcon);
            m_xpButton.ShowCover(true);
            m_xpButton.Show(true);
        }
    }

    private void InitXPSkill(LocalPlayer player, SkillProtoClient proto)
    {
        m_xpButton.ShowSkill(proto);
        m_xpButton.ShowCover(true);
        UpdateRage(player.CurrentRage);
    }

    private void InitTransformXPSkill(TransformModelData shape, SkillComponent skills)
    {
        m_tranXPButton.Fill(skills, shape.IsXP == 1 ? skills.XPSkill : 0);
        m_tranXPButton.ShowCover(false);
    }

    /// <summary>Plays the glow for full rage, which depends on the dragon.</summary>
    private void PlayFullRage()
    {
        StopNotFullVFX();
        if (Scene.IsGuideScene && !guideDone)
        {
            guideDone = true;
            CSGuideManager.Instance.ShowGuide(FullRageGuide);
        }
        if (DragonBaseNewData.Get(Scene.BattleDragonId) is not { } dragon || TransformModelData.Get(dragon.TfmId) is not { IsXP: 1 } shape)
            return;
        StopFullVFX();
        m_skillReady = PlayOn(m_xpButton, "Prefabs/VFX/" + shape.UIEffect);
    }

    private void UpdateXPSilence(SkillComponent skills)
    {
        if (m_xpButton.m_id == 0 || skills.IsSilent(m_xpButton.m_id) == m_xpButton.IsSilenced) return;
        m_xpButton.ShowSilenced(!m_xpButton.IsSilenced);
        if (m_xpButton.IsSilenced) StopFullVFX();
        else if (m_xpButton.Ring >= 1) PlayFullRage();
    }

    /// <summary>Shows the remaining time of the transformation.</summary>
    private void UpdateTransformTime(LocalPlayer player)
    {
        if (player.TransformID == 0 || TransformModelData.Get((int)player.TransformID) is not { IsXP: 1 }) return;
        foreach (var buff in player.BuffList)
        {
            if (buff is not { m_effectType: EBuffEffectType.ChangeShape, m_configTime: > 0 }) continue;
            m_tranXPButton.Ring = buff.m_lifeTime * 1000 / buff.m_configTime;
            UpdateTransformXPFillVFX(m_tranXPButton.Ring);
            return;
        }
    }

    private void UpdateTransformXPFillVFX(float fill)
    {
        if (!Scene.IsGuideScene) m_tranXPButton.UpdateXPFillVFX(fill);
    }

    private void OnClickXP()
    {
        if (Local is not { } player || !CheckUse(m_xpButton, player)) return;
        if (Scene.IsGuideScene)
        {
            WebTools.sendPointer(XPTapped, 0, "");
            ClearMonsterAction();
        }
        StopFullVFX();
        PlayXPClickVFX(player);
        CSGuideManager.Instance.FinishShown();
        UseSkill(m_xpButton);
    }

    private void PlayXPClickVFX(LocalPlayer player)
    {
        StopVFX(ref m_clickVFX);
        m_clickVFX = PlaySetting(m_xpButton, $"SkillXPEffectXiaoshi{player.dataId}");
    }

    private VFXBase? PlaySetting(ButtonObject button, string name) => Setting(name) is { } effect ? PlayOn(button, Effects + effect) : null;

    private static void ClearMonsterAction()
    {
        foreach (var monster in Scene.monsters) monster.actionCmdController?.StopAction();
    }
}
