using System.Globalization;
using Common;

namespace Mirad;

/// <summary>How far the download of what is needed now has come, and that of the whole game.</summary>
public sealed class DownloadUIPanel : UIScene
{
    /// <summary>After more refreshes than this without any speed, the player may stop waiting.</summary>
    private const int SHOW_QUIT_TIME = 10;

    /// <summary>In seconds.</summary>
    private const float RefreshInterval = 0.1f, ClickRest = 2;

    private const string Base = "Top/BaseResProgress";
    private const float Megabyte = 1 << 20;
    private const int MostKilobytesShown = 1000;

    [Child("Center")] private readonly GameObject _center = null!;
    [Child("Center/OkBtn")] private readonly Button _okBtn = null!;
    [Child("Center/MsgLabel")] private readonly Text _msgLabel = null!;
    [Child("Center/WarningLabel")] private readonly Text _4GNoticeLabel = null!;
    [Child("CurSceneProgress")] private readonly GameObject _current = null!;
    [Child("CurSceneProgress/ValueBG/Label")] private readonly Text _curPgrValue = null!;
    [Child("CurSceneProgress/ProgressBar")] private readonly Image _curPgrBar = null!;
    [Child("CurSceneProgress/Quit")] private readonly Button _quitBtn = null!;
    [Child("Top")] private readonly GameObject _top = null!;
    [Child(Base + "/ValueBG/Label")] private readonly Text _basePgrLabel = null!;
    [Child(Base + "/ValueBG/ProgressBar")] private readonly Image _basePgrBar = null!;
    [Child(Base + "/ValueBG/StopPlay/Stop")] private readonly Button _stopBtn = null!;
    [Child(Base + "/ValueBG/StopPlay/Play")] private readonly Button _playBtn = null!;
    [Child(Base + "/NoticeIcon/Label")] private readonly Text _baseNoticeLabel = null!;

    private Action? _curPgrDownloadFinishCall;
    private int _downloadWaitingTime;
    private float _timeDelta;
    private int _speedPerS;
    private float _clickEnableTimeDown;

    private static DownloadResManager Manager => DownloadResManager.Instance;

    /// <summary>Hides everything until <see cref="OpenHighLevelUI"/>.</summary>
    public void OpenBaseUI()
    {
        GameObject.SetActive(false);
        HideMsgBox(true);
        HideBaseProgress(true);
        HideCurProgress(true);
        SetPlayAndPauseBtnVisible();
    }

    public void OpenHighLevelUI(Action? downloadFinishCall)
    {
        _curPgrDownloadFinishCall = downloadFinishCall;
        GameObject.SetActive(true);
        HideCurProgress(false);
        SetCurProgressInfo();
    }

    public void CloseHighLevelUI() => HideCurProgress(true);

    /// <summary>The box that tells how much is needed now, with a warning for those who pay for it.</summary>
    public void HideMsgBox(bool hide)
    {
        _center.SetActive(!hide);
        if (hide)
            return;
        Manager.GetHighPriorityTotalResSize(out var total, out _);
        _msgLabel.Value = StringUtils.SafeFormat(LuaCallCS.String0("BranchAuto1456"), total >> 20);
        _4GNoticeLabel.GameObject.SetActive(Manager.Is4G());
    }

    /// <summary>The bar of the whole game.</summary>
    public void HideBaseProgress(bool hide) => _top.SetActive(!hide);

    protected override void OnCreated()
    {
        base.OnCreated();
        _4GNoticeLabel.Value = LuaCallCS.String0("BranchAuto2999");
        LuaCallCS.SetText(_okBtn, "Text", LuaCallCS.String0("SURE"));
        _okBtn.Clicked.Add(OnClickOkBtn);
        _quitBtn.Clicked.Add(CloseHighLevelUI);
        _playBtn.Clicked.Add(() => Switch(Manager.ResumeAll));
        _stopBtn.Clicked.Add(() => Switch(Manager.PauseAll));
    }

    protected override void OnFrame()
    {
        _clickEnableTimeDown -= Clock.Delta;
        if ((_timeDelta += Clock.Delta) < RefreshInterval)
            return;
        (_timeDelta, _speedPerS) = (0, Manager.GetDownloadSpeed());
        if (_current.ActiveSelf)
            RefreshCurrent();
        if (_top.ActiveSelf)
            RefreshBase();
    }

    private void RefreshCurrent()
    {
        SetCurProgressInfo();
        if (!Manager.IsHighPriorityDownloadFinish())
            return;
        var finished = _curPgrDownloadFinishCall;
        _curPgrDownloadFinishCall = null;
        HideCurProgress(true);
        finished?.Invoke();
    }

    private void RefreshBase()
    {
        var (downloaded, total) = (Manager.GetTotalDownloadedSize() / Megabyte, Manager.GetTotalBaseResSize() / Megabyte);
        _basePgrLabel.Value = _speedPerS > MostKilobytesShown
            ? string.Create(CultureInfo.InvariantCulture, $"{downloaded:F1}MB/{total:F1}MB ({_speedPerS / 1024f:F1}MB/s)")
            : string.Create(CultureInfo.InvariantCulture, $"{downloaded:F1}MB/{total:F1}MB ({_speedPerS:F0}KB/s)");
        _basePgrBar.FillAmount = DownLoadAssetHelper.GetDownloadAssetProgress();
        _baseNoticeLabel.Value = $"{(int)(_basePgrBar.FillAmount * 100)}";
        if (Manager.IsBaseResDownloadFinish())
            HideBaseProgress(true);
    }

    private void HideCurProgress(bool hide)
    {
        _current.SetActive(!hide);
        _curPgrBar.FillAmount = 0;
        _quitBtn.GameObject.SetActive(false);
    }

    private void SetCurProgressInfo()
    {
        Manager.GetHighPriorityTotalResSize(out var total, out var downloaded);
        _curPgrBar.FillAmount = total > 0 ? (float)downloaded / total : 0;
        _curPgrValue.Value = StringUtils.SafeFormat(LuaCallCS.String0("DownloadAsset"), _curPgrBar.FillAmount * 100);
        if (_speedPerS < 1 && ++_downloadWaitingTime > SHOW_QUIT_TIME)
            _quitBtn.GameObject.SetActive(true);
    }

    private void SetPlayAndPauseBtnVisible()
    {
        _playBtn.GameObject.SetActive(Manager.IsBaseResPaused());
        _stopBtn.GameObject.SetActive(!Manager.IsBaseResPaused());
    }

    private void OnClickOkBtn()
    {
        if (Manager.IsPaused())
            Manager.ResumeAll();
        HideMsgBox(true);
        OpenHighLevelUI(_curPgrDownloadFinishCall);
        SetPlayAndPauseBtnVisible();
    }

    // Each change breaks connections off, so a player cannot flutter between the two.
    private void Switch(Action change)
    {
        if (_clickEnableTimeDown > 0)
            return;
        _clickEnableTimeDown = ClickRest;
        change();
        SetPlayAndPauseBtnVisible();
    }
}
