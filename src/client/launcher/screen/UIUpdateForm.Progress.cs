/*
 * Draws the progress bar, its labels and the step text from figures polled from the update
 * manager. In each frame UpdateUI lets the stall check use the last measured speed;
 * refreshProgress then reads the byte counts of the current flow, measures the speed about once a
 * second and fills the widgets. RefreshPreloadProgress drives the same bar from the preload
 * counts. FindWidgets has to run before the rest, because the widget fields are empty until then.
 * The speed and the old byte count are cleared by onFlowBeginCallback.
 */
using Tamsik.Update.Flow;

namespace Tamsik.UpdateForm.Form;

// The progress bar and its labels.
public sealed partial class UIUpdateForm
{
    private const float Megabyte = 1 << 20;

    // In percent, and percent a second. While the amount to preload is unknown, the bar slowly fills up to the first value.
    private const float PreloadStart = 60, _speedPreload = 10;

    private GameObject _ProgressObj = null!, _IOSReviewObj = null!;
    private Image? _Progress;
    private Text _IOSStepLabel = null!, _StepLabel = null!, _PercentageLabel = null!, _ProgressMinToMaxLabel = null!, _AppVer = null!,
        _ResVer = null!;

    /// <summary>Seconds since the last measurement of the speed; 0 in the frame that measures it.</summary>
    private float _perSecondTimer;

    /// <summary>
    /// Downloaded bytes at the last measurement; 0 means that refreshProgress has yet to take a
    /// starting value.
    /// </summary>
    private long _oldProgressValue;

    /// <summary>In KiB a second.</summary>
    private int _speed;

    /// <summary>
    /// _total stays 0 until the manager reports an amount to preload; _progress is in percent, not
    /// a fraction.
    /// </summary>
    private float _total, _progress;

    /// <summary>True when the game is about to start; the screen is no longer updated then.</summary>
    private bool _isGameStarting;

    /// <summary>
    /// This text stands from the start of a flow until refreshProgress receives a tip that replaces
    /// it.
    /// </summary>
    private static string TextOf(FlowEnum flow) => flow switch
    {
        FlowEnum.Flow0_4RemoteXml or FlowEnum.Flow0_5DownLoadObb => Texts.UpDateText30,
        FlowEnum.Flow1TransResource => Texts.UpDateText7 + Texts.UpDateText31,
        FlowEnum.Flow2LocalXml or FlowEnum.Flow3RemoteXml or FlowEnum.Flow4DownloadClient => Texts.UpDateText8,
        FlowEnum.Flow5DownloadBaseRes => Texts.UpDateText10,
        FlowEnum.Flow6ReleaseBaseRes => Texts.UpDateText11,
        FlowEnum.Flow7ExDownloadMapFile or FlowEnum.Flow8ExCheckResource or FlowEnum.Flow9RepairResource => Texts.UpDateText12 + Texts.UpDateText31,
        FlowEnum.Flow10DecompresseBundle => Texts.UpDateText14,
        FlowEnum.Flow11CheckBackDownloadResource => Texts.UpDateText15,
        _ => Texts.UpDateText16,
    };

    /// <summary>
    /// The paths must match the names in the form's template. Only the bar's image may be absent,
    /// since setProgress tests for it.
    /// </summary>
    private void FindWidgets()
    {
        _ProgressObj = Transform.Find("Progress")!.GameObject;
        _IOSReviewObj = Transform.Find("IOSReview")!.GameObject;
        _IOSStepLabel = FindUI<Text>("IOSReview/StepLabel")!;
        _StepLabel = FindUI<Text>("Progress/StepLabel")!;
        _Progress = FindUI<Image>("Progress/ForgroundBG");
        _PercentageLabel = FindUI<Text>("Progress/PercentageLabel")!;
        _ProgressMinToMaxLabel = FindUI<Text>("Progress/ProgressMinToMaxLabel")!;
        _AppVer = FindUI<Text>("AppVer")!;
        _ResVer = FindUI<Text>("ResVer")!;
    }

