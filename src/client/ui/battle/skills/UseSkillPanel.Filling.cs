/*
 * Decides which skill each button gets and which set of buttons is visible. NomalSceneSkill,
 * TransformSkill and CarrierSkill are the three entries; each fills its own buttons and selects
 * its panel through ShowSet. The buttons of the normal and the car set are reused, while the
 * active buttons of a transformation are rebuilt, because their number depends on the shape. A
 * skill id of 0 means "none" throughout: Fill hides the button for it.
 */
using VeRazov;

namespace Mirad;

// Assigns the skills to the buttons: the player's own, those of a transformation, or those of a car.
public sealed partial class UseSkillPanel
{
    // The first button of the ring has the skill that the player has bound to this slot.
    private const int FirstBoundPlace = 2;
    /// <summary>
    /// Angles along the arc, except ArcMargin, which is taken off the panel's width.
    /// </summary>
    private const float ArcMiddle = 45, ArcStep = 45, NarrowArcStep = 43, GuideArcStep = 50, ArcMargin = 34;

    [Child(Buttons + "Transform/Panel")] private readonly RectTransform m_tranActivePanel = null!;

    private VFXBase? m_baseSkillVFX;

    /// <summary>Called when the player has mounted or dismounted.</summary>
    public void ChangeRollSprite(bool isMount)
    {
        // Whether the player is mounted is read again in InitRollSkill, not taken from isMount.
        if (Local is { skillComponent: { } skills } player) InitRollSkill(player, skills);
    }

    private void NomalSceneSkill(LocalPlayer player, SkillComponent skills)
    {
        for (var i = 0; i < m_activeSkillList.Count; i++) InitActiveSkill(i, player, skills);
        InitRollSkill(player, skills);
        InitNormalBaseSkill(skills);
        InitXPSkill(player, skills);
        InitHelpSkill(_help, skills);
        ShowSet(m_normalPanel);
    }

    private void InitNormalBaseSkill(SkillComponent skills) => _base.Fill(skills, skills.GetSkill(SkillShowType.BaseSkill, _base.m_bindIndex), "_q");

    private static void InitHelpSkill(ButtonObject button, SkillComponent skills) => button.Fill(skills, skills.ReinforceSkill);

    private void InitActiveSkill(int place, LocalPlayer player, SkillComponent skills)
    {
        // A place without an unlock level keeps its button unchanged.
        if (UnlockLevel(place) is not { } needed) return;
        var button = m_activeSkillList[place];
        // The order matters: the guide map ignores levels and bindings and takes the skills by
        // position. Elsewhere a slot is locked first, then filled with the bound skill, and shown
        // empty only if it is unlocked and nothing is bound.
        if (Scene.IsGuideScene) button.Fill(skills, skills.GetSkills(SkillShowType.ActiveSkill, SkillIndexType.Self).ElementAtOrDefault(place));
        else if (player.Level < needed) button.LockUntil(needed);
        else if (BoundSkill(skills, place) is not 0 and var skill) button.Fill(skills, skill);
        else button.ShowEmpty();
    }

    /// <summary>
    /// Place 0 reads slot 2, place 1 reads slot 3. An unbound slot gives 0.
    /// </summary>
    private static uint BoundSkill(SkillComponent skills, int place) =>
        skills.GetSkillBindIndex(place + FirstBoundPlace) is not SkillIndex.None and var bound ? skills.GetSkill(SkillShowType.ActiveSkill, bound)
        : 0;

    /// <summary>
    /// A mount comes first. Flying needs a wing and no transformation, otherwise the player rolls.
    /// </summary>
    private void InitRollSkill(LocalPlayer player, SkillComponent skills) => _roll.Fill(skills,
        player.IsTryOnMount() ? skills.MountForwardSkill
        : player.GetBaseProp<int>(CharacterBaseAttribute.WingId) < 1 || player.TransformID != 0 ? skills.ForwardRollSkill
        : skills.FlyForwardSkill);

