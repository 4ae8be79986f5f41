using VeRazov;

namespace Mirad;

/// <summary>
/// The player's skills: the base attack in the corner, and the others around it on a wheel that can be rotated.
/// There are other buttons for transformations and cars.
/// </summary>
public sealed partial class UseSkillPanel : BattleUIScene
{
    private const string Buttons = "Panel/Panel/", SlideIn = "MainMenuUseSkill_2";
    private const string SkillIcons = "Textures/png/skill/", Effects = "Prefabs/VFX/UI/";
    private const int EffectOrder = 99, BeginsSlidOut = 2;
    private const float ImmediateSpeed = 999;

    private static readonly Vector2 s_slidOut = new(377, 180);

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel")] private readonly RectTransform m_uiPanel = null!;
    [Child(Buttons + "Normal")] private readonly GameObject m_normalPanel = null!;
    [Child(Buttons + "Transform")] private readonly GameObject m_transformPanel = null!;
    [Child(Buttons + "Convoy")] private readonly GameObject m_convoyPanel = null!;
    [Child(Buttons + "ActiveSkillButton")] private readonly GameObject m_activeItem = null!;

    private readonly List<ButtonObject> m_normalSkillList = [], m_transformSkillList = [], m_convoySkillList = [];
    private readonly List<ActiveSkillButton> m_activeSkillList = [], m_tranActiveSkillList = [];
    private ButtonObject _roll = null!, _base = null!, _help = null!, _tranBase = null!, _tranHelp = null!;
    private XPSkillButton m_xpButton = null!, m_tranXPButton = null!;
    private bool m_curIsShow, _awaitsShape;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static LocalPlayer? Local => Scene.localPlayer;
    private static bool MapShowsButtons => Scene.mapAISetData is not { AreaShow2: BeginsSlidOut };

    protected override void InitBattleUI()
    {
        m_uiPanel.AnchoredPosition = s_slidOut;
        m_activeItem.SetActive(false);
        _roll = Fixed(m_normalSkillList, "Normal/Button_SkillRoll", SkillButtonType.Roll, SkillIndex.Roll);
        _base = Fixed(m_normalSkillList, "Normal/Button_SkillBase", SkillButtonType.Base, SkillIndex.Base);
        _help = Fixed(m_normalSkillList, "Normal/Button_Help", SkillButtonType.Help, SkillIndex.PetHelp);
        _tranBase = Fixed(m_transformSkillList, "Transform/Button_SkillBase", SkillButtonType.Base, SkillIndex.DragonBase);
        _tranHelp = Fixed(m_transformSkillList, "Transform/Button_Help", SkillButtonType.Help, SkillIndex.PetHelp);
        Fixed(m_convoySkillList, "Convoy/Button_Skill1", SkillButtonType.NormalActive, SkillIndex.Base);
        Fixed(m_convoySkillList, "Convoy/Button_Skill2", SkillButtonType.NormalActive, SkillIndex.Base);
        m_xpButton = new(this, GetChild(Buttons + "Normal/Button_SkillXP")!);
        m_tranXPButton = new(this, GetChild(Buttons + "Transform/Button_SkillXP")!);
        InitButtonListener();
        ShowSet(null);
        InitAutoAttack();
        SetSwitchShow(MapShowsButtons, false);
        CreateActiveSkillButton();
    }

    // A disabled panel has released its icons, so they are loaded again.
    public override void OnSceneChangedRefresh() => InitSkill();

    public override void SetActive(bool active)
    {
        base.SetActive(active);
        if (active && Scene.IsGuideScene) PlayAnimation(m_animation, SlideIn, !MapShowsButtons);
    }

    public override void DestroyUI()
    {
        ButtonObject[] all = [.. m_normalSkillList, .. m_activeSkillList, .. m_transformSkillList, .. m_tranActiveSkillList, .. m_convoySkillList];
        foreach (var button in all) button.BindSkillID(0);
        m_xpButton.BindSkillID(0);
        m_tranXPButton.BindSkillID(0);
        if (m_xpGetVFX != null) EndXPArrival();
    }

    /// <summary>Called when the player's skills or transformation have changed.</summary>
    public void InitSkill()
    {
        FillButtons();
        RotateWithoutAnimation(false);
    }

