namespace Mirad;

/// <summary>A message box with a title, inline pictures and a check box, whose state is passed to the callbacks.</summary>
public sealed class NewMessageBoxPanel : UIScene
{
    [Child("BG/bgBox/title")] private readonly Text _titleText = null!;
    [Child("BG/bgBox/PanelSite/Panel/Content")] private readonly TextInLineImage _content = null!;
    [Child("BG/bgBox/PanelSite/ToggleText")] private readonly Toggle _toggle = null!;
    [Child("BG/bgBox/PanelSite/ToggleText/Text")] private readonly Text _toggleText = null!;
    [Child("BG/bgBox/btnSite/OkBtn")] private readonly Button _okBtn = null!;
    [Child("BG/bgBox/btnSite/OkBtn/Text")] private readonly Text _okLabel = null!;
    [Child("BG/bgBox/btnSite/NoBtn")] private readonly Button _noBtn = null!;
    [Child("BG/bgBox/btnSite/NoBtn/Text")] private readonly Text _noLabel = null!;

    private Action<bool>? _okCallback;
    private Action<bool>? _noCallback;

    protected override void OnCreated()
    {
        base.OnCreated();
        _okBtn.Clicked.Add(() => Answer(_okCallback));
        _noBtn.Clicked.Add(() => Answer(_noCallback));
        GameObject.SetActive(false);
    }

    /// <summary>Does nothing while the box is open. An empty cancel label leaves one button.</summary>
    public void Open(string content, string okLabel, string noLabel, Action<bool>? okCallback, Action<bool>? noCallback,
        bool showToggle, string toggleText, bool toggleIsOn)
    {
        if (IsOpening()) return;
        GameObject.SetActive(true);
        _content.sourcesText = content;
        _titleText.Value = TextManager.Instance.GetStringByName("Multilingualism_Text0002");
        var hasNo = !string.IsNullOrEmpty(noLabel);
        _noBtn.GameObject.SetActive(hasNo);
        if (hasNo) (_noLabel.Value, _noCallback) = (noLabel, noCallback);
        if (!string.IsNullOrEmpty(okLabel)) _okLabel.Value = okLabel;
        _toggle.GameObject.SetActive(showToggle);
        if (showToggle) (_toggleText.Value, _toggle.On) = (toggleText, toggleIsOn);
        _okCallback = okCallback;
    }

    /// <summary>Never hidden, because the question has to be answered.</summary>
    public override bool CanHide() => false;

    public bool IsOpening() => GameObject.ActiveSelf;

    /// <summary>The back key closes the box without calling a callback.</summary>
    public override bool OnESCKeyDown()
    {
        if (!IsOpening()) return false;
        GameObject.SetActive(false);
        return true;
    }

    private void Answer(Action<bool>? callback)
    {
        GameObject.SetActive(false);
        callback?.Invoke(_toggle.On);
    }
}
