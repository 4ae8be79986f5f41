/*
 * Turns queued texts into rising lines, at most one per frame and spaced by m_time. PopTip only
 * fills the queue; UpdateUI moves the lines, starts the next text and switches the panel off when
 * nothing is left. Finished lines go from m_tipList to a pool, from which CreateFadeTip takes them
 * again.
 */
namespace Mirad;

/// <summary>Short texts that rise and fade one after the other. The panel is only enabled while it shows some.</summary>
public sealed class LocalInfoPanel : BattleUIScene
{
    /// <summary>The minimum time between two texts, in seconds.</summary>
    private const float m_time = 0.2f;

    [Child("Panel/Group")] private readonly Transform m_gridGroup = null!;
    [Child("Panel/Group/Item")] private readonly GameObject m_item = null!;

    private readonly List<FadeTip> m_tipList = [];
    private readonly Stack<FadeTip> m_popTipsPool = [];
    private readonly Queue<string> m_queueStr = [];
    /// <summary>
    /// Starts at the full interval, so the first text needn't wait.
    /// </summary>
    private float m_frameNum = m_time;

    protected override void InitBattleUI() => m_item.SetActive(false);

    public void PopTip(string? text)
    {
        if (!string.IsNullOrEmpty(text)) m_queueStr.Enqueue(text);
    }

    public void PopTip(List<string>? texts) => texts?.ForEach(PopTip);

    public override void UpdateUI(float time)
    {
        if (!active) return;
        // Runs backwards because ReleaseFadeTip removes the current line from the list.
        for (var i = m_tipList.Count - 1; i >= 0; i--)
        {
            m_tipList[i].Update(time);
            if (m_tipList[i].m_canDelete) ReleaseFadeTip(m_tipList[i]);
        }
        m_frameNum += time;
        if (m_frameNum >= m_time && m_queueStr.TryDequeue(out var text)) CreateFadeTip(text);
        if (m_tipList.Count == 0 && m_queueStr.Count == 0) active = false;
    }

    private void CreateFadeTip(string text)
    {
        m_frameNum = 0;
        if (!m_popTipsPool.TryPop(out var line)) line = new FadeTip(AddCopy(m_item, m_gridGroup));
        // Resets a pooled line before SetText makes it visible again.
        line.BeginMove();
        line.SetText(text);
        m_tipList.Add(line);
    }

    private void ReleaseFadeTip(FadeTip pop)
    {
        pop.Hide();
        m_tipList.Remove(pop);
        m_popTipsPool.Push(pop);
    }
}
