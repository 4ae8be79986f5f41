using Common;
using VeRazov;

namespace Mirad;

/// <summary>
/// The player's skills: the base attack in the corner with the others around it on a wheel, whose other half comes with a turn.
/// Transformed or on a car, the player has other buttons.
/// </summary>
public sealed partial class UseSkillPanel : BattleUIScene
{
    private const string Root = "Panel/Panel/";
    private const string SkillIcons = "Textures/png/skill/", XPIcon = "31097", SlideIn = "MainMenuUseSkill_2";
    private const int RingButtons = 8, SeenAtOnce = 4;
    private const float RingStep = 36, RingBegin = 99;

    // The first button of the ring takes what the player has bound to this place.
    private const int FirstBoundPlace = 2;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child(Root + "Normal")] private readonly GameObject m_normalPanel = null!;
    [Child(Root + "Normal/Button_SkillRoll")] private readonly GameObject _roll = null!;
    [Child(Root + "Normal/Button_SkillBase")] private readonly GameObject _base = null!;
    [Child(Root + "Normal/Button_Help")] private readonly GameObject _help = null!;
    [Child(Root + "Normal/Button_SkillXP")] private readonly GameObject _xp = null!;
    [Child(Root + "Normal/Panel")] private readonly RotateImage m_dragPanel = null!;
    [Child(Root + "Normal/Panel/ButtonGroup")] private readonly RectTransform m_activePanel = null!;
    [Child(Root + "Transform")] private readonly GameObject m_transformPanel = null!;
    [Child(Root + "Transform/Button_SkillBase")] private readonly GameObject _tranBase = null!;
    [Child(Root + "Transform/Button_Help")] private readonly GameObject _tranHelp = null!;
    [Child(Root + "Transform/Button_SkillXP")] private readonly GameObject _tranXP = null!;
    [Child(Root + "Transform/Panel")] private readonly RectTransform m_tranActivePanel = null!;
    [Child(Root + "Convoy")] private readonly GameObject m_convoyPanel = null!;
    [Child(Root + "Convoy/Button_Skill1")] private readonly GameObject _convoy1 = null!;
    [Child(Root + "Convoy/Button_Skill2")] private readonly GameObject _convoy2 = null!;
    [Child(Root + "ActiveSkillButton")] private readonly GameObject m_activeItem = null!;

    private readonly List<ButtonObject> m_activeSkillList = [], m_tranActiveSkillList = [], m_convoySkillList = [];
    private ButtonObject m_rollButton = null!, m_baseButton = null!, m_helpButton = null!, m_xpButton = null!;
    private ButtonObject m_tranBaseButton = null!, m_tranHelpButton = null!, m_tranXPButton = null!;
    private bool m_curIsShow = true;
    private bool m_isPressBase;
    private float m_lastErrorTime;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static LocalPlayer? Local => Scene.localPlayer;

    protected override void InitBattleUI()
    {
        m_activeItem.SetActive(false);
        m_rollButton = Make(_roll, SkillButtonType.Roll);
        m_baseButton = Make(_base, SkillButtonType.Base);
        m_helpButton = Make(_help, SkillButtonType.Help);
        m_xpButton = Make(_xp, SkillButtonType.XP);
        m_tranBaseButton = Make(_tranBase, SkillButtonType.Base);
        m_tranHelpButton = Make(_tranHelp, SkillButtonType.Help);
        m_tranXPButton = Make(_tranXP, SkillButtonType.XP);
        foreach (var place in new[] { _convoy1, _convoy2 })
        {
            var button = new ButtonObject(place, SkillButtonType.NormalActive);
            button.m_button.Clicked.Add(() => UseOn(Local?.LocalConvoyCar, button));
            m_convoySkillList.Add(button);
        }
        CreateActiveSkillButton();
        m_dragPanel.StartDrag = SkillButtonShow;
        m_dragPanel.EndDrag = angle => ShowHalf(angle % 360 != 0);
        ShowSet(null);
        InitAutoAttack();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        SetSwitchShow(Scene.mapAISetData is not { AreaShow2: 2 }, false);
        InitSkill();
        InitAiState();
    }

    public override void DestroyUI()
    {
        foreach (var button in AllButtons) button.Bind(0);
    }

    /// <summary>The player's skills, its level or its shape have changed.</summary>
    public void InitSkill()
    {
        if (Local is not { skillComponent: { } skills } player) return;
        if (!Scene.IsGuideScene && player.IsOnConvoyCar()) ShowSet(InitCarrierSkill(player));
        else if (player.TransformID != 0) ShowSet(TransformSkill(player, skills));
        else
        {
            NomalSceneSkill(player, skills);
            ShowSet(m_normalPanel);
        }
        m_dragPanel.Enabled = player.Level >= UnlockLevel(SeenAtOnce);
        m_dragPanel.SetAngle(0);
        ShowHalfAtOnce(false);
    }

    public void ChangeRollSprite(bool mounted)
    {
        if (Local is { skillComponent: { } skills } player) InitRollSkill(player, skills);
    }

    /// <summary>The player begins to transform.</summary>
    public void UseXPSkill() => m_normalPanel.SetActive(false);

    /// <summary>Slides the buttons in or out.</summary>
    public void SetSwitchShow(bool show, bool atOnce)
    {
        if (show == m_curIsShow && !atOnce) return;
        m_curIsShow = show;
        PlayAnimation(m_animation, SlideIn, !show, force: true);
        if (!atOnce || m_animation[SlideIn] is not { } state) return;
        state.Time = show ? state.Length : 0;
        m_animation.Sample();
    }

    public void ShowGuideAnim() => m_dragPanel.PlayGuideAnim();

    /// <summary>Where a button of the ring stands in the world, after turning it to the front.</summary>
    /// <param name="index">From 1.</param>
    public Vector3 GetNormalSkillPos(int index)
    {
        if (index < 1 || index > m_activeSkillList.Count) return Vector3.Zero;
        var back = index > SeenAtOnce;
        m_dragPanel.SetAngle(back ? 180 : 0);
        ShowHalfAtOnce(back);
        return m_activeSkillList[index - 1].m_object.Transform.Position;
    }

    public override void UpdateUI(float dt)
    {
        if (Local is not { skillComponent: { } skills } player) return;
        if (m_normalPanel.ActiveSelf)
        {
            foreach (var button in m_activeSkillList)
            {
                Update(button, skills);
                button.UpdateButtonRound(dt);
            }
            Update(m_baseButton, skills);
            Update(m_rollButton, skills);
            Update(m_helpButton, skills);
            Update(m_xpButton, skills);
        }
        else if (m_transformPanel.ActiveSelf)
        {
            foreach (var button in m_tranActiveSkillList) Update(button, skills);
            Update(m_tranBaseButton, skills);
            Update(m_tranHelpButton, skills);
            UpdateTransformTime(player);
        }
        else if (m_convoyPanel.ActiveSelf && player.LocalConvoyCar?.skillComponent is { } car)
        {
            foreach (var button in m_convoySkillList) Update(button, car);
        }
    }

    private IEnumerable<ButtonObject> AllButtons =>
    [
        .. m_activeSkillList, .. m_tranActiveSkillList, .. m_convoySkillList, m_rollButton, m_baseButton, m_helpButton, m_xpButton,
        m_tranBaseButton, m_tranHelpButton, m_tranXPButton,
    ];

    private void Update(ButtonObject button, SkillComponent skills)
    {
        if (button.UpdateCD(skills) && button.m_type is SkillButtonType.NormalActive or SkillButtonType.TranActive)
            PlayVFX("Prefabs/VFX/UI/Fx_UI_SkillReady", button.m_object.Transform);
    }

    private ButtonObject Make(GameObject place, SkillButtonType type)
    {
        var button = new ButtonObject(place, type);
        if (type != SkillButtonType.Base)
        {
            button.m_button.Clicked.Add(() => OnClick(button));
            return button;
        }
        // The base attack goes on for as long as the finger stays.
        var finger = CanvasEventListener.Get(place);
        finger.onDown += _ =>
        {
            OnClick(button);
            m_isPressBase = true;
        };
        finger.onUp += _ => m_isPressBase = false;
        finger.onExit += _ => m_isPressBase = false;
        return button;
    }

    /// <summary>Half of the ring stands upside down behind the edge of the screen, and comes upright with a half turn.</summary>
    private void CreateActiveSkillButton()
    {
        var radius = (m_activePanel.Rect.Width - 45) / 2;
        for (var i = 0; i < RingButtons; i++)
        {
            var item = EngineObject.Clone(m_activeItem, m_activePanel);
            item.Name = $"Button_Skill{i + 1}";
            var back = i >= SeenAtOnce;
            var place = (RectTransform)item.Transform;
            place.AnchoredPosition = OnCircle(RingBegin - RingStep * (i % SeenAtOnce) + (back ? 180 : 0), radius);
            if (back) place.LocalRotation = Quaternion.Euler(0, 0, 180);
            m_activeSkillList.Add(Make(item, SkillButtonType.NormalActive));
        }
    }

    private void ShowSet(GameObject? set)
    {
        foreach (var panel in new[] { m_normalPanel, m_transformPanel, m_convoyPanel }) panel.SetActive(panel == set);
    }

    private void SkillButtonShow()
    {
        foreach (var button in m_activeSkillList) button.m_show = !button.m_show;
    }

    private void ShowHalf(bool back)
    {
        for (var i = 0; i < m_activeSkillList.Count; i++) m_activeSkillList[i].m_show = i >= SeenAtOnce == back;
    }

    private void ShowHalfAtOnce(bool back)
    {
        for (var i = 0; i < m_activeSkillList.Count; i++) m_activeSkillList[i].ShowAtOnce(i >= SeenAtOnce == back);
    }

    /// <param name="degrees">0 is up, more turns to the left.</param>
    private static Vector2 OnCircle(float degrees, float radius)
    {
        var angle = degrees * Numbers.DegreesToRadians;
        return new Vector2(-MathF.Sin(angle), MathF.Cos(angle)) * radius;
    }
}
