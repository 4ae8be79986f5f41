using Common;

namespace Mirad;

/// <summary>
/// The pad with which the player walks, and the buttons beside it. Positions are UI units from the lower left; angles are whole
/// degrees from the right, counter-clockwise.
/// </summary>
public sealed partial class ControlPadInput : UIScene
{
    private const int Nobody = -1;

    /// <summary>Distances of the knob: below the first one no angle is reported, and beyond the second one it stays on the circle.</summary>
    public float m_deadDistance = 0.05f, m_maxDistance = 0.2f;
    /// <summary>If a finger touches further from the centre than this (squared), the whole pad moves there.</summary>
    public float m_maxTouchOffset = 0.01f;
    /// <summary>The parent for a parade's effect; only set by the template.</summary>
    public RectTransform? m_curiseVfxRoot;

    [Child("DirectionBackground")] private RectTransform m_directionBG = null!;
    [Child("DirectionPoint")] private RectTransform m_directionPoint = null!;
    [Child("RectTransform_TouchArea")] private RectTransform m_TouchArea = null!;
    [Child("Button_Mount")] private Button m_mountButton = null!;
    [Child("GameInfo")] private Text m_gameInfo = null!;

    private Vector2 m_bgCenter, m_thumbCenter, m_curThumbCenter;
    private int m_degree = Nobody;
    private int m_touchFingerId = Nobody;
    /// <summary>Steers once the pad takes touches again, if it is still the same that came down there.</summary>
    private (int Finger, Vector2 Press)? _waiting;
    private bool _steersOn;
    private bool m_dragEnabled, m_lastHitScreen, m_isHitScreen;
    private int m_controlIdleCount = -1;

    [NotData] public Action<int>? onJoystickDragBegin { get; set; }
    [NotData] public Action<int>? onJoystickDrag { get; set; }
    [NotData] public Action<int>? onJoystickDragEnd { get; set; }

    public bool isJoystickDragging => m_lastHitScreen;

    /// <summary>The finger on the control pad is down in this frame.</summary>
    public bool isHitScreen => m_isHitScreen;

    /// <summary>The finger that came down last hit the interface, and this widget; until a finger is lifted.</summary>
    [NotData] public bool isHitUI { get; set; }
    [NotData] public GameObject? hitUIObject { get; set; }

    public int touchFingerId => m_touchFingerId;
    /// <summary>Frames since the control pad was last touched.</summary>
    [NotData] public int ControlIdleCount { get => m_controlIdleCount; set => m_controlIdleCount = value; }
    public RectTransform? curiseVfxRoot => m_curiseVfxRoot;
    public Text gameInfo => m_gameInfo;
    public Vector3 JoystickPosition() => m_directionPoint.Position;

    protected override void OnCreated()
    {
        base.OnCreated();
        CreateButtonInstance(m_mountButton, ESlotType.Mount);
        InitBaseInfo();
    }

    private void InitBaseInfo()
    {
        m_bgCenter = m_directionBG.AnchoredPosition;
        m_thumbCenter = m_curThumbCenter = m_directionPoint.AnchoredPosition;
        m_maxDistance = m_TouchArea.SizeDelta.x / 2;
    }

    /// <summary>Reads the touches last, so that the next frame's input uses them.</summary>
    protected override void OnLateFrame()
    {
        if (onJoystickDragBegin == null || onJoystickDrag == null || onJoystickDragEnd == null || CameraManager.Instance.mainCamera == null)
            return;
        var wasDragging = isJoystickDragging;
        var finger = wasDragging ? FindFinger() : FindNewFinger();
        _steersOn &= finger != null;
        var ignoresTouches = !UIManager.Instance.processEvents;
        _waiting = ignoresTouches && !wasDragging && finger is { } early ? (early.FingerId, early.Position) : null;
        if (ignoresTouches) return;
        m_isHitScreen = m_lastHitScreen = finger != null;
        m_controlIdleCount = finger == null ? m_controlIdleCount + 1 : 1;
        GameSceneManager.Instance.ImplementAppBrightness(m_controlIdleCount);

        var at = finger is { } touch ? KivoUtils.UIFixedPostion2D(touch.Position) * UIManager.Instance.WideScreenFactor : default;
        if (!wasDragging && finger is { } first)
        {
            m_touchFingerId = first.FingerId;
            m_dragEnabled = true;
            SetControlPadShow(true);
        }
        if (!m_dragEnabled) return;
        if (isHitScreen != wasDragging)
        {
            if (isHitScreen) OnFirstDrag(at, (at - m_curThumbCenter).LengthSquared > m_maxTouchOffset);
            else
            {
                OnFirstDrop();
                if (GameSceneManager.Instance.mapAISetData is { ControlPadShow: 0 }) SetControlPadShow(false);
                return;
            }
        }
        if (isHitScreen) OnDragging(at);
    }