    /// <summary>Called at a new level. The wheel stays where it is, since the player may be fighting.</summary>
    public void FillButtons()
    {
        if (Local is not { skillComponent: { } skills } player) return;
        if (!Scene.IsGuideScene && player.IsOnConvoyCar()) CarrierSkill(player);
        else if (player.TransformID != 0) TransformSkill(player, skills);
        else NomalSceneSkill(player, skills);
        LimitWheel(player);
    }

    /// <summary>Called when the player starts a transformation. The buttons are shown again with the new shape, or if the cast fails.</summary>
    public void UseXPSkill()
    {
        m_normalPanel.SetActive(false);
        _awaitsShape = true;
    }

    private void EndXPSkill(Player player)
    {
        if (!_awaitsShape || player.CurrentSkill is { SkillDef.m_showType: SkillShowType.XPSkill }) return;
        _awaitsShape = false;
        if (player.TransformID == 0) InitSkill();
    }

    /// <summary>Slides the buttons in or out.</summary>
    /// <param name="isForce">If true, moves them immediately, whatever the stored state.</param>
    public void SetSwitchShow(bool isShow, bool isForce)
    {
        if (isShow == m_curIsShow && !isForce) return;
        m_curIsShow = isShow;
        // Forced, to interrupt a slide that is still running. Otherwise the buttons would end in the wrong place.
        PlayAnimation(m_animation, SlideIn, !isShow, speed: isForce ? ImmediateSpeed : 1, force: true);
    }

    public override void UpdateUI(float dt)
    {
        if (Local is not { skillComponent: { } skills } player) return;
        EndXPSkill(player);
        // A stun, or an answer of the server that comes late, breaks the chain of blows.
        if (!player.IsUseSkilling()) PressBase();
        UpdateSkillCD(player, skills, dt);
        UpdateCurve(dt);
        UpdateTransformTime(player);
    }

    private void UpdateSkillCD(LocalPlayer player, SkillComponent skills, float dt)
    {
        if (m_normalPanel.ActiveSelf)
        {
            Update(m_normalSkillList, skills);
            Update(m_activeSkillList, skills);
            foreach (var button in m_activeSkillList) button.UpdateButtonRound(dt);
        }
        if (m_transformPanel.ActiveSelf)
        {
            Update(m_transformSkillList, skills);
            Update(m_tranActiveSkillList, skills);
        }
        if (m_convoyPanel.ActiveSelf && player.LocalConvoyCar?.skillComponent is { } car)
            Update(m_convoySkillList, car);
        UpdateXPSilence(skills);
    }

    private static void Update<T>(List<T> buttons, SkillComponent skills) where T : ButtonObject
    {
        foreach (var button in buttons)
        {
            if (button.m_id != 0 && skills.FindSkillProto(button.m_id) is { } proto) button.UpdateCD(skills, proto);
        }
    }

    private ButtonObject Fixed(List<ButtonObject> set, string path, SkillButtonType type, SkillIndex bindIndex)
    {
        set.Add(new ButtonObject(this, GetChild(Buttons + path)!, type, bindIndex));
        return set[^1];
    }

    /// <summary>Adds a button on an arc.</summary>
    private ActiveSkillButton AddActiveButton(List<ActiveSkillButton> set, Transform parent, SkillButtonType type, float degrees, float radius)
    {
        var item = AddCopy(m_activeItem, parent);
        item.Name = $"Button_Skill{set.Count + 1}";
        ((RectTransform)item.Transform).AnchoredPosition = OnCircle(degrees, radius);
        var button = new ActiveSkillButton(this, item, type);
        button.m_button.Clicked.Add(() => OnClick(button));
        set.Add(button);
        return button;
    }

    private void ShowSet(GameObject? set)
    {
        foreach (var panel in (ReadOnlySpan<GameObject>)[m_normalPanel, m_transformPanel, m_convoyPanel])
            panel.SetActive(panel == set);
    }

    private VFXBase? PlayOn(ButtonObject button, string path) => PlayVFX(path, button.m_object.Transform, order: EffectOrder);

    /// <param name="degrees">0 is up; positive values rotate to the left.</param>
    private static Vector2 OnCircle(float degrees, float radius)
    {
        var angle = degrees * Numbers.DegreesToRadians;
        return new Vector2(-MathF.Sin(angle), MathF.Cos(angle)) * radius;
    }
}
