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

    protected override void OnCreated()
    {
        base.OnCreated();
        _okBtn.Clicked.Add(() => UIManager.Instance.Questions.Answer(this, true));
        _noBtn.Clicked.Add(() => UIManager.Instance.Questions.Answer(this, false));
        GameObject.SetActive(false);
    }

    /// <summary>Asks a question as soon as it is its turn. An empty cancel label leaves one button.</summary>
    public Question Open(string content, string okLabel, string noLabel, Action<bool>? okCallback, Action<bool>? noCallback,
        bool showToggle, string toggleText, bool toggleIsOn)
    {
        return UIManager.Instance.Questions.Ask(new(this, content, Show, () => okCallback?.Invoke(_toggle.On),
            () => noCallback?.Invoke(_toggle.On)));

        void Show(bool shown)
        {
            GameObject.SetActive(shown);
            if (!shown) return;
            _content.sourcesText = content;
            _titleText.Value = TextManager.Instance.GetStringByName("Multilingualism_Text0002");
            _noBtn.GameObject.SetActive(!string.IsNullOrEmpty(noLabel));
            _noLabel.Value = noLabel;
            if (!string.IsNullOrEmpty(okLabel)) _okLabel.Value = okLabel;
            _toggle.GameObject.SetActive(showToggle);
            (_toggleText.Value, _toggle.On) = (toggleText, toggleIsOn);
        }
    }

    /// <summary>Never hidden, because the question has to be answered.</summary>
    public override bool CanHide() => false;

    public bool IsOpening() => GameObject.ActiveSelf;

    /// <summary>The back key answers "cancel".</summary>
    public override bool OnESCKeyDown()
    {
        if (!IsOpening()) return false;
        UIManager.Instance.Questions.Answer(this, false);
        return true;
    }
}
