/*
 * Moves one reusable text upwards and fades it. LocalInfoPanel restarts it with BeginMove, updates
 * it each frame and hides it once m_canDelete is true.
 */
namespace Mirad;

/// <summary>A text that rises and finally fades out.</summary>
internal sealed class FadeTip(GameObject m_object)
{
    private const float Begin = -30, End = 110, RiseSeconds = 1.5f, FadeSeconds = 1, m_beginDeleteHeight = 75;

    private readonly RectTransform m_transform = (RectTransform)m_object.Transform;
    private readonly Text m_text = m_object.Transform.At<Text>("Text");
    private float _age, _faded;

    public bool m_canDelete => _faded >= FadeSeconds;

    public void SetText(string text)
    {
        m_text.Value = text;
        m_object.SetActive(true);
    }

    public void BeginMove()
    {
        // Clears what an earlier use left behind; Update(0) then restores the starting height and
        // full opacity.
        _age = _faded = 0;
        Update(0);
    }

    public void Update(float dt)
    {
        _age += dt;
        var height = Numbers.Lerp(Begin, End, Numbers.Clamp01(_age / RiseSeconds));
        // Height 75 is reached after 1.125 seconds, so fading overlaps the last part of the rise.
        if (height >= m_beginDeleteHeight) _faded += dt;
        m_transform.AnchoredPosition = new Vector2(0, height);
        m_text.Tint = new Color(1, 1, 1, 1 - Numbers.Clamp01(_faded / FadeSeconds));
    }

    public void Hide() => m_object.SetActive(false);
}
