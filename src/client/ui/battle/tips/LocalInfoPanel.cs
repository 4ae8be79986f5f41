using Common;

namespace Mirad;

/// <summary>Short lines that rise and fade one after another.</summary>
public sealed class LocalInfoPanel : BattleUIScene
{
    private const float Gap = 0.2f, Rise = 140 / 1.5f, Begin = -30, FadeHeight = 75, End = 110;

    [Child("Panel/Group")] private readonly GameObject m_gridGroup = null!;
    [Child("Panel/Group/Item")] private readonly GameObject m_item = null!;

    private readonly List<Text> m_tipList = [];
    private readonly Stack<Text> m_popTipsPool = [];
    private readonly Queue<string> m_queueStr = [];
    private float m_frameNum = Gap;

    protected override void InitBattleUI() => m_item.SetActive(false);

    public void PopTip(string? text)
    {
        if (!string.IsNullOrEmpty(text)) m_queueStr.Enqueue(text);
    }

    public override void UpdateUI(float time)
    {
        m_frameNum += time;
        if (m_frameNum >= Gap && m_queueStr.TryDequeue(out var text))
        {
            m_frameNum = 0;
            m_tipList.Add(Begins(text));
        }
        for (var i = m_tipList.Count - 1; i >= 0; i--)
        {
            var line = m_tipList[i];
            var place = line.RectTransform;
            place.AnchoredPosition += new Vector2(0, Rise * time);
            var height = place.AnchoredPosition.y;
            line.Tint = new Color(1, 1, 1, 1 - Numbers.Clamp01((height - FadeHeight) / (End - FadeHeight)));
            if (height < End) continue;
            m_tipList.RemoveAt(i);
            line.GameObject.SetActive(false);
            m_popTipsPool.Push(line);
        }
    }

    private Text Begins(string text)
    {
        if (!m_popTipsPool.TryPop(out var line)) line = EngineObject.Clone(m_item, m_gridGroup.Transform).Get<Text>()!;
        line.Value = text;
        line.RectTransform.AnchoredPosition = new Vector2(0, Begin);
        line.GameObject.SetActive(true);
        return line;
    }
}
