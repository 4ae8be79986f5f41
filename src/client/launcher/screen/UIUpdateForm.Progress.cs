using Launcher;
using Tamsik.Update.Flow;

namespace Tamsik.UpdateForm.Form;

// The bar and its labels.
public sealed partial class UIUpdateForm
{
    private const float Megabyte = 1 << 20;

    // While nobody knows how much there is to preload, the bar creeps up to here, by so much a second.
    private const float PreloadStart = 0.6f, _speedPreload = 0.1f;

    private GameObject _ProgressObj = null!;
    private GameObject _IOSReviewObj = null!;
    private Text _IOSStepLabel = null!;
    private Text _StepLabel = null!;
    private Image _Progress = null!;
    private Text _PercentageLabel = null!;
    private Text _ProgressMinToMaxLabel = null!;
    private Text _AppVer = null!;
    private Text _ResVer = null!;

    private float _perSecondTimer;
    private long _oldProgressValue;
    private float _preloaded;

    /// <summary>In KiB a second.</summary>
    private int _speed;

    private void FindWidgets()
    {
        _ProgressObj = Transform.Find("Progress")!.GameObject;
        _IOSReviewObj = Transform.Find("IOSReview")!.GameObject;
        _IOSStepLabel = FindUI<Text>("IOSReview/StepLabel");
        _StepLabel = FindUI<Text>("Progress/StepLabel");
        _Progress = FindUI<Image>("Progress/ForgroundBG");
        _PercentageLabel = FindUI<Text>("Progress/PercentageLabel");
        _ProgressMinToMaxLabel = FindUI<Text>("Progress/ProgressMinToMaxLabel");
        _AppVer = FindUI<Text>("AppVer");
        _ResVer = FindUI<Text>("ResVer");
    }

    private T FindUI<T>(string path) where T : Component => Transform.Find(path)!.GameObject.Get<T>()!;

    private void refreshProgress(BaseFlow flow, float delta)
    {
        var (total, done) = flow.GetCurDownInfo();
        MeasureSpeed(done, delta);
        ShowStep(flow.Tip is { Length: > 0 } tip ? tip : TextOf(flow.FlowType), total > 0);
        if (total <= 0)
            return;
        done = Math.Min(done, total);
        setProgress((float)done / total, flow.UseDownload);
        _ProgressMinToMaxLabel.Value = flow.UseDownload ? Format("{0:F2}MB/{1:F2}MB", done / Megabyte, total / Megabyte) : "";
    }

    private void MeasureSpeed(long done, float delta)
    {
        // What an earlier run left has not arrived in this second.
        if (_oldProgressValue == 0)
            _oldProgressValue = done;
        _perSecondTimer += delta;
        if (_perSecondTimer < 1)
            return;
        _speed = (int)Math.Max(0, (done - _oldProgressValue) / 1024 / _perSecondTimer);
        (_oldProgressValue, _perSecondTimer) = (done, 0);
    }

    private void RefreshPreloadProgress(int total)
    {
        _preloaded = total == 0
            ? Math.Min(PreloadStart, _preloaded + _speedPreload * Clock.Delta)
            : PreloadStart + (1 - PreloadStart) * Manager.PreloadedCount / total;
        setProgress(_preloaded, false);
    }

    private void setProgress(float part, bool useDownload)
    {
        _Progress.FillAmount = part;
        _PercentageLabel.Value = Format(useDownload ? "{0:F1}% ({1} kb/s)" : "{0:F1}%", part * 100f, _speed);
    }

    private void ShowStep(string text, bool hasBar)
    {
        _ProgressObj.SetActive(hasBar);
        _IOSReviewObj.SetActive(!hasBar);
        (hasBar ? _StepLabel : _IOSStepLabel).Value = text;
    }

    private static string TextOf(FlowEnum flow) => flow switch
    {
        FlowEnum.Flow0_4RemoteXml or FlowEnum.Flow0_5DownLoadObb => UpdateTexts.UpDateText30,
        FlowEnum.Flow1TransResource => UpdateTexts.UpDateText7 + UpdateTexts.UpDateText31,
        FlowEnum.Flow2LocalXml or FlowEnum.Flow3RemoteXml or FlowEnum.Flow4DownloadClient => UpdateTexts.UpDateText8,
        FlowEnum.Flow10DecompresseBundle => UpdateTexts.UpDateText14,
        _ => UpdateTexts.UpDateText12 + UpdateTexts.UpDateText31,
    };
}
