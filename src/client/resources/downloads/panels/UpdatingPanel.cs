/*
 * Shows the start-up progress as a bar with a text and an effect at the bar's end.
 * MaskStartLoadingPanel loads the effect and empties the bar; SetProgress and AddProgress then
 * move both. The fill of the bar image is the only record of the progress, so GetProgress reads it
 * back from there. Close destroys the effect and removes the panel.
 */
using Common;

namespace Mirad;

/// <summary>The progress of the start-up.</summary>
public sealed class UpdatingPanel : UIScene
{
    private const string EffectPath = "Default/UI/Prefabs/Fx_UI_jiemian_loading";

    private Text? m_updateNum;
    private Image? m_progress;
    private GameObject? m_vfx;
    private float m_VfxStartPoint;
    private float m_VfxDistance;

    /// <summary>From 0 to 1. The effect moves along with the end of the bar.</summary>
    public void SetProgress(float progress)
    {
        if (m_progress == null) return;
        m_progress.FillAmount = progress;
        // The effect is optional: if its template didn't load, the bar works without it.
        if (m_vfx == null) return;
        m_vfx.SetActive(progress < 1f);
        var position = m_vfx.Transform.LocalPosition;
        m_vfx.Transform.LocalPosition = new(m_VfxStartPoint + m_VfxDistance * progress, position.y, position.z);
    }

    /// <summary>
    /// Capped at a full bar: 0.95 plus 0.1 gives 1.
    /// </summary>
    public void AddProgress(float progressUpdate) => SetProgress(Math.Min(1f, GetProgress() + progressUpdate));

    /// <summary>
    /// Without a bar the progress counts as complete.
    /// </summary>
    public float GetProgress() => m_progress != null ? m_progress.FillAmount : 1f;

    /// <summary>The text under the bar.</summary>
    public void SetUpdateTip(string num)
    {
        if (m_updateNum != null) m_updateNum.Value = num;
    }

    /// <summary>Shows the panel with an empty bar.</summary>
    public void MaskStartLoadingPanel()
    {
        // Comes before SetProgress, which places the loaded effect at the start of the bar.
        LoadVfx();
        SetActive(true);
        SetProgress(0f);
        SetUpdateTip(TextManager.Instance.GetStringByName("InitClient"));
    }

    public void Close()
    {
        EngineObject.Destroy(m_vfx);
        m_vfx = null;
        SinglePanelManger.Instance.Remove<UpdatingPanel>();
    }

    public override void OnSceneChangedRefresh() => SetRawImageTexture("Image", AssetsPathManager.DefaultLoadingImage, false, true);

    protected override void OnCreated()
    {
        base.OnCreated();
        m_updateNum = GetChildComponent<Text>("UpdateNum");
        m_progress = GetChildComponent<Image>("ProgressBar/BarProgress");
        if (GetChildComponent<Text>("Button/Text") is { } label)
            label.Value = TextManager.Instance.GetStringByName("FaceBookHomePageName");
        if (GetChildComponent<Button>("Button") is { } fbBtn)
            fbBtn.Clicked.Add(() => PlatformInterface.OpenUrlByBrowser(TextManager.Instance.GetStringByName("FaceBookHomePage")));
        if (GetChild("VersionInfo") is { } version) version.SetActive(false);
    }

    private void LoadVfx()
    {
        if (m_progress == null) return;
        if (ResourcesManager.sharedInstance.SyncLoadAsset(EffectPath, AssetsUtils.m_extPrefab) is GameObject template)
            m_vfx = EngineObject.Clone(template);
        if (m_vfx == null) return;
        KivoUtils.SetLayer(m_vfx.Transform, LayerUtils.UI3D, recursive: true);
        m_vfx.Transform.SetParent(m_progress.Transform, false);
        KivoUtils.Reset(m_vfx.Transform);
        var bar = (RectTransform)m_progress.Transform;
        m_VfxDistance = bar.Rect.Width;
        // Half a width to the left of the bar's position. With x at 0 and a width of 400 the
        // effect starts at -200, and a progress of 0.25 puts it at -100.
        m_VfxStartPoint = bar.LocalPosition.x - m_VfxDistance / 2f;
    }
}
