/*
 * While a voice message is recorded, counts the time since the panel was enabled and checks each
 * frame whether a finger is on the talk button. A change of that answer swaps the finish and
 * cancel images and sets NeedCancel on VoIPManager, and the countdown advances on screen only with
 * a finger on the button. SetClickRectTransform has to supply the button for each showing.
 */
namespace Mirad;

/// <summary>Shown while the talk button is held: the seconds left, and if releasing it will send or cancel the message.</summary>
public sealed class ChatVoiceTipPanel : UIScene
{
    [Child("Panel/Text_Tip")] private readonly Text m_Tip = null!;
    [Child("Panel/ShowTime")] private readonly Text m_ShowTimeText = null!;
    [Child("Panel/Image_Finish")] private readonly Image m_ImageFinish = null!;
    [Child("Panel/Image_Finish/Progress")] private readonly Image m_ImageFinishProgress = null!;
    [Child("Panel/Image_Cancel")] private readonly Image m_ImageCancel = null!;

    /// <summary>The longest recording, in seconds.</summary>
    public float m_VoiceTime = 10;

    private RectTransform? m_RT;
    private bool m_IsSuccess;
    private float m_ShowTime;
    private int? _secondsShown;

    /// <summary>Sets the talk button.</summary>
    public void SetClickRectTransform(RectTransform? rt) => m_RT = rt;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Tip.Value = LuaCallCS.String0("AutoExport720");
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        m_ShowTime = 0;
    }

    /// <summary>
    /// Without a button only the time limit still works, as OnFrame then skips the finger check.
    /// </summary>
    protected override void OnDisabled()
    {
        (m_RT, m_IsSuccess) = (null, false);
        base.OnDisabled();
    }

    protected override void OnFrame()
    {
        // Without a touch the last state stays, so lifting the finger does not itself turn sending
        // into cancelling.
        if (m_RT != null && Input.TouchCount > 0) Follow(IsFingerOn(m_RT));
        m_ShowTime += Clock.Delta;
        if (m_ShowTime > m_VoiceTime) VoIPManager.Instance.FinishRecord();
    }

    private static bool IsFingerOn(RectTransform button)
    {
        if (Canvas.Above(button) is not { } canvas) return false;
        foreach (var touch in Input.Touches)
            if (button.Rect.Contains(canvas.ScreenToLocal(touch.Position, button))) return true;
        return false;
    }

    private void Follow(bool onButton)
    {
        if (onButton != m_IsSuccess)
        {
            m_IsSuccess = onButton;
            m_ImageFinish.GameObject.SetActive(onButton);
            m_ImageCancel.GameObject.SetActive(!onButton);
            VoIPManager.Instance.NeedCancel = !onButton;
        }
        if (onButton) ShowTimeLeft(Math.Max(0, m_VoiceTime - m_ShowTime));
    }

    private void ShowTimeLeft(float seconds)
    {
        // With 10 seconds allowed and 3.4 elapsed, 6.6 remain: the fill is 0.66 and the text gets
        // 6, written only when the whole second changes.
        m_ImageFinishProgress.FillAmount = seconds / m_VoiceTime;
        if (_secondsShown == (int)seconds) return;
        _secondsShown = (int)seconds;
        m_ShowTimeText.Value = LuaCallCS.String1("AutoExport721", (int)seconds);
    }
}
