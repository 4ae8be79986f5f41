/*
 * Matches sounds by the name of the clip in their source: a path matches when it contains that
 * name, a prefix when the name begins with it. The path, prefix and stop-all variants hand what
 * they find to the overload that takes a source. A sound that is still loading can't be found by
 * its clip, so its path is struck from m_loadingClip instead, and the callback in LoadAudio then
 * doesn't play it.
 */
namespace Mirad;

/// <summary>Finds and stops sounds by their file name, including those whose file is still loading.</summary>
public sealed partial class SFXManager
{
    public void StopSound(SoundSource? source)
    {
        if (source == null) return;
        // A clip that finishes loading later would otherwise still start here; LoadAudio plays it
        // only if the reservation is intact.
        SFXSystem.Instance.CancelReservation(source);
        source.Stop();
        // The pool counts a looping source as taken even when it is silent, so it could not be
        // reused with the flag set.
        source.Loop = false;
    }

    public SoundSource? StopSound(string? path)
    {
        if (string.IsNullOrEmpty(path)) return null;
        m_loadingClip.Remove(path);
        var source = FindByPath(path);
        StopSound(source);
        return source;
    }

    public void StopSoundByPrefixName(string? prefixName)
    {
        if (string.IsNullOrEmpty(prefixName)) return;
        m_loadingClip.RemoveAll(path => Path.GetFileName(path).StartsWith(prefixName, StringComparison.Ordinal));
        foreach (var source in SFXSystem.Instance.Sources)
        {
            if (NameOf(source)?.StartsWith(prefixName, StringComparison.Ordinal) == true) StopSound(source);
        }
    }

    public void StopAllSound()
    {
        foreach (var source in SFXSystem.Instance.Sources)
        {
            if (source != MusicSource) StopSound(source);
        }
    }

    public void StopMusic()
    {
        if (MusicSource != null) MusicSource.Stop();
    }

    public bool IsPlayMusic(string? path) =>
        !string.IsNullOrEmpty(path) && MusicSource != null && MusicSource.IsPlaying && NameOf(MusicSource) is { } name && path.Contains(name);

    public bool IsPlaySoundByPrefix(string? prefix) =>
        !string.IsNullOrEmpty(prefix) && Find(name => name.StartsWith(prefix, StringComparison.Ordinal), playing: true) != null;

    public bool IsPlayingSound(string? name) => !string.IsNullOrEmpty(name) && Find(clip => clip == name, playing: true) != null;
    public bool IsLoopSound(SoundSource? audioSource) => audioSource != null && SFXSystem.Instance.Sources.Contains(audioSource) && audioSource.Loop;
    public bool IsLoopSound(string? path) => !string.IsNullOrEmpty(path) && IsLoopSound(FindByPath(path));

    private static string? NameOf(SoundSource source) => source != null && source.Clip != null ? source.Clip.Name : null;

    // An idle source keeps its last clip, so it comes last. A loop comes first, since nothing else would end it.
    private static SoundSource? FindByPath(string path) =>
        Find(path.Contains, playing: true, loops: true) ?? Find(path.Contains, playing: true) ?? Find(path.Contains);

    /// <summary>
    /// Returns the first match in pool order; playing and loops narrow the search only when true.
    /// </summary>
    private static SoundSource? Find(Predicate<string> named, bool playing = false, bool loops = false)
    {
        foreach (var source in SFXSystem.Instance.Sources)
        {
            if (NameOf(source) is { } name && named(name) && (!playing || source.IsPlaying) && (!loops || source.Loop)) return source;
        }
        return null;
    }
}
