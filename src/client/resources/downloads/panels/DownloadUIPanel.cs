/*
 * Shows two progress displays, one for the urgent download and one for the whole game's, and a box
 * that announces the urgent download's size. OnFrame drives them: about every tenth of a second it
 * reads the speed from DownloadResManager, updates the displays flagged as shown and hides those
 * whose download has finished. The callback given to OpenHighLevelUI runs when the urgent download
 * ends. The play and stop buttons resume or pause all downloads and share one cool-down, which
 * OnFrame also counts.
 */
using System.Globalization;

namespace Mirad;

/// <summary>The progress of the urgent download, and of the whole game's.</summary>
public sealed class DownloadUIPanel : UIScene
{
    /// <summary>After more refreshes than this at speed 0, the player may stop waiting.</summary>
    private const int SHOW_QUIT_TIME = 10;

    /// <summary>In seconds.</summary>
    private const float RefreshInterval = 0.1f, ClickCooldown = 2;

    private const string Base = "Top/BaseResProgress";
    private const float Megabyte = 1 << 20;
    private const int MaxKilobytesShown = 1000;

    [Child("Center")] private readonly Transform _centerTrans = null!;
    [Child("Center/OkBtn")] private readonly Button _okBtn = null!;
    [Child("Center/MsgLabel")] private readonly Text _msgLabel = null!;
    [Child("Center/WarningLabel")] private readonly Text _4GNoticeLabel = null!;
    [Child("CurSceneProgress")] private readonly RectTransform _curPgrTrans = null!;
    [Child("CurSceneProgress/ValueBG/Label")] private readonly Text _curPgrValue = null!;
    [Child("CurSceneProgress/ProgressBar")] private readonly Image _curPgrBar = null!;
    [Child("CurSceneProgress/Quit")] private readonly Button _quitBtn = null!;
    [Child(Base)] private readonly RectTransform _basePrgTrans = null!;
    [Child(Base + "/ValueBG/Label")] private readonly Text _basePgrLabel = null!;
    [Child(Base + "/ValueBG/ProgressBar")] private readonly Image _basePgrBar = null!;
    [Child(Base + "/ValueBG/StopPlay/Stop")] private readonly Button _stopBtn = null!;
    [Child(Base + "/ValueBG/StopPlay/Play")] private readonly Button _playBtn = null!;
    [Child(Base + "/NoticeIcon/Label")] private readonly Text _baseNoticeLabel = null!;

    /// <summary>
    /// Taken out and run when the urgent download finishes. Quitting the display leaves it stored.
    /// </summary>
    private Action? _curPgrDownloadFinishCall;
    private int _downloadWaitingTime;
    private float _timeDelta;
    /// <summary>
    /// In kilobytes per second, as of the last refresh; 0 until the first one.
    /// </summary>
    private int _speedPerS;
    /// <summary>
    /// Changed together with the visibility of the two displays. RefreshProgress goes by these
    /// flags, not by the objects in the scene.
    /// </summary>
    private bool _showCurSceneProgress, _showBaseResProgress;

    // Each change closes the connections, so the button has a cool-down.
    private bool _clickEnable = true;
    /// <summary>
    /// Counts up from 0 to ClickCooldown while the buttons are locked.
    /// </summary>
    private float _clickEnableTimeDown;

    private static DownloadResManager Manager => DownloadResManager.Instance;

    /// <summary>Hides everything until <see cref="OpenHighLevelUI"/>.</summary>
    public void OpenBaseUI()
    {
        GameObject.SetActive(false);
        ResetMsgBoxPos();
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
        // Fills the bar at once. HideCurProgress has just emptied it, and the next refresh may be
        // a tenth of a second away.
        SetCurProgressInfo();
    }

    public void CloseHighLevelUI() => HideCurProgress(true);

    /// <summary>The box with the size of the urgent download, and a warning on mobile data.</summary>
    public void HideMsgBox(bool hide)
    {
        _centerTrans.GameObject.SetActive(!hide);
        if (hide) return;
        Manager.GetHighPriorityTotalResSize(out var total, out _);
        // The shift turns bytes into whole megabytes, rounded down: 1,900,000 bytes give 1.
        _msgLabel.Value = LuaCallCS.String1("BranchAuto1456", total >> 20);
        Check4GNetNotice();
    }

    /// <summary>The progress bar of the whole game.</summary>
    public void HideBaseProgress(bool hide)
    {
        _showBaseResProgress = !hide;
        _basePrgTrans.GameObject.SetActive(!hide);
        _basePrgTrans.Parent!.GameObject.SetActive(!hide);
        if (!hide) SetBaseProgressInfo();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _4GNoticeLabel.Value = LuaCallCS.String0("BranchAuto2999");
        LuaCallCS.SetText(_okBtn, "Text", LuaCallCS.String0("SURE"));
        _okBtn.Clicked.Add(OnClickOkBtn);
        _quitBtn.Clicked.Add(OnClickQuitCurBtn);
        _playBtn.Clicked.Add(OnClickPlayBtn);
        _stopBtn.Clicked.Add(OnClickStopBtn);
    }

