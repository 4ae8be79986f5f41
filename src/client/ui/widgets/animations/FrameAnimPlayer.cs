namespace Mirad;

/// <summary>Plays numbered sprites in the image on the same object, timed in frames.</summary>
public sealed class FrameAnimPlayer : Behaviour
{
    /// <summary>Additional frames for the last sprite.</summary>
    public short m_HideFrame;

    /// <summary>Frames per sprite.</summary>
    public short m_TimeSpace = 1;

    public List<Sprite>? m_Sprites;
    public bool m_OnlyOnce;

    private Image? m_Image;
    private string? m_SpriteCommonName;
    private int m_Index;
    private bool m_NeedPlay;

    /// <summary>The pause between two rounds, and the time that has passed of it, in seconds.</summary>
    private float m_timeInterval, m_runInterval;

    /// <summary>Plays the sprites whose names end in 01, 02 and so on. Missing ones are skipped.</summary>
    public void Init(string spriteCommonName, int maxIndex, int timeSpace = 1, int hideFrame = 0, bool onlyOnce = false)
    {
        var sprites = Enumerable.Range(1, Math.Clamp(maxIndex, 0, short.MaxValue))
            .Select(i => SpriteLoader.CreateSprite($"{spriteCommonName}{i:D2}", false)).OfType<Sprite>().ToList();
        ClearSprite(true);
        m_Sprites!.AddRange(sprites);
        (m_SpriteCommonName, m_TimeSpace, m_HideFrame, m_OnlyOnce) = (spriteCommonName, (short)timeSpace, (short)hideFrame, onlyOnce);
        (m_timeInterval, m_runInterval, m_Index, m_NeedPlay, Enabled) = (0, 0, 0, true, true);
    }

    /// <param name="sec">The pause between two rounds, in milliseconds. Reset by <see cref="Init"/>.</param>
    public void SetInterval(float sec) => m_timeInterval = m_runInterval = sec / 1000;

    public void StartPlay() => SetPlaying(true);

    public void Stop() => SetPlaying(false);

    public bool IsPlaying(string commonName) => m_NeedPlay && m_SpriteCommonName == commonName;

    public void ClearSprite(bool create)
    {
        // Sprites from the template were not loaded through the sprite loader, so they must not be released there.
        if (m_SpriteCommonName is not null) m_Sprites?.ForEach(SpriteLoader.ReleaseSprite);
        m_Sprites?.Clear();
        if (create) m_Sprites ??= [];
    }

    protected override void OnCreated()
    {
        m_Image = Get<Image>();
        if (m_Image != null) m_Image.Enabled = false;
        m_NeedPlay |= m_Sprites is not null && m_SpriteCommonName is null;
    }

    protected override void OnDestroyed() => ClearSprite(false);

    protected override void OnFrame()
    {
        if (m_Sprites is not { Count: > 0 } sprites) Enabled = false;
        else if (m_NeedPlay && m_Image != null) Step(m_Image, sprites);
    }

    private void Step(Image image, List<Sprite> sprites)
    {
        var framesEach = Math.Max(1, (int)m_TimeSpace);
        if (m_Index >= sprites.Count * framesEach + m_HideFrame)
        {
            (m_Index, m_runInterval) = (0, 0);
            if (m_OnlyOnce) Stop();
        }
        if (!m_NeedPlay) return;
        if (m_Index == 0 && m_runInterval < m_timeInterval)
        {
            m_runInterval += Clock.Delta;
            return;
        }
        image.Enabled = true;
        image.Sprite = sprites[Math.Min(m_Index++ / framesEach, sprites.Count - 1)];
    }

    private void SetPlaying(bool playing)
    {
        if (m_NeedPlay == playing) return;
        (m_NeedPlay, m_Index) = (playing, 0);
        if (m_Image != null) m_Image.Enabled = playing;
    }
}
