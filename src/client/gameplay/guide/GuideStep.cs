namespace Mirad;

/// <summary>Finds the widget of one step, highlights it, and detects when the player presses it.</summary>
public sealed class GuideStep(GuideItem m_data, GuideData m_cfgData, MagicImage m_Mi)
{
    private const string Joystick = "DirectionBackground";

    // Not reported to the scripts, which learn of these steps from the features concerned.
    private static readonly int[] s_unreported = [1853, 1863, 1900, 1913];

    private Button? btn;
    private CanvasEventListener? listener;
    private Action? _pressed;

    public GuideData Row => m_cfgData;
    public string Panel => m_data.ui;
    public G_FinishType FinishType => (G_FinishType)m_cfgData.finish_type;

    /// <summary>The widget; null until it is found.</summary>
    public GameObject? LockOjbect { get; private set; }

    /// <summary>The widget where a drag ends.</summary>
    public GameObject? ToObj { get; private set; }

    public RectTransform? ShowRect => RectOf(LockOjbect);

    /// <summary>Nobody can press or drag the widget any more: it has gone, or its panel is hidden.</summary>
    public bool HasLostTarget => FinishType switch
    {
        G_FinishType.ClickUI => !IsSeen(LockOjbect),
        G_FinishType.Drag => !IsSeen(LockOjbect) || !IsSeen(ToObj),
        _ => false,
    };

    /// <summary>The player has pressed the widget.</summary>
    public bool Finish { get; private set; }

    /// <summary>Searches the widget; true once the step can be shown.</summary>
    public bool CheckGuide()
    {
        m_Mi.GameObject.SetActive(FinishType != G_FinishType.ClickSc);
        if (FinishType != G_FinishType.ClickSc && !FindTarget()) return false;
        m_Mi.SetLockObjct(FinishType, (G_GuideCaseType)m_cfgData.guideCaseType, ShowRect, RectOf(ToObj));
        return true;
    }

    private bool FindTarget()
    {
        if (FinishType == G_FinishType.Four)
        {
            LockOjbect = OnInputPad(Joystick);
            return true;
        }
        if (m_data.ui.Length == 0) return false;
        if (m_data.chine == GuideItem.OnInputPad && (LockOjbect = OnInputPad(m_data.com)) != null) return true;
        if (UIManager.Instance.FindUISceneByName(m_data.ui) is not { } panel) return false;
        LockOjbect = Widget(panel, m_data.com);
        return FinishType switch
        {
            G_FinishType.ClickUI => IsSeen(LockOjbect) && ShowRect.OrNull() is { } target && HasOpened(panel) && PinSize(target),
            G_FinishType.Drag => IsSeen(ToObj = Widget(panel, m_data.comEnd)) && IsSeen(LockOjbect),
            _ => false,
        };
    }

    // Panels over the world are hidden by their layer, and stay active.
    private static bool IsSeen(GameObject? widget) => widget.OrNull() is { ActiveInHierarchy: true } seen && seen.Layer != LayerUtils.Hide;

    private static bool HasOpened(UIScene panel) => panel.Transform.LocalScale.x == 1 && panel.rectTransform.OrNull()?.AnchoredPosition.x == 0;

    // The frame uses SizeDelta, which is zero for a stretched widget.
    private static bool PinSize(RectTransform target)
    {
        if (target.SizeDelta != Vector2.Zero) return true;
        var size = target.Rect.Size;
        if (size.x <= 0) return false;
        var place = target.LocalPosition;
        target.AnchorMin = target.AnchorMax = new Vector2(0.5f, 0.5f);
        target.SizeDelta = size;
        target.LocalPosition = place;
        return true;
    }

    /// <summary>Listens to the widget, which still does whatever it normally does. Called again in each frame, because a script that binds its
    /// function to a button removes all others.</summary>
    public void EnterStep()
    {
        if (FinishType != G_FinishType.ClickUI || LockOjbect == null || listener != null) return;
        if (btn == null) btn = LockOjbect.Get<Button>();
        if (btn == null) (listener = CanvasEventListener.Get(LockOjbect)).onUp += DoEnter;
        else if (!btn.Clicked.Has(_pressed ??= DoEnter)) btn.Clicked.Add(_pressed);
    }

    public void ExitStep()
    {
        if (btn != null && _pressed != null) btn.Clicked.Remove(_pressed);
        if (listener != null) listener.onUp -= DoEnter;
    }

    public GuideItem? NextStep() => m_data.next < 1 || GuideData.Get(m_data.next) == null ? null : GuideGroups.Instance.Get(m_data.next);

    private void DoEnter(GameObject obj) => DoEnter();

    private void DoEnter()
    {
        Finish = true;
        if (m_cfgData.ID >= m_cfgData.last_ID && !s_unreported.Contains(m_cfgData.ID))
            CSGuideManager.Instance.CheckFinishTask(m_cfgData.ID);
    }

    /// <summary>Null while the widget doesn't exist, which isn't an error: it may still appear.</summary>
    internal static GameObject? Widget(UIScene? panel, string path) => panel.OrNull()?.Transform.Find(path).OrNull()?.GameObject;

    private static GameObject? OnInputPad(string path) => Widget(SinglePanelManger.Instance.inputControlPanel, path);

    private static RectTransform? RectOf(GameObject? widget) => widget.OrNull()?.Transform as RectTransform;
}