    protected override void OnFrame()
    {
        RefreshProgress();
        UpdatePlayAndStopBtnClickable();
    }

    private void RefreshProgress()
    {
        // Frame times are summed until the interval is reached. The sum then restarts at 0, so at
        // 0.03 seconds a frame every fourth frame refreshes.
        if ((_timeDelta += Clock.Delta) < RefreshInterval) return;
        (_timeDelta, _speedPerS) = (0, Manager.GetDownloadSpeed());
        if (_showCurSceneProgress) RefreshCurrent();
        if (!_showBaseResProgress) return;
        SetBaseProgressInfo();
        // The end of the whole download closes both displays. RefreshCurrent comes first, so an
        // urgent download seen to finish in the same refresh has already had its callback run.
        if (!Manager.IsBaseResDownloadFinish()) return;
        HideBaseProgress(true);
        HideCurProgress(true);
    }

    private void UpdatePlayAndStopBtnClickable()
    {
        if (!_clickEnable && (_clickEnableTimeDown += Clock.Delta) >= ClickCooldown)
            (_clickEnable, _clickEnableTimeDown) = (true, 0);
    }

    private void RefreshCurrent()
    {
        SetCurProgressInfo();
        if (!Manager.IsHighPriorityDownloadFinish()) return;
        // The callback is cleared and the display hidden before the call. The callback can
        // therefore open the display again with a new callback, and neither is undone afterwards.
        var finished = _curPgrDownloadFinishCall;
        _curPgrDownloadFinishCall = null;
        HideCurProgress(true);
        finished?.Invoke();
    }

    private void SetBaseProgressInfo()
    {
        var (downloaded, total) = (Manager.GetTotalDownloadedSize() / Megabyte, Manager.GetTotalBaseResSize() / Megabyte);
        // Up to 1000 the speed is shown in KB/s, above that in MB/s: 1000 reads 1000KB/s, and 2048
        // reads 2.0MB/s. The invariant culture keeps the decimal point the same in every language.
        _basePgrLabel.Value = _speedPerS > MaxKilobytesShown
            ? string.Create(CultureInfo.InvariantCulture, $"{downloaded:F1}MB/{total:F1}MB ({_speedPerS / 1024:F1}MB/s)")
            : string.Create(CultureInfo.InvariantCulture, $"{downloaded:F1}MB/{total:F1}MB ({_speedPerS:F0}KB/s)");
        _basePgrBar.FillAmount = DownLoadAssetHelper.GetDownloadAssetProgress();
        // The cast cuts off the fraction, so 0.999 shows 99, and 100 appears only when the bar is
        // full.
        _baseNoticeLabel.Value = $"{(int)(_basePgrBar.FillAmount * 100)}";
    }

    private void HideCurProgress(bool hide)
    {
        _showCurSceneProgress = !hide;
        _curPgrTrans.GameObject.SetActive(!hide);
        _curPgrBar.FillAmount = 0;
        _quitBtn.GameObject.SetActive(false);
    }

    private void SetCurProgressInfo()
    {
        _curPgrBar.FillAmount = DownLoadAssetHelper.GetHighPriorityDownloadAssetProgress();
        _curPgrValue.Value = LuaCallCS.String1("DownloadAsset", _curPgrBar.FillAmount * 100);
        // The count goes up only while the speed is below 1, since the second condition isn't
        // evaluated otherwise. Starting from 0, the eleventh such call shows the button, after
        // about a second without data.
        if (_speedPerS < 1 && ++_downloadWaitingTime > SHOW_QUIT_TIME) _quitBtn.GameObject.SetActive(true);
    }

    private void SetPlayAndPauseBtnVisible()
    {
        _playBtn.GameObject.SetActive(Manager.IsBaseResPaused());
        _stopBtn.GameObject.SetActive(!Manager.IsBaseResPaused());
    }

    private void OnClickOkBtn()
    {
        if (Manager.IsPaused()) Manager.ResumeAll();
        HideMsgBox(true);
        // Passes the stored callback back in, because OpenHighLevelUI overwrites the field with
        // its argument.
        OpenHighLevelUI(_curPgrDownloadFinishCall);
        SetPlayAndPauseBtnVisible();
    }

    /// <summary>
    /// Only the display goes away; the download isn't stopped here. RefreshCurrent no longer runs
    /// while it is hidden, so the callback isn't called either.
    /// </summary>
    private void OnClickQuitCurBtn() => HideCurProgress(true);

    private void OnClickPlayBtn() => Switch(Manager.ResumeAll);

    private void OnClickStopBtn() => Switch(Manager.PauseAll);

    private void Switch(Action change)
    {
        // Clicks during the cool-down are dropped, not queued: after a stop, play has no effect
        // for two seconds.
        if (!_clickEnable) return;
        _clickEnable = false;
        change();
        SetPlayAndPauseBtnVisible();
    }

    private void ResetMsgBoxPos() => (_centerTrans.LocalPosition, _centerTrans.LocalScale) = (Vector3.Zero, Vector3.One);

    private void Check4GNetNotice() => _4GNoticeLabel.GameObject.SetActive(Manager.Is4G());
}
