/*
 * Counts frames from Start on and publishes a new rate at the end of each interval, so the value
 * holds still in between.
 */
namespace Common;

/// <summary>Frames per second, measured over half a second.</summary>
public static class FPSCounter
{
    private const float m_updateInterval = 0.5f;
    private static float m_lastInterval;
    private static int m_frames;
    private static float m_fps;

    public static float fps => m_fps;

    public static void Start()
    {
        m_lastInterval = Clock.Time;
        m_frames = 0;
        m_fps = 0;
    }

    public static void Update()
    {
        m_frames++;
        var now = Clock.Time;
        if (now <= m_lastInterval + m_updateInterval) return;
        // Divides by the time really passed, not by 0.5: 31 frames in 0.51 seconds give about
        // 60.8.
        m_fps = m_frames / (now - m_lastInterval);
        m_frames = 0;
        m_lastInterval = now;
    }
}
