using VeRazov;

namespace Mirad;

// Which skills are on the buttons.
public sealed partial class UseSkillPanel
{
    private void NomalSceneSkill(LocalPlayer player, SkillComponent skills)
    {
        for (var i = 0; i < m_activeSkillList.Count; i++) InitActiveSkill(i, player, skills);
        InitRollSkill(player, skills);
        Fill(m_baseButton, skills, skills.GetSkill(SkillShowType.BaseSkill, SkillIndex.Base), "_q");
        Fill(m_helpButton, skills, skills.ReinforceSkill);
        InitXPSkill(player, skills);
    }

    private void InitActiveSkill(int place, LocalPlayer player, SkillComponent skills)
    {
        var button = m_activeSkillList[place];
        var needed = UnlockLevel(place);
        if (player.Level < needed && !Scene.IsGuideScene)
        {
            button.ShowEmpty();
            button.Lock(LuaCallCS.String1("skillUnLock", needed));
            return;
        }
        var skill = Scene.IsGuideScene
            ? skills.GetSkills(SkillShowType.ActiveSkill, SkillIndexType.Self).ElementAtOrDefault(place)
            : skills.GetSkillBindIndex(place + FirstBoundPlace) is not SkillIndex.None and var bound ? skills.GetSkill(SkillShowType.ActiveSkill, bound) : 0;
        if (skill != 0 && skills.FindSkillProto(skill) is { } proto) button.ShowSkill(this, proto);
        else if (Scene.IsGuideScene) button.Show(false);
        else button.ShowEmpty();
    }

    private void InitRollSkill(LocalPlayer player, SkillComponent skills) => Fill(m_rollButton, skills,
        player.IsTryOnMount() ? skills.MountForwardSkill
        : player.GetBaseProp<int>(CharacterBaseAttribute.WingId) < 1 || player.TransformID != 0 ? skills.ForwardRollSkill
        : skills.FlyForwardSkill);

    private void Fill(ButtonObject button, SkillComponent skills, uint skill, string look = "")
    {
        if (skill == 0) button.Show(false);
        else if (skills.FindSkillProto(skill) is { } proto) button.ShowSkill(this, proto, look);
    }

    /// <summary>Null when the shape has no skills.</summary>
    private GameObject? TransformSkill(LocalPlayer player, SkillComponent skills)
    {
        if (TransformModelData.Get((int)player.TransformID) is not { HasSkills: 1 } shape) return null;
        ClearGroup(m_tranActivePanel);
        m_tranActiveSkillList.Clear();
        var actives = skills.GetSkills(SkillShowType.ActiveSkill, SkillIndexType.Transform);
        var step = actives.Count == 4 ? 43 : 45;
        for (var i = 0; i < actives.Count; i++)
        {
            var item = EngineObject.Clone(m_activeItem, m_tranActivePanel);
            ((RectTransform)item.Transform).AnchoredPosition = OnCircle(45 + step * ((actives.Count - 1) / 2f - i), (m_tranActivePanel.Rect.Width - 34) / 2);
            var button = Make(item, SkillButtonType.TranActive);
            m_tranActiveSkillList.Add(button);
            Fill(button, skills, actives[i]);
        }
        Fill(m_tranBaseButton, skills, skills.GetSkill(SkillShowType.BaseSkill, SkillIndex.DragonBase));
        Fill(m_tranHelpButton, skills, skills.ReinforceSkill);
        Fill(m_tranXPButton, skills, shape.IsXP == 1 ? skills.XPSkill : 0);
        return m_transformPanel;
    }

    private GameObject? InitCarrierSkill(LocalPlayer player)
    {
        if (player.LocalConvoyCar?.skillComponent is not { } skills) return null;
        var actives = skills.GetSkills(SkillShowType.ActiveSkill, SkillIndexType.Self);
        for (var i = 0; i < m_convoySkillList.Count; i++) Fill(m_convoySkillList[i], skills, actives.ElementAtOrDefault(i));
        return m_convoyPanel;
    }

    /// <summary>The skill that the player's rage is for.</summary>
    private void InitXPSkill(LocalPlayer player, SkillComponent skills)
    {
        if (globalSetupData.Get("SkillXPMinLv") is not { } needed) return;
        if (skills.XPSkill != 0 && skills.FindSkillProto(skills.XPSkill) is { } proto) m_xpButton.ShowSkill(this, proto);
        else if (!Scene.IsGuideScene) m_xpButton.ShowEmpty(this, XPIcon);
        if (player.Level < needed.Param && !Scene.IsGuideScene) m_xpButton.Lock(LuaCallCS.String1("skillUnLock", needed.Param));
        UpdateRage(player.CurrentRage);
    }

    public void UpdateRage(ulong value)
    {
        if (Local is not { skillComponent: { } skills } player || !Scene.IsGuideScene && Scene.BattleDragonId < 1) return;
        var full = skills.FindSkillProto(skills.XPSkill)?.m_cost is [var cost, ..] ? (float)cost.value : player.MaxRage;
        m_xpButton.SetCircle(full > 0 ? MathF.Min(value / full, 1) : 0);
    }

    /// <summary>How long the player keeps its shape.</summary>
    private void UpdateTransformTime(LocalPlayer player)
    {
        if (player.GetBuff(EBuffEffectType.ChangeShape) is { m_configTime: > 0 } shape) m_tranXPButton.SetCircle(shape.m_lifeTime * 1000 / shape.m_configTime);
    }

    private static int UnlockLevel(int place) => globalSetupData.Get($"Skillposition{place + 1}")?.Param ?? 1;
}
