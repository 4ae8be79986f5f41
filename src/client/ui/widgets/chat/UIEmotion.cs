using Common;

namespace Mirad;

/// <summary>Shows an emoticon on the image of the same object: one sprite, or several in turn.</summary>
public sealed class UIEmotion : Behaviour
{
    private static readonly Dictionary<int, UIEmotionData> emos = [];

    private EmotionType m_EmotionType;
    private List<float> m_TimeSpacings = [];
    private Sprite?[] m_Sprites = [];
    private Image? m_Image;
    private int m_EmotionID = -1;
    private int m_CurFrame;
    private float m_LastFrameTime;
    private bool m_IsPlay;

    /// <summary>-1 for none.</summary>
    public int emotionID
    {
        get => m_EmotionID;
        set
        {
            m_EmotionID = value;
            var data = value < 0 ? new UIEmotionData() : ReadUIEmo(value);
            // Loads the new sprites before the old ones are released, so that shared ones are not unloaded in between.
            Sprite?[] sprites = [.. data.imgs.Select(KivoUtils.LoadSprite)];
            ClearSprite();
            (m_EmotionType, m_Sprites, m_TimeSpacings) = (data.etype, sprites, data.spacings);
            Play();
        }
    }

    public RectTransform rectTransform => (RectTransform)Transform;

    private int m_SpriteCount => m_Sprites.Length;

    /// <summary>Reads each file only once, even if it is missing.</summary>
    public static UIEmotionData ReadUIEmo(int id) => emos.TryGetValue(id, out var known) ? known : emos[id] = UIEmotionData.Read(id);

    public void Play()
    {
        m_IsPlay = m_SpriteCount > 0 && m_EmotionType == EmotionType.Dynamic;
        if (m_SpriteCount > 0) Show(0);
    }

    public void Stop() => m_IsPlay = false;

    public void ClearSprite()
    {
        foreach (var sprite in m_Sprites) KivoUtils.ReleaseSprite(sprite);
        (m_Sprites, m_IsPlay) = ([], false);
    }

    protected override void OnCreated()
    {
        m_Image = Get<Image>();
        Play();
    }

    protected override void OnFrame()
    {
        if (!m_IsPlay) return;
        if (m_LastFrameTime >= m_TimeSpacings[m_CurFrame]) Show((m_CurFrame + 1) % m_SpriteCount);
        else m_LastFrameTime += Clock.Delta;
    }

    protected override void OnDestroyed() => ClearSprite();

    private void Show(int frame)
    {
        (m_CurFrame, m_LastFrameTime) = (frame, 0);
        if (m_Image != null) m_Image.Sprite = m_Sprites[frame];
    }
}
