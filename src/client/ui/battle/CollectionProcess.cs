using System.Globalization;

namespace Mirad;

/// <summary>Runs while something is gathered or somebody is helped up.</summary>
public sealed class CollectionProcess : BattleUIScene
{
    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Slider")] private readonly Slider m_processSlider = null!;
    [Child("Panel/Slider/Text")] private readonly Text _label = null!;
    [Child("Panel/Slider/Time")] private readonly Text m_text = null!;

    private float m_totalTime, m_curTime;

    protected override void InitBattleUI()
    {
        _label.Value = Text("BranchAuto2717");
        m_uiPanel.SetActive(false);
    }

    public void InitProcess(float seconds)
    {
        (m_totalTime, m_curTime) = (seconds, 0);
        m_uiPanel.SetActive(seconds > 0);
    }

    public void HideProcess() => m_uiPanel.SetActive(false);

    public override void UpdateUI(float dt)
    {
        if (!m_uiPanel.ActiveSelf) return;
        m_curTime = MathF.Min(m_totalTime, m_curTime + dt);
        m_processSlider.Value = m_curTime / m_totalTime;
        m_text.Value = (m_totalTime - m_curTime).ToString("0.0", CultureInfo.InvariantCulture);
    }
}