    private void TransformSkill(LocalPlayer player, SkillComponent skills)
    {
        // Without data for this shape, the current set stays visible.
        if (TransformModelData.Get((int)player.TransformID) is not { } shape) return;
        ShowSet(shape.HasSkills == 1 ? m_transformPanel : null);
        if (shape.HasSkills != 1) return;
        InitTransformActiveSkill(shape, skills);
        InitTransformBaseSkill(player, skills);
        InitHelpSkill(_tranHelp, skills);
        InitTransformXPSkill(shape, skills);
    }

    private void InitTransformActiveSkill(TransformModelData shape, SkillComponent skills)
    {
        // Hidden buttons are destroyed too, because the guide finds buttons by name.
        foreach (var button in m_tranActiveSkillList) button.Destroy();
        m_tranActiveSkillList.Clear();
        var actives = skills.GetSkills(SkillShowType.ActiveSkill, SkillIndexType.Transform);
        if (Scene.IsGuideScene) CreateGuideSceneTranSkillButton(actives);
        else CreateTranSkillButton(shape, skills, actives);
    }

    /// <summary>Dragons have an additional slot for a common skill, which is visible even before it is unlocked.</summary>
    private void CreateTranSkillButton(TransformModelData shape, SkillComponent skills, List<uint> actives)
    {
        var isOpen = Scene.SpiritDragonOpen;
        // The additional slot is dropped only if the feature is open and its skill is available. A
        // dragon with 3 skills otherwise gets 4 buttons, which use the narrower step.
        var hasSpare = shape.IsXP == 1 && !(isOpen && skills.GetSkill(SkillShowType.ActiveSkill, SkillIndex.DragonPublic) != 0);
        var count = actives.Count + (hasSpare ? 1 : 0);
        AddArc(count, count == 4 ? NarrowArcStep : ArcStep);
        // Gives each button a defined state first, because Fill leaves it untouched for an unknown
        // skill and the spare slot gets no skill at all.
        foreach (var button in m_tranActiveSkillList) button.ShowEmpty();
        for (var i = 0; i < actives.Count; i++) m_tranActiveSkillList[i].Fill(skills, actives[i]);
        // The skills fill the list from the front, so the spare slot is the last button.
        if (hasSpare && !isOpen) m_tranActiveSkillList[^1].Lock(Text("Jineng_longshenjiesuo02"));
    }

    private void CreateGuideSceneTranSkillButton(List<uint> granted)
    {
        AddArc(2, GuideArcStep);
        // Uses the same way as skills granted later: each takes the first button without a skill.
        granted.ForEach(UpdateGuideSceneSkill);
    }

    private void AddArc(int count, float step)
    {
        var radius = (m_tranActivePanel.Rect.Width - ArcMargin) / 2;
        for (var i = 0; i < count; i++)
            AddActiveButton(m_tranActiveSkillList, m_tranActivePanel, SkillButtonType.TranActive, ArcMiddle + step * ((count - 1) / 2f - i), radius);
    }

    private void InitTransformBaseSkill(LocalPlayer player, SkillComponent skills)
    {
        var skill = skills.GetSkill(SkillShowType.BaseSkill, _tranBase.m_bindIndex);
        _tranBase.Fill(skills, skill);
        // The old glow must end even if the new shape has no base skill.
        StopVFX(ref m_baseSkillVFX);
        if (skill != 0) m_baseSkillVFX = PlaySetting(_tranBase, $"SkillXPEffectPugong{player.dataId}");
    }

    private void CarrierSkill(LocalPlayer player)
    {
        InitCarrierSkill(player);
        ShowSet(m_convoyPanel);
    }

    private void InitCarrierSkill(LocalPlayer player)
    {
        // The skills belong to the car, not to the player. Until the car has them, the buttons
        // stay as they are.
        if (player.LocalConvoyCar?.skillComponent is not { } skills) return;
        var actives = skills.GetSkills(SkillShowType.ActiveSkill, SkillIndexType.Self);
        // A place beyond the car's skills gives 0, which hides its button.
        for (var i = 0; i < m_convoySkillList.Count; i++)
            m_convoySkillList[i].Fill(skills, actives.ElementAtOrDefault(i));
    }

    private static string? Setting(string name) => globalSetupTextData.Get(name)?.Param;
}
