using Tamsik.UpdateForm.Form;

namespace Mirad;

/// <summary>A plain message with one or two buttons.</summary>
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

    /// <summary>Where a single button stands.</summary>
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

    /// <summary>Does nothing while the box is open. Without a cancel label there is one button, without an OK label no box.</summary>
    /// <param name="swapButtons">OK stands where the template has cancel, and the other way round.</param>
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

    /// <summary>Cinematics switch the interface's cameras off, but an open box is still seen.</summary>
    public void KeepInSight()
    {
        if (IsOpening()) canvasChain?.SetCameraActive(true);
    }

    /// <summary>Hides the box without an answer.</summary>
    public void Close() => GameObject.SetActive(false);

    /// <summary>A question stays until it is answered.</summary>
    public override bool CanHide() => false;

    /// <summary>Closes the box without an answer, unless there is only one way on.</summary>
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