    private T? FindUI<T>(string path) where T : Component => Transform.Find(path).OrNull()?.Get<T>();

    private void UpdateUI(float delta)
    {
        if (_isGameStarting) return;
        // With 0.99 on the timer, a frame of 0.02 seconds sets it to exactly 0, the signal for
        // refreshProgress to measure. The excess is dropped, so a period is never shorter than a
        // second.
        _perSecondTimer = _perSecondTimer + delta >= 1 ? 0 : _perSecondTimer + delta;
        CheckDownloadingProgress(delta);
        if (Manager.Running()) refreshProgress();
    }

    private void refreshProgress()
    {
        if (Manager.CurrentFlow is null) return;
        Manager.GetDownloadInfo(out _, out var total, out var done, out var useDownload);
        Manager.GetFlowTip(out var tip, out var showProgress);
        // Bytes that were downloaded in an earlier run do not count for the speed.
        if (_oldProgressValue == 0) _oldProgressValue = done;
        // About a second lies between two measurements, so the difference counts as a rate: 512000
        // more bytes give 500. A byte count that shrinks gives 0, not a negative speed.
        if (_perSecondTimer == 0)
            (_speed, _oldProgressValue) = ((int)Math.Max(0, (done - _oldProgressValue) / 1024), done);
        // A total of 0 shows a full bar and avoids the division.
        setProgress(total > 0 ? (float)done / total : 1, _speed, useDownload);
        setProgressMinToMax(done, total, useDownload);
        // An empty tip leaves the text and the visibility of the bar as they are.
        if (tip.Length > 0) IOSHideProgressThisFlow(tip, !showProgress);
    }

    private void RefreshPreloadProgress()
    {
        if (!Manager.ShowPreloadPregress()) return;
        // The bar reaches 60 percent after 6 seconds and waits there for a total. The remaining 40
        // percent then follow the count: 50 of 200 give 60 + 40 * 50 / 200 = 70.
        if (_total == 0)
            (_progress, _total) = (Math.Min(PreloadStart, _progress + _speedPreload * Clock.Delta), Manager.GetPreloadTotal());
        else
            _progress = PreloadStart + (100 - PreloadStart) * Manager.GetPreloadedCount() / _total;
        setProgress(_progress / 100, 0, false);
    }

    /// <param name="percatage">From 0 to 1.</param>
    private void setProgress(float percatage, int speed, bool useDownload)
    {
        // Without the image, the percentage label is left unchanged too.
        if (_Progress == null) return;
        _Progress.FillAmount = percatage = Numbers.Clamp01(percatage);
        _PercentageLabel.Value = Format(useDownload ? "{0:F1}% ({1} kb/s)" : "{0:F1}%", percatage * 100f, speed);
    }

    /// <summary>
    /// The amount is capped at the maximum, and both are divided as floats to keep the fraction:
    /// 1572864 of 3145728 bytes give 1.50MB/3.00MB.
    /// </summary>
    private void setProgressMinToMax(long min, long max, bool useDownload) =>
        _ProgressMinToMaxLabel.Value = max != 0 && useDownload ? Format("{0:F2}MB/{1:F2}MB", Math.Min(min, max) / Megabyte, max / Megabyte) : "";

    /// <param name="bHide">Hides the bar and shows only the text.</param>
    private void IOSHideProgressThisFlow(string str, bool bHide)
    {
        _ProgressObj.SetActive(!bHide);
        _IOSReviewObj.SetActive(bHide);
        (bHide ? _IOSStepLabel : _StepLabel).Value = str;
    }

    /// <summary>
    /// This label lies inside the Progress object, so it is seen only while IOSHideProgressThisFlow
    /// shows the bar.
    /// </summary>
    private void setFlowLabel(string str) => _StepLabel.Value = str;
}
