namespace VoIP.Core;

/// <summary>Caches the clips of the last few messages, since players often replay them.</summary>
public static class VoIPAudioManager
{
    private const int MaxClipCount = 5;

    // Oldest first.
    private static readonly OrderedDictionary<string, SoundClip> m_ClipPool = [];

    /// <param name="samples">The total of all channels.</param>
    public static SoundClip GetOrCreateAudioClip(string tag, int samples, int channels, int frequency)
    {
        var frames = samples / channels;
        if (m_ClipPool.TryGetValue(tag, out var known) && known != null && known.Channels == channels && known.SampleCount == frames)
            return known;
        if (m_ClipPool.ContainsKey(tag))
            Drop(m_ClipPool.IndexOf(tag));
        else if (m_ClipPool.Count == MaxClipCount)
            Drop(0);
        return m_ClipPool[tag] = SoundClip.Create("VoiceChat_" + tag, new float[frames * channels], channels, frequency);
    }

    private static void Drop(int index)
    {
        EngineObject.Destroy(m_ClipPool.GetAt(index).Value);
        m_ClipPool.RemoveAt(index);
    }
}
