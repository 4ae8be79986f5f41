namespace Mirad;

// A narration, written letter by letter.
public sealed partial class CinematicPanel
{
    [Child("Aside/Text", Optional = true)] private Text? m_asideText = null;
    [Child("Aside/Text", Optional = true)] private TypewriterEffect? m_asideEffect = null;

    private readonly Queue<string> m_asideTextIndex = [];
    private float _asideWait;

    /// <summary>False when there is no text or no text field; the end action is then never called.</summary>
    /// <param name="keys">Text keys, separated by commas.</param>
    /// <param name="interval">Frames for each letter.</param>
    /// <param name="vposition">Measured downwards from the top.</param>
    /// <param name="waitTime">Seconds for which each text stays once it is complete.</param>
    public bool ShowASide(string keys, TextAnchor alignment, int interval, float hposition, float vposition, float width, int fontSize,
        float waitTime, EndAction? endAction)
    {
        if (keys.Length == 0 || m_asideText == null || m_asideEffect == null) return false;
        m_asideTextIndex.Clear();
        foreach (var key in keys.Split(',')) m_asideTextIndex.Enqueue(key);
        Show(m_asideText, true);
        (m_asideText.Size, m_asideText.Anchor) = (fontSize, alignment);
        var place = m_asideText.RectTransform;
        place.AnchorMin = place.AnchorMax = place.Pivot = new(alignment switch { TextAnchor.UpperLeft => 0, TextAnchor.UpperRight => 1, _ => 0.5f },
            1);
        place.SizeDelta = place.SizeDelta with { x = width };
        place.AnchoredPosition = new(hposition, -vposition);
        m_asideEffect.SetValue("", interval);
        (m_endAction, _asideWait) = (endAction, waitTime);
        Begin(ECinematicPanelType.Aside);
        return true;
    }

    /// <summary>Doesn't call the end action.</summary>
    public void StopAside()
    {
        m_asideTextIndex.Clear();
        Show(m_asideText, false);
        Stop();
    }

    private void UpdateAside()
    {
        switch (m_state)
        {
            case ECinematicPanelState.Init when m_asideTextIndex.TryDequeue(out var key):
                m_asideEffect!.SetTypewriterContent(TextOf(key).Replace("\\n", "\n"));
                (m_time, m_state) = (_asideWait, ECinematicPanelState.Show);
                break;
            case ECinematicPanelState.Show:
                if ((IsTouched || m_asideEffect!.IsFinish) && (m_time -= Clock.Delta) <= 0)
                    m_state = ECinematicPanelState.Init;
                break;
            default:
                StopAside();
                CallEndAction();
                break;
        }
    }
}
