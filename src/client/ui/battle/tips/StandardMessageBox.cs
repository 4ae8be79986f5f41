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

    private string m_framePath = "";
    private Action? m_okCallBack;
    private Action? m_cancelCallBack;

    /// <summary>Already false while it is closing.</summary>
    private bool _isOpen;

    protected override void InitBattleUI()
    {
        _title.Value = Text("Elitist_copy5");
        m_toggleText.Value = Text("Multilingualism_Text0004");
        m_ok.Clicked.Add(OnClickOK);
        m_cancel.Clicked.Add(OnClickCancel);
        m_animation.GameObject.SetActive(false);
    }

    public void OpenConfirmBox(string content, string ok, Action? okCall) => Open(content, ok, null, okCall, null, false, "");

    /// <param name="framePath">The key of the question for "don't ask again".</param>
    public void OpenMessageBox(string content, string ok, string cancel, Action? okCall, Action? cancelCall, bool showToggle, string framePath)
    {
        if (showToggle && m_hideCache.Contains(framePath)) okCall?.Invoke();
        else Open(content, ok, cancel, okCall, cancelCall, showToggle, framePath);
    }

    public override bool OnESCKeyDown()
    {
        if (!m_animation.GameObject.ActiveInHierarchy) return false;
        if (m_cancel.GameObject.ActiveSelf) OnClickCancel();
        else OnClickOK();
        return true;
    }

    private void Open(string content, string ok, string? cancel, Action? okCall, Action? cancelCall, bool showToggle, string framePath)
    {
        m_content.Value = content;
        m_okText.Value = ok;
        ShowButton(cancel == null ? 1 : 2);
        m_cancelText.Value = cancel ?? "";
        m_toggle.GameObject.SetActive(showToggle);
        m_toggle.On = false;
        (m_okCallBack, m_cancelCallBack, m_framePath) = (okCall, cancelCall, framePath);
        ShowPanel();
    }

    private void ShowButton(int count) => m_cancel.GameObject.SetActive(count > 1);

    private void ShowPanel()
    {
        _isOpen = true;
        m_animation.GameObject.SetActive(true);
        PlayAnimation(m_animation, PanelShow, false, force: true);
    }

    private void OnClickOK()
    {
        // "Do not ask again" is only remembered with OK, not with cancel.
        if (_isOpen && m_toggle.On && m_toggle.GameObject.ActiveSelf && m_framePath.Length > 0)
            m_hideCache.Add(m_framePath);
        ClosePanel(m_okCallBack);
    }

    private void OnClickCancel() => ClosePanel(m_cancelCallBack);

    private void ClosePanel(Action? callBack)
    {
        if (!_isOpen) return;
        _isOpen = false;
        PlayAnimation(m_animation, PanelShow, true, () =>
        {
            // The box may have been opened again for the next question meanwhile.
            m_animation.GameObject.SetActive(_isOpen);
            callBack?.Invoke();
        }, force: true);
    }
}
