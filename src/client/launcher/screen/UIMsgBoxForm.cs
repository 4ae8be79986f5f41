using Tamsik.UpdateForm.Center;

namespace Tamsik.UpdateForm.Form;

/// <summary>The launcher's message box. While it is open, further questions are dropped.</summary>
public sealed class UIMsgBoxForm : Behaviour
{
    private const string UIPath = UpdateCenter.MyMsgBoxUIPath;
    private const int TopOrder = 9999;

    private static UIMsgBoxForm? Instance;

    private GameObject? _uploadUI;
    private Button _okBtn = null!, _noBtn = null!;
    private Text _msgLabel = null!, _okLabel = null!, _noLabel = null!;
    private Action? _okCallback, _noCallback;
    private Vector3 _okBtnOldPos, _noBtnOldPos;

    /// <summary>The position of a single button.</summary>
    private Vector3 _okBtnXZeroPos;

    /// <param name="okbtnStr">If empty, nothing is shown.</param>
    /// <param name="nobtnStr">If empty, there is only one button.</param>
    /// <param name="isChangeBtnPos">Swaps the buttons.</param>
    public static void Open(string msg, string okbtnStr, string nobtnStr, Action? okAction, Action? noAction, bool isChangeBtnPos = false)
    {
        if (Instance == null) Initialize();
        if (Instance == null)
            Log.Error("初始化失败"); // "Initialization failed"
        else
            Instance.showUI(msg, okbtnStr, nobtnStr, okAction, noAction, isChangeBtnPos);
    }

    public static void Close() => Instance.OrNull()?._uploadUI.OrNull()?.SetActive(false);

    public static bool IsOpening() => Instance.OrNull()?._uploadUI.OrNull()?.ActiveSelf == true;

    public void OnOkClick() => Answer(_okCallback);

    public void OnNoClick() => Answer(_noCallback);

    /// <summary>Drops the box, so that the next question creates a new one.</summary>
    public void OnDestory() => (Instance, _uploadUI) = (null, null);

    public void CheckIsTH_THAndChangeFont() => ThaiFont.ApplyIfThai(GameObject);

    protected override void OnCreated()
    {
        _uploadUI = GameObject;
        (_okBtn, _noBtn) = (Find<Button>("OkBtn"), Find<Button>("NoBtn"));
        (_msgLabel, _okLabel, _noLabel) = (Find<Text>("Label"), Find<Text>("OkBtn/Text"), Find<Text>("NoBtn/Text"));
        (_okBtnOldPos, _noBtnOldPos) = (_okBtn.Transform.LocalPosition, _noBtn.Transform.LocalPosition);
        _okBtnXZeroPos = new(0, _okBtnOldPos.y, _okBtnOldPos.z);
        _okBtn.Clicked.Add(OnOkClick);
        _noBtn.Clicked.Add(OnNoClick);
    }

    private static void Initialize()
    {
        if (PackagedResources.Load<GameObject>(UIPath) == null)
        {
            Log.Error("UIExitForm: 没有找到 " + UIPath); // "Not found"
            return;
        }
        var box = UpdateCenter.LoadPrefabFromResources(UIPath, "MessageBoxPanel")!;
        if (UpdateCenter.UIRootTrans.OrNull() is { } root)
            UpdateCenter.AddChild(root, box, TopOrder, "");
        else if (GameObject.Find(UpdateCenter.GameUIRootName).OrNull()?.Transform.Find("CanvasChain_2/CanvasChain") is { } gameCanvas)
            UpdateCenter.AddChild(gameCanvas, box, TopOrder, "UI_3");
        Instance = box.Add<UIMsgBoxForm>();
        box.SetActive(false);
    }

    // Closed first, so that the callback may open the next question.
    private static void Answer(Action? answer)
    {
        Close();
        answer?.Invoke();
    }

    private T Find<T>(string child) where T : Component => Transform.Find(child)!.Get<T>()!;

    private void showUI(string msg, string okbtnStr, string nobtnStr, Action? okAction, Action? noAction, bool isChangeBtnPos)
    {
        if (_uploadUI == null || _uploadUI.ActiveSelf || okbtnStr.Length == 0) return;
        var hasOneButton = nobtnStr.Length == 0;
        (_msgLabel.Value, _okLabel.Value, _noLabel.Value) = (msg, okbtnStr, nobtnStr);
        (_okCallback, _noCallback) = (okAction, noAction);
        _noBtn.GameObject.SetActive(!hasOneButton);
        _okBtn.Transform.LocalPosition = hasOneButton ? _okBtnXZeroPos : isChangeBtnPos ? _noBtnOldPos : _okBtnOldPos;
        _noBtn.Transform.LocalPosition = isChangeBtnPos ? _okBtnOldPos : _noBtnOldPos;
        _uploadUI.SetActive(true);
        // The box may have shown another question until now.
        EventSystem.ForgetClicks(Transform);
    }
}
