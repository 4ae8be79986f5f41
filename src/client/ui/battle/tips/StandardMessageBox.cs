using Common;

namespace Mirad;

/// <summary>A message box on the map. The player can choose not to be asked the same question again until the program ends.</summary>
public sealed class StandardMessageBox : BattleUIScene
{
    private static readonly HashSet<string> m_hideCache = [];

    [Child("BG")] private readonly ClipPlayer m_animation = null!;
    [Child("BG/bgBox/title")] private readonly Text _title = null!;
    [Child("BG/bgBox/PanelSite/Panel/Content")] private readonly Text m_content = null!;
    [Child("BG/bgBox/btnSite/OK")] private readonly Button m_ok = null!;
    [Child("BG/bgBox/btnSite/OK/Text")] private readonly Text m_okText = null!;
    [Child("BG/bgBox/btnSite/Cancel")] private readonly Button m_cancel = null!;
    [Child("BG/bgBox/btnSite/Cancel/Text")] private readonly Text m_cancelText = null!;
    [Child("BG/bgBox/PanelSite/ToggleText")] private readonly Toggle m_toggle = null!;
    [Child("BG/bgBox/PanelSite/ToggleText/Text")] private readonly Text m_toggleText = null!;

    /// <summary>Already false while it is closing.</summary>
    private bool _isOpen;

    protected override void InitBattleUI()
    {
        _title.Value = Text("Elitist_copy5");
        m_toggleText.Value = Text("Multilingualism_Text0004");
        m_ok.Clicked.Add(() => UIManager.Instance.Questions.Answer(this, true));
        m_cancel.Clicked.Add(() => UIManager.Instance.Questions.Answer(this, false));
        m_animation.GameObject.SetActive(false);
    }

    public void OpenConfirmBox(string content, string ok, Action? okCall) => Open(content, ok, null, okCall, null, false, "");

    /// <param name="framePath">The key of the question for "don't ask again".</param>
    public void OpenMessageBox(string content, string ok, string cancel, Action? okCall, Action? cancelCall, bool showToggle, string framePath)
    {
        if (showToggle && m_hideCache.Contains(framePath)) okCall?.Invoke();
        else Open(content, ok, cancel, okCall, cancelCall, showToggle, framePath);
    }

    /// <summary>The back key declines a question and confirms a message.</summary>
    public override bool OnESCKeyDown()
    {
        if (!m_animation.GameObject.ActiveInHierarchy) return false;
        UIManager.Instance.Questions.Answer(this, !m_cancel.GameObject.ActiveSelf);
        return true;
    }

    private void Open(string content, string ok, string? cancel, Action? okCall, Action? cancelCall, bool showToggle, string framePath)
    {
        UIManager.Instance.Questions.Ask(new(this, content, Show, Agreed, () => AfterClosing(cancelCall)));

        void Show(bool shown)
        {
            if (shown)
            {
                (m_content.Value, m_okText.Value, m_cancelText.Value) = (content, ok, cancel ?? "");
                m_cancel.GameObject.SetActive(cancel != null);
                m_toggle.GameObject.SetActive(showToggle);
                m_toggle.On = false;
            }
            ShowPanel(shown);
        }

        // "Do not ask again" is only remembered with OK, not with cancel.
        void Agreed()
        {
            if (showToggle && m_toggle.On && framePath.Length > 0) m_hideCache.Add(framePath);
            AfterClosing(okCall);
        }
    }

    private void ShowPanel(bool shown)
    {
        _isOpen = shown;
        if (shown) m_animation.GameObject.SetActive(true);
        // The box may have been opened again for the next question when it has closed.
        PlayAnimation(m_animation, PanelShow, !shown, () => m_animation.GameObject.SetActive(_isOpen), force: true);
    }

    // Also when the map, and the box with it, is gone by then.
    private void AfterClosing(Action? call)
    {
        if (call != null) KivoUtils.WaitDo(call, m_animation[PanelShow]?.Length ?? 0);
    }
}
