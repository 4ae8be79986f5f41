/*
 * Runs a timed progress bar: InitProcess starts it, UpdateUI advances it each frame, and
 * HideProcess ends it, either from outside or when the time is up. The active state of m_uiPanel
 * tells whether a process is running.
 */
using System.Globalization;

namespace Mirad;

/// <summary>The progress bar for collecting something or reviving another player.</summary>
public sealed class CollectionProcess : BattleUIScene
{
    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Slider")] private readonly Slider m_processSlider = null!;
    [Child("Panel/Slider/Text")] private readonly Text _label = null!;
    [Child("Panel/Slider/Time")] private readonly Text m_text = null!;
    [Child("Panel/Slider/VfxTrans")] private readonly Transform m_collectVFXParent = null!;

    private VFXBase? m_collectVFX;
    private float m_totalTime, m_curTime;
    /// <summary>
    /// The tenths last written; -1 makes the first update write the text.
    /// </summary>
    private int _shownTenths;

    protected override void InitBattleUI()
    {
        _label.Value = Text("BranchAuto2717");
        m_uiPanel.SetActive(false);
    }

    public void InitProcess(float time)
    {
        // Stops the effect of a running process before its reference is overwritten.
        HideProcess();
        // Without a positive time the bar stays hidden, which also keeps UpdateUI from dividing by
        // zero.
        if (time <= 0) return;
        (m_totalTime, m_curTime, _shownTenths) = (time, 0, -1);
        m_uiPanel.SetActive(true);
        m_collectVFX = PlayVFX("Prefabs/VFX/UI/Fx_ui_caiji_glow", m_collectVFXParent);
        UpdateUI(0);
    }

    public void HideProcess()
    {
        StopVFX(ref m_collectVFX);
        m_uiPanel.SetActive(false);
    }

    public override void UpdateUI(float dt)
    {
        if (!m_uiPanel.ActiveSelf) return;
        // Capped at the total, so the slider ends at exactly 1 and the time left never turns
        // negative.
        m_curTime = MathF.Min(m_totalTime, m_curTime + dt);
        m_processSlider.Value = m_curTime / m_totalTime;
        // The text is set only when the shown tenth changes. With 0.5 of 2 seconds gone, 15 tenths
        // are left and the text is 1.5s.
        var tenths = (int)MathF.Round((m_totalTime - m_curTime) * 10);
        if (tenths != _shownTenths) m_text.Value = string.Create(CultureInfo.InvariantCulture, $"{tenths / 10f:N1}s");
        _shownTenths = tenths;
        // Nobody may tell that another player has stopped helping.
        if (m_curTime >= m_totalTime) HideProcess();
    }
}
