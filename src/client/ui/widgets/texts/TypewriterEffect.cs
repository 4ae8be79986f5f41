namespace Mirad;

/// <summary>Shows a text letter by letter. Coloured words appear at once, so that no incomplete tag is visible.</summary>
public sealed class TypewriterEffect : Behaviour
{
    private const string ColorEnd = "</color>";

    private Text? m_Text;
    private string m_Content = "";
    private int m_DisplayLength;
    private int m_UpdateInterval = 1;
    // Since the last letter.
    private int _frames;
    private bool m_IsFinish;

    /// <summary>True if the whole text is shown.</summary>
    public bool IsFinish => m_IsFinish;

    /// <param name="interval">Frames per letter.</param>
    public void SetValue(string content, int interval = 1)
    {
        SetTypewriterContent(content);
        SetTypewriterInterval(interval);
    }

    public void SetTypewriterInterval(int interval) => m_UpdateInterval = Math.Max(1, interval);

    public void SetTypewriterContent(string content)
    {
        // The text component is found here, because a panel may set the text before the object is active.
        if ((m_Text = Get<Text>()) == null) return;
        m_Text.Value = "";
        m_Content = content ?? "";
        m_DisplayLength = 0;
        m_IsFinish = false;
    }

    public void JumpToEnd()
    {
        if (!m_IsFinish && m_Text != null) m_Text.Value = m_Content;
        m_IsFinish = true;
    }

    protected override void OnCreated()
    {
        m_Text = Get<Text>();
        m_IsFinish |= m_Text == null;
    }

    protected override void OnFrame()
    {
        for (_frames += GameSceneManager.Instance.UsualFrames(Clock.Delta); _frames >= m_UpdateInterval; _frames -= m_UpdateInterval)
            ShowNext();
    }

    private void ShowNext()
    {
        if (m_IsFinish) return;
        if (m_DisplayLength > m_Content.Length)
        {
            m_IsFinish = true;
            return;
        }
        if (m_DisplayLength > 0 && m_Content[m_DisplayLength - 1] == '<')
        {
            var end = m_Content.IndexOf(ColorEnd, m_DisplayLength, StringComparison.Ordinal);
            if (end >= 0) m_DisplayLength = end + ColorEnd.Length;
        }
        m_Text!.Value = m_Content[..m_DisplayLength];
        m_DisplayLength++;
    }
}
