using Tamsik.UpdateForm.Center;

namespace Tamsik.UpdateForm.Form;

/// <summary>The launcher's one question at a time. While it is open, further ones are dropped.</summary>
public sealed class UIMsgBoxForm : Behaviour
{
    private const string UIPath = "Default/UI/Prefabs/MessagePanels/MessageBoxPanel";
    private const int AboveEverything = 9999;

    private static UIMsgBoxForm? Instance;

    private Button _okBtn = null!;
    private Button _noBtn = null!;
    private Vector3 _okBtnOldPos;
    private Vector3 _noBtnOldPos;
    private Action? _okCallback;
    private Action? _noCallback;

    /// <param name="nobtnStr">Without it there is one button only.</param>
    /// <param name="isChangeBtnPos">The buttons change places.</param>
    public static void Open(string msg, string okbtnStr, string nobtnStr, Action? okAction, Action? noAction, bool isChangeBtnPos = false)
    {
        if (Instance == null)
            Initialize();
        if (Instance != null && !IsOpening() && okbtnStr.Length > 0)
            Instance.showUI(msg, okbtnStr, nobtnStr, okAction, noAction, isChangeBtnPos);
    }

    public static void Close() => Instance.OrNull()?.GameObject.SetActive(false);

    public static bool IsOpening() => Instance != null && Instance.GameObject.ActiveSelf;

    public void CheckIsTH_THAndChangeFont() => ThaiFont.UseIfSpoken(GameObject);

    protected override void OnCreated()
    {
        _okBtn = Transform.Find("OkBtn")!.GameObject.Get<Button>()!;
        _noBtn = Transform.Find("NoBtn")!.GameObject.Get<Button>()!;
        (_okBtnOldPos, _noBtnOldPos) = (_okBtn.Transform.LocalPosition, _noBtn.Transform.LocalPosition);
        _okBtn.Clicked.Add(() => Answer(_okCallback));
        _noBtn.Clicked.Add(() => Answer(_noCallback));
    }

    private static void Initialize()
    {
        if (UpdateCenter.UIRootTrans.OrNull() is not { } root || UpdateCenter.LoadPrefabFromResources(UIPath, "MessageBoxPanel") is not { } box)
            return;
        UpdateCenter.AddChild(root, box, AboveEverything);
        Instance = box.Add<UIMsgBoxForm>();
        box.SetActive(false);
    }

    // Closed first, so that an answer may open the next question.
    private static void Answer(Action? answer)
    {
        Close();
        answer?.Invoke();
    }

    private void showUI(string msg, string okbtnStr, string nobtnStr, Action? okAction, Action? noAction, bool isChangeBtnPos)
    {
        var isAlone = nobtnStr.Length == 0;
        SetText("Label", msg);
        SetText("OkBtn/Text", okbtnStr);
        SetText("NoBtn/Text", nobtnStr);
        (_okCallback, _noCallback) = (okAction, noAction);
        _noBtn.GameObject.SetActive(!isAlone);
        _okBtn.Transform.LocalPosition = isAlone ? new(0, _okBtnOldPos.y, _okBtnOldPos.z) : isChangeBtnPos ? _noBtnOldPos : _okBtnOldPos;
        _noBtn.Transform.LocalPosition = isChangeBtnPos ? _okBtnOldPos : _noBtnOldPos;
        GameObject.SetActive(true);
    }

    private void SetText(string child, string text) => Transform.Find(child)!.GameObject.Get<Text>()!.Value = text;
}
