/*
 * Fills a slider over a given time and then hides itself. InitProcess resets the times and shows
 * the bar, UpdateUI advances it by the time passed, and SecondUpdate rewrites the text less often.
 * Both updates do nothing while the bar is hidden.
 */
namespace Mirad;

/// <summary>A progress bar for a boss that teleports.</summary>
public sealed class BossTransferProcess : ActivityPanel
{
    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Slider")] private readonly Slider m_processSlider = null!;
    [Child("Panel/Slider/Time")] private readonly Text m_time = null!;
    [Child("Panel/Slider/Text")] private readonly Text m_text = null!;

    private float m_totalTime, m_curTime;
    private string m_textStr = "";

    protected override void InitBattleUI() => HideProcess();

    /// <param name="text">{0} stands for the seconds left. Empty for the default text.</param>
    public void InitProcess(float time, string? text)
    {
        (m_totalTime, m_curTime) = (time, 0);
        m_textStr = string.IsNullOrEmpty(text) ? Text("WildAuto_Desc51") : text;
        m_time.Value = "";
        m_processSlider.Value = 0;
        UpdateText();
        m_uiPanel.SetActive(true);
    }

    public void HideProcess() => m_uiPanel.SetActive(false);

    public override void UpdateUI(float time)
    {
        if (!m_uiPanel.ActiveSelf) return;
        // The cap keeps the slider from passing 1 and the seconds left from falling below 0.
        m_curTime = Math.Min(m_totalTime, m_curTime + time);
        // After 1 of 4 seconds the slider stands at 0.25. A total of 0 would divide by zero, so it
        // counts as full and the bar is hidden in the same call.
        m_processSlider.Value = m_totalTime > 0 ? m_curTime / m_totalTime : 1;
        if (m_curTime >= m_totalTime) HideProcess();
    }

    public override void SecondUpdate()
    {
        if (m_uiPanel.ActiveSelf) UpdateText();
    }

    private void UpdateText() => m_text.Value = LuaCallCS.Fill(m_textStr, Numbers.RoundHalfEven(m_totalTime - m_curTime));
}
