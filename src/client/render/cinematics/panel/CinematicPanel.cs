/*
 * Controls what lies over a running cinematic. Begin makes one kind of content current and puts it
 * in the Init state, OnFrame then updates that kind each frame, and Stop ends the updates. The
 * skip button runs beside this: EnableSkip starts a countdown that OnFrame finishes even when no
 * content is active, and DisableSkip cancels it. A tap or the back key ends in OnSkipButtonClick,
 * which passes the request to CinematicManager. Close stops everything before it hides the panel.
 */
using Common;
using UniCinematic;

namespace Mirad;

/// <summary>What a cinematic shows over its picture: black bars, the skip button, and a dialogue, a narration or a boss's name.</summary>
public sealed partial class CinematicPanel : UIScene
{
    private const float DefaultMargin = 150;

    [Child("ButtonSkip", Optional = true)] private GameObject? m_skipButton = null;
    [Child("ButtonSkip/Text", Optional = true)] private Text? _skipLabel = null;
    [Child("Margin", Optional = true)] private GameObject? m_margin = null;
    [Child("Margin/MarginUp", Optional = true)] private RectTransform? m_marginUp = null;
    [Child("Margin/MarginBottom", Optional = true)] private RectTransform? m_marginBottom = null;

    /// <summary>
    /// Both are in seconds: the configured wait, and what is left of the current countdown. At zero
    /// or below no countdown is running.
    /// </summary>
    private float m_skipButtonDelayTime, m_delayTime;
    private int m_skipButtonLevelLimit;

    private bool m_actived;
    private ECinematicPanelType m_type;
    private ECinematicPanelState m_state = ECinematicPanelState.End;
    private float m_time;
    private EndAction? m_endAction;

    public delegate void EndAction();

    public enum ECinematicPanelType { Dialog, Aside, BossAnimationUI }

    public enum ECinematicPanelState { Init, Show, Switch, End }

    private bool HasMargins => m_margin != null && m_margin.ActiveSelf;

    private static bool IsTouched
    {
        get
        {
            var finger = 0;
            return KivoUtils.GetTouch(ref finger, out _, -1);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (_skipLabel != null) _skipLabel.Value = LuaCallCS.String0("BranchAuto2818");
        if (m_skipButton != null) CanvasEventListener.Get(m_skipButton).onClick += OnSkipButtonClick;
        DisableSkip();
        KivoUtils.SetActiveSelf(m_margin, false);
        Show(m_asideText, false);
        HideDialog();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        DisableSkip();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The studio with the heads hangs under the root node and not under this panel, so it has
        // to be released here, along with its models and texture.
        _heads.Release();
    }

    protected override void OnFrame()
    {
        // Comes before the check of m_actived, so the countdown goes on without any content. Once
        // it has run out, this line no longer touches the button, and a later DisableSkip stays in
        // force.
        if (m_delayTime > 0) KivoUtils.SetActiveSelf(m_skipButton, (m_delayTime -= Clock.Delta) <= 0);
        if (!m_actived) return;
        if (m_type == ECinematicPanelType.Dialog) UpdateDialog();
        else if (m_type == ECinematicPanelType.Aside) UpdateAside();
        else UpdateBossAnimationUI();
    }

    /// <summary>Shows the skip button after a while, but never to new players.</summary>
    public void EnableSkip()
    {
        if (m_skipButton == null) return;
        // Read only while one of the values is still 0. The first row holds milliseconds and a
        // level, so 3000 becomes a wait of 3 seconds. Without a matching row both stay 0, and the
        // button appears at once.
        if ((m_skipButtonDelayTime == 0 || m_skipButtonLevelLimit == 0)
            && globalSetupTextData.Get("JumpStoryTimeAndLevel")?.Param2 is [[var milliseconds, var level, ..], ..])
            (m_skipButtonDelayTime, m_skipButtonLevelLimit) = (milliseconds / 1000f, level);
        SetActive(true);
        DisableSkip();
        // With a limit of 10, a player of level 10 gets no button and one of level 11 does.
        // Without a local player the comparison with null is false, so the button is offered.
        if (GameSceneManager.Instance.localPlayer?.Level <= m_skipButtonLevelLimit) return;
        m_delayTime = m_skipButtonDelayTime;
        SwitchCamerasOn();
        // A wait of 0 must show the button here, because OnFrame acts only on a countdown above 0.
        m_skipButton.SetActive(m_delayTime <= 0);
    }

    /// <summary>The skip button is there, or will be in a moment.</summary>
    internal bool OffersSkip => m_delayTime > 0 || m_skipButton != null && m_skipButton.ActiveSelf;

    public void DisableSkip()
    {
        m_delayTime = 0;
        KivoUtils.SetActiveSelf(m_skipButton, false);
    }

    /// <summary>A cinematic may wait for a tap on the panel, and closes it at its end.</summary>
    public override bool CanHide() => false;

    /// <summary>The back key works like the skip button. No other panel is visible, so none may handle the key.</summary>
    public override bool OnESCKeyDown()
    {
        if (CinematicManager.Instance.IsCinematicEnd()) return false;
        // During the countdown the button is still inactive, so the key skips nothing. It is
        // consumed all the same.
        if (m_skipButton != null) OnSkipButtonClick(m_skipButton);
        return true;
    }

    public void OnSkipButtonClick(GameObject button)
    {
        if (m_skipButton != null && m_skipButton.ActiveSelf) CinematicManager.Instance.SkipCinematic();
    }

    /// <summary>The black bars above and below the picture.</summary>
    public void EnableMargin(bool enable, float marginSize)
    {
        // Needs all three objects, otherwise even hiding does nothing. The size is read only when
        // the bars are enabled.
        if (m_margin == null || m_marginUp == null || m_marginBottom == null) return;
        m_margin.SetActive(enable);
        if (!enable) return;
        SwitchCamerasOn();
        m_marginUp.SizeDelta = m_marginBottom.SizeDelta = new(0, marginSize);
        (m_marginUp.AnchoredPosition3D, m_marginBottom.AnchoredPosition3D) = (new(0, -marginSize, 0), Vector3.Zero);
    }

    public void StopAll()
    {
        StopDialog();
        StopAside();
        StopBossAnimationUI();
    }

    public void Close()
    {
        StopAll();
        EnableMargin(false, DefaultMargin);
        HideUIScene();
    }

    /// <summary>
    /// Leaves m_endAction alone, so an action that was set before survives the start.
    /// </summary>
    private void Begin(ECinematicPanelType type)
    {
        // A stopped dialogue stays visible, but only until something else takes its place.
        if (type != ECinematicPanelType.Dialog) HideDialog();
        (m_type, m_state, m_actived) = (type, ECinematicPanelState.Init, true);
        SwitchCamerasOn();
    }

    /// <summary>
    /// Neither hides anything nor runs the end action; a caller that needs this must do it
    /// separately.
    /// </summary>
    private void Stop() => (m_state, m_actived) = (ECinematicPanelState.End, false);

    private void CallEndAction()
    {
        var end = m_endAction;
        // Cleared before the call, so that the action can set a successor without losing it, and a
        // nested call can't run the same action twice.
        m_endAction = null;
        end?.Invoke();
    }

    private static void SwitchCamerasOn() => UIManager.Instance.SetCameraActive(UIManager.LayerUI_Cinematic, true);

    private static void Show(Component? widget, bool show) => KivoUtils.SetActiveSelf(widget.OrNull()?.GameObject, show);

    private static string TextOf(string? key) => TextManager.Instance.GetStringByName(key ?? "");
}
