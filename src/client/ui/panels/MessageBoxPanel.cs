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

    private Action? _okCallback;
    private Action? _noCallback;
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
        _okBtn.Clicked.Add(() => Answer(_okCallback));
        _noBtn.Clicked.Add(() => Answer(_noCallback));
        GameObject.SetActive(false);
    }

    /// <summary>Does nothing while the box is open. Without a cancel label there is one button; without an OK label the box isn't opened.</summary>
    /// <param name="swapButtons">If true, the positions of OK and cancel are swapped.</param>
    public void Open(string message, string okLabel, string noLabel, Action? okCallback, Action? noCallback, bool swapButtons)
    {
        if (IsOpening()) return;
        _msgLabel.Value = message;
        var (hasOk, hasNo) = (!string.IsNullOrEmpty(okLabel), !string.IsNullOrEmpty(noLabel));
        _okBtn.GameObject.SetActive(hasOk);
        _noBtn.GameObject.SetActive(hasNo);
        if (!hasOk) return;
        _okLabel.Value = okLabel;
        _noLabel.Value = noLabel;
        (_okCallback, _noCallback) = (okCallback, noCallback);
        _okBtn.Transform.LocalPosition = !hasNo ? _okBtnXZeroPos : swapButtons ? _noBtnOldPos : _okBtnOldPos;
        _noBtn.Transform.LocalPosition = swapButtons ? _okBtnOldPos : _noBtnOldPos;
        GameObject.SetActive(true);
        KeepInSight();
    }

    /// <summary>Keeps an open box visible during cinematics, which disable the interface's cameras.</summary>
    public void KeepInSight()
    {
        if (IsOpening()) canvasChain?.SetCameraActive(true);
    }

    /// <summary>Hides the box without calling a callback.</summary>
    public void Close() => GameObject.SetActive(false);

    /// <summary>Never hidden, because the question has to be answered.</summary>
    public override bool CanHide() => false;

    /// <summary>Closes the box like cancel. Does nothing if there is only one button.</summary>
    public void GoBack()
    {
        if (_noBtn.GameObject.ActiveSelf) Close();
    }

    public bool IsOpening() => GameObject.ActiveSelf;

    public void CheckIsTH_THAndChangeFont() => ThaiFont.ApplyIfThai(GameObject);

    private void Answer(Action? callback)
    {
        Close();
        callback?.Invoke();
    }
}