    private Touch? FindFinger()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.FingerId == m_touchFingerId && touch.Phase is not (TouchPhase.Ended or TouchPhase.Canceled))
                return touch;
        }
        return null;
    }

    /// <summary>A finger that has come down on the pad, at the place where it did.</summary>
    private Touch? FindNewFinger()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled || EventSystem.Current?.PointerOf(touch.FingerId) is not { } pointer)
                continue;
            if (_waiting == (touch.FingerId, pointer.PressPosition)
                || touch.Phase == TouchPhase.Began && IsInTouchArea(touch.Position) && !IsOnOtherWidget(pointer))
                return touch with { Position = pointer.PressPosition };
        }
        return null;
    }

    private bool IsOnOtherWidget(PointerEvent pointer) =>
        pointer.Current != null && EventSystem.HandlerOf<ISelect>(pointer.Current) != m_TouchArea.GameObject;

    private bool IsInTouchArea(Vector2 screen)
    {
        var camera = UIManager.Instance.GetCameraUI(0);
        if (camera == null) return false;
        var inside = m_TouchArea.InverseTransformPoint(camera.ScreenToWorld(new(screen.x, screen.y, 0)));
        return m_TouchArea.Rect.Contains(new Vector2(inside.x, inside.y));
    }

    private void OnFirstDrag(Vector2 at, bool movePad)
    {
        GuildCampAiManager.Instance.CancelBBQ();
        if (!movePad) return;
        m_directionBG.AnchoredPosition = m_directionPoint.AnchoredPosition = m_curThumbCenter = at;
        // A finger that was there before the step has not answered it.
        if (GameSceneManager.Instance.IsGuideScene && !_steersOn) CSGuideManager.Instance.FinishShown();
    }

    private void OnDragging(Vector2 at)
    {
        var offset = at - m_curThumbCenter;
        var distance = offset.Length;
        m_directionPoint.AnchoredPosition = distance <= m_maxDistance ? at : m_curThumbCenter + offset / distance * m_maxDistance;
        if (distance <= m_deadDistance) return;
        var degree = DegreeOf(offset);
        if (degree == m_degree) return;
        if (m_degree == Nobody) onJoystickDragBegin?.Invoke(degree);
        m_degree = degree;
        onJoystickDrag?.Invoke(degree);
    }

    /// <summary>0 to 359; halves are rounded to the even number.</summary>
    public static int DegreeOf(Vector2 offset) => ((int)MathF.Round(MathF.Atan2(offset.y, offset.x) * 57.29578f) + 360) % 360;

    private void OnFirstDrop()
    {
        if (m_degree != Nobody) onJoystickDragEnd?.Invoke(m_degree);
        OnReset();
    }

    private void OnReset()
    {
        m_degree = m_touchFingerId = Nobody;
        m_dragEnabled = false;
        m_directionBG.AnchoredPosition = m_bgCenter;
        m_directionPoint.AnchoredPosition = m_curThumbCenter = m_thumbCenter;
    }

    public void SetControlPadShow(bool show)
    {
        m_directionBG.GameObject.SetActive(show);
        m_directionPoint.GameObject.SetActive(show);
    }

    public void ForceHideControlPad()
    {
        ReleaseFinger();
        SetControlPadShow(false);
    }

    // A hidden pad doesn't notice when the finger is lifted.
    protected override void OnDisabled()
    {
        if (isJoystickDragging && EventSystem.Current?.PointerOf(m_touchFingerId) is { } pointer)
            (_waiting, _steersOn) = ((m_touchFingerId, pointer.PressPosition), true);
        ReleaseFinger();
        base.OnDisabled();
    }

    private void ReleaseFinger()
    {
        if (isJoystickDragging) OnFirstDrop();
        m_lastHitScreen = m_isHitScreen = false;
    }

    public void EnableDrag(bool enable) => GameObject.SetActive(enable);

    public void Show(bool show)
    {
        KivoUtils.SetLayer(Transform, show && canvasChain != null ? canvasChain.chainObject.Layer : LayerUtils.Hide, recursive: true);
        if (canvasGroup != null) canvasGroup.BlocksHits = show;
    }
}
