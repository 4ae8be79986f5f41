using Tamsik.UpdateForm.Form;

namespace Mirad;

/// <summary>A simple message box with one or two buttons.</summary>
public sealed class MessageBoxPanel : UIScene
{
    [Child("Label")] private readonly Text _msgLabel = null!;
    [Child("OkBtn")] private readonly Button _okBtn = null!;
    [Child("OkBtn/Text")] private readonly Text _okLabel = null!;
    [Child("NoBtn")] private readonly Button _noBtn = null!;
    [Child("NoBtn/Text")] private readonly Text _noLabel = null!;

    private Vector3 _okBtnOldPos;
    private Vector3 _noBtnOldPos;

    /// <summary>The position of a single button.</summary>
    private Vector3 _okBtnXZeroPos;

    protected override void OnCreated()
    {
        base.OnCreated();
        _okBtnOldPos = _okBtn.Transform.LocalPosition;
        _noBtnOldPos = _noBtn.Transform.LocalPosition;
        _okBtnXZeroPos = _okBtnOldPos with { x = 0 };
        _okBtn.Clicked.Add(() => UIManager.Instance.Questions.Answer(this, true));
        _noBtn.Clicked.Add(() => UIManager.Instance.Questions.Answer(this, false));
        GameObject.SetActive(false);
    }

    /// <summary>Asks a question as soon as it is its turn.</summary>
    /// <param name="okLabel">Without it, nothing is asked.</param>
    /// <param name="noLabel">If empty, there is one button.</param>
    /// <param name="swapButtons">If true, the positions of OK and cancel are swapped.</param>
    /// <param name="mustBeAnswered">If true, the question interrupts others, and stays when the map or the session ends.</param>
    public Question? Open(string message, string okLabel, string noLabel, Action? okCallback, Action? noCallback, bool swapButtons,
        bool mustBeAnswered = false)
    {
        if (string.IsNullOrEmpty(okLabel)) return null;
        return UIManager.Instance.Questions.Ask(new(this, message, Show, okCallback, noCallback, mustBeAnswered));

        void Show(bool shown)
        {
            GameObject.SetActive(shown);
            if (!shown) return;
            var hasNo = !string.IsNullOrEmpty(noLabel);
            _noBtn.GameObject.SetActive(hasNo);
            (_msgLabel.Value, _okLabel.Value, _noLabel.Value) = (message, okLabel, noLabel);
            _okBtn.Transform.LocalPosition = !hasNo ? _okBtnXZeroPos : swapButtons ? _noBtnOldPos : _okBtnOldPos;
            _noBtn.Transform.LocalPosition = swapButtons ? _okBtnOldPos : _noBtnOldPos;
            KeepInSight();
        }
    }

    /// <summary>Closes the shown question without an answer. Others may be waiting for their turn in the same box.</summary>
    public void Close()
    {
        if (IsOpening()) UIManager.Instance.Questions.Shown?.TakeBack();
    }

    /// <summary>Keeps an open box visible during cinematics, which disable the interface's cameras.</summary>
    public void KeepInSight()
    {
        if (IsOpening()) canvasChain?.SetCameraActive(true);
    }

    /// <summary>Never hidden, because the question has to be answered.</summary>
    public override bool CanHide() => false;

    /// <summary>The back key answers "cancel". A message with only one button stays.</summary>
    public override bool OnESCKeyDown()
    {
        if (!IsOpening()) return false;
        if (_noBtn.GameObject.ActiveSelf) UIManager.Instance.Questions.Answer(this, false);
        return true;
    }

    public bool IsOpening() => GameObject.ActiveSelf;

    public void CheckIsTH_THAndChangeFont() => ThaiFont.ApplyIfThai(GameObject);
}
