/*
 * Runs the boss banner through a waiting, a showing and an ending state. ShowBossAnimationUI fills
 * in the texts, loads the optional effect and starts the first delay; UpdateBossAnimationUI then
 * counts both delays down and finally calls StopBossAnimationUI. The state field is shared with
 * the aside and the dialogue, so the three can't run side by side.
 */
using Common;
using ZuzOzidi;

namespace Mirad;

// The banner with a boss's name and title.
public sealed partial class CinematicPanel
{
    [Child("BossUI", Optional = true)] private RectTransform? m_bossUIRoot = null;
    [Child("BossUI/Title", Optional = true)] private Text? m_bossUITitle = null;
    [Child("BossUI/Content", Optional = true)] private Text? m_bossUIContent = null;

    private float m_bossUITextDelayShowTime, m_bossUITextDelayDisappearTime;
    private uint m_bossVFXID;

    /// <param name="topColor">Red, green and blue up to 255, separated by "|".</param>
    /// <param name="delayShow">Seconds until the texts appear.</param>
    /// <param name="delayDisappear">Seconds for which they stay.</param>
    public void ShowBossAnimationUI(
        string vfxPath, string titleIndex, int titleSize, string contentIndex, int contentSize, string topColor, string downColor,
        float delayShow, float delayDisappear)
    {
        if (m_bossUIRoot == null) return;
        Show(m_bossUIRoot, true);
        if (vfxPath.Length > 0) PlayBossEffect(m_bossUIRoot, vfxPath);
        var (top, bottom) = (KivoUtils.ParseColor(topColor), KivoUtils.ParseColor(downColor));
        Write(m_bossUITitle, titleIndex, titleSize);
        Write(m_bossUIContent, contentIndex, contentSize);
        (m_bossUITextDelayShowTime, m_bossUITextDelayDisappearTime) = (delayShow, delayDisappear);
        Begin(ECinematicPanelType.BossAnimationUI);
        // Without a delay the texts appear at once and the state moves on to Show; otherwise they
        // stay disabled while the effect already plays.
        ShowBossTexts(delayShow <= 0);

        void Write(Text? label, string key, int size)
        {
            if (label == null) return;
            (label.Value, label.Size) = (TextOf(key), size);
            if (label.Get<TextGradientShadow>().OrNull() is { } shading)
                (shading.topColor, shading.bottomColor) = (top, bottom);
        }
    }

    private void PlayBossEffect(RectTransform banner, string path)
    {
        // Gives up when nothing was loaded or it has no transform; the banner then shows its texts
        // without an effect.
        if (VFXManager.Instance.Load(path, withRootPath: false) is not { transform: { } place } effect) return;
        effect.Play(true, true);
        effect.Tick(Clock.Delta);
        place.SetParent(banner.Find("VFXRoot").OrNull() ?? banner);
        place.Reset();
        // Cancels the canvas scale: at a scale of 2 the effect gets 0.5.
        place.LocalScale = Vector3.One / UIManager.Instance.GetCanvasScale();
        KivoUtils.SetLayer(place, banner.GameObject.Layer, recursive: true);
        m_bossVFXID = effect.id;
    }

    public void SetBossAnimationUIPos(float x, float y)
    {
        if (m_bossUIRoot != null) m_bossUIRoot.AnchoredPosition = new(x, y);
    }

    public void StopBossAnimationUI()
    {
        if (m_bossUITitle != null) m_bossUITitle.Value = "";
        if (m_bossUIContent != null) m_bossUIContent.Value = "";
        m_actived = false;
        if (m_bossVFXID != VFXBase.InvalidId) VFXManager.Instance.RemoveImmediate(m_bossVFXID);
        // Forgets the id, so that a second stop doesn't remove the effect again.
        m_bossVFXID = VFXBase.InvalidId;
    }

    /// <summary>
    /// Hiding leaves the state alone, so the wait in Init goes on.
    /// </summary>
    private void ShowBossTexts(bool show)
    {
        if (m_bossUITitle != null) m_bossUITitle.Enabled = show;
        if (m_bossUIContent != null) m_bossUIContent.Enabled = show;
        if (show) m_state = ECinematicPanelState.Show;
    }

    private void UpdateBossAnimationUI()
    {
        // With delays of 0.5 and 2, the texts come once 0.5 seconds are used up, stay for 2 more,
        // and the call after that stops the banner.
        if (m_state == ECinematicPanelState.Init) ShowBossTexts((m_bossUITextDelayShowTime -= Clock.Delta) <= 0);
        else if (m_state != ECinematicPanelState.Show) StopBossAnimationUI();
        else if ((m_bossUITextDelayDisappearTime -= Clock.Delta) <= 0) m_state = ECinematicPanelState.End;
    }
}
