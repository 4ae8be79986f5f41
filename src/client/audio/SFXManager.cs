/*
 * Starts sounds on pooled sources. A request is first checked against the switches, the path and,
 * for sounds at a point, the limit of its type; then it takes a source from SFXSystem. With a
 * cached clip the source starts at once, otherwise LoadAudio reserves it and starts it from a
 * callback, so a returned source may still be waiting for its clip. Both ways end in Play. Music
 * loads synchronously and keeps a source of its own. Update has to run regularly, since it takes
 * finished sounds out of the limit count.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Common;

namespace Mirad;

/// <summary>Plays sounds and music by their file path. Returns null when a request is refused.</summary>
public sealed partial class SFXManager : Singleton<SFXManager>
{
    private const string InterfaceSounds = "Sounds/UI/";
    private const float EverywhereSpread = 180;

    private readonly record struct PlayingAudioClip(SoundSource m_source, ESoundLimitType m_type);

    private readonly List<PlayingAudioClip> m_playingList = [];
    /// <summary>
    /// Indexed by ESoundLimitType. The 0 for None blocks nothing, because CheckLimit returns before
    /// reading it.
    /// </summary>
    private readonly int[] m_limitCount = [0, 4, 4];
    private float m_3dDistance = 10;
    private float m_soundVolume = 0.5f, m_musicVolume = 0.5f;
    private bool _soundOn = true, _isMuted;

    public SoundSource? MusicSource { get; private set; }
    public float MusicVolume => m_musicVolume;
    public bool SoundEnable => _soundOn && !_isMuted;
    public bool MusicEnable { get; private set; } = true;

    /// <param name="path">Without extension; "*name" is a UI sound.</param>
    /// <param name="delay">Seconds.</param>
    public SoundSource? Play2DSound(string? path, bool loop = false, float delay = 0, bool sync = true, ESoundType type = ESoundType.EST_MP3)
    {
        if (IsRefused(loop) || !IsPath(path)) return null;
        // "*click" becomes "Sounds/UI/click". This comes before the cache lookup, because clips
        // are cached under the full path.
        if (path[0] == '*') path = path.Replace("*", InterfaceSounds);
        var source = SFXSystem.Instance.GetFreeSource();
        if (FindCacheAudio(path) is { } clip) PrepairNoDecaySound(source, clip, m_soundVolume, loop, delay);
        else LoadFlat(path, type, source, loop, delay);
        return source;
    }

    /// <summary>A sound that follows an object.</summary>
    public SoundSource? Play3DSound(string? path, Transform bindTransform, bool loop = false, float delay = 0, bool sync = true,
        ESoundType type = ESoundType.EST_MP3)
    {
        if (IsRefused(loop) || !IsPath(path)) return null;
        var source = SFXSystem.Instance.GetFreeSource(bindTransform);
        if (FindCacheAudio(path) is { } clip) PrepairDecaySound(source, clip, loop, delay, ESoundLimitType.None);
        else LoadBound(path, type, source, loop, delay);
        return source;
    }

    /// <summary>Plays a sound at a point of the world, unless too many sounds of its type are playing.</summary>
    public SoundSource? Play3DSound(string? path, Vector3 pos, bool loop = false, float delay = 0, bool sync = true,
        ESoundType type = ESoundType.EST_MP3, ESoundLimitType limit = ESoundLimitType.None)
    {
        // The limit is checked before a source is taken, so a refused sound leaves the pool
        // untouched.
        if (IsRefused(loop) || !IsPath(path) || !CheckLimit(limit)) return null;
        var source = SFXSystem.Instance.GetFreeSource(pos);
        if (FindCacheAudio(path) is { } clip) PrepairDecaySound(source, clip, loop, delay, limit);
        else LoadAtPoint(path, type, source, loop, delay, limit);
        return source;
    }

    public SoundSource? PlayMusic(string? path, bool loop)
    {
        if (!MusicEnable || !IsPath(path)) return null;
        // The source is kept between tracks, and the pool never hands it out for other sounds
        // while it is held here.
        if (MusicSource == null) MusicSource = SFXSystem.Instance.GetFreeSource();
        MusicSource.Transform.LocalPosition = Vector3.Zero;
        // If the clip can't be loaded, the source is left as it is, so earlier music plays on.
        if (FindOrLoad(path, ESoundType.EST_MP3) is { } clip)
            PrepairNoDecaySound(MusicSource, clip, HeardMusic, loop, 0);
        return MusicSource;
    }

    /// <summary>Starts a prepared source, at the end of this frame at the earliest.</summary>
    /// <param name="delay">Seconds.</param>
    public void PlayDelayed(SoundSource? source, float delay)
    {
        if (source != null) Root.coro!.StartTask(AtEndOfFrame());

        IEnumerator AtEndOfFrame()
        {
            yield return Wait.EndOfFrame;
            // Checked again because the source may have been destroyed during the wait. A negative
            // delay counts as 0.
            if (source != null) source.PlayDelayed(Math.Max(0, delay));
        }
    }

    // Separate methods, so that the closure is only allocated when the clip has to be loaded.
    private void LoadFlat(string path, ESoundType type, SoundSource source, bool loop, float delay) =>
        LoadAudio(path, type, clip => PrepairNoDecaySound(source, clip, m_soundVolume, loop, delay), source);

    private void LoadBound(string path, ESoundType type, SoundSource source, bool loop, float delay) =>
        LoadAudio(path, type, clip => PrepairDecaySound(source, clip, loop, delay, ESoundLimitType.None), source);

    private void LoadAtPoint(string path, ESoundType type, SoundSource source, bool loop, float delay, ESoundLimitType limit) =>
        LoadAudio(path, type, clip => PrepairDecaySound(source, clip, loop, delay, limit), source);

    /// <summary>
    /// Null, empty and one-character paths fail, so a lone "*" without a name is refused and
    /// callers may read path[0].
    /// </summary>
    private static bool IsPath([NotNullWhen(true)] string? path) => path?.Length > 1;

    /// <summary>
    /// With a limit of 4, three listed sounds let a fourth start (3 &lt; 4), while four refuse the
    /// fifth.
    /// </summary>
    private bool CheckLimit(ESoundLimitType limit)
    {
        if (limit == ESoundLimitType.None) return true;
        var heard = 0;
        foreach (var (_, type) in m_playingList)
        {
            if (type == limit) heard++;
        }
        return heard < m_limitCount[(int)limit];
    }

    private void PrepairNoDecaySound(SoundSource source, SoundClip clip, float volume, bool loop, float delay)
    {
        if (source == null) return;
        source.SpatialBlend = 0;
        Play(source, clip, volume, loop, delay);
    }

    private void PrepairDecaySound(SoundSource source, SoundClip clip, bool loop, float delay, ESoundLimitType limit)
    {
        // The callback of a load can arrive after the object that carried the source was
        // destroyed.
        if (source == null) return;
        // 0 plays the sound flat, 1 places it in the world; in the skill editor distance has no
        // effect.
        source.SpatialBlend = ClientProxy.UseSkillEditor ? 0 : 1;
        source.RollOff = RollOff.Linear;
        source.MaxDistance = m_3dDistance;
        // Loops are not counted, so a long-running one doesn't use up a place of its type.
        if (limit != ESoundLimitType.None && !loop) m_playingList.Add(new(source, limit));
        Play(source, clip, m_soundVolume, loop, delay);
    }

    /// <summary>
    /// A pooled source still has the settings of its last sound, so each of them is set anew before
    /// it starts.
    /// </summary>
    private void Play(SoundSource source, SoundClip clip, float volume, bool loop, float delay)
    {
        source.Clip = clip;
        // Evaluated at the start and not at the request, since the switches may have changed while
        // the clip was loading.
        source.Mute = IsSilent(source);
        source.Loop = loop;
        source.Volume = volume;
        source.Spread = EverywhereSpread;
        source.Doppler = 0;
        source.PlayDelayed(delay);
    }

    public void Update(float deltaTime) => m_playingList.RemoveAll(static playing => playing.m_source == null || !playing.m_source.IsPlaying);

    /// <summary>Moves the listener.</summary>
    public void MoveListener(Vector3 position)
    {
        SFXSystem.Instance.Transform.Position = position;
        SFXSystem.Instance.Transform.Rotation = Quaternion.Identity;
    }

    /// <summary>
    /// Switching off silences running sounds without stopping them, so those still playing are
    /// heard again when it is switched on. New sounds, loops included, are refused meanwhile. Each
    /// call also rereads the setup tables.
    /// </summary>
    public void SetSoundEnable(bool isEnable)
    {
        _soundOn = isEnable;
        SilenceSources();
        InitParam();
    }

    /// <summary>
    /// A missing entry leaves the current value in place, at first a range of 10 and four sounds
    /// per type.
    /// </summary>
    private void InitParam()
    {
        if (globalSetupData.Get("Sound3DRange") is { } range) m_3dDistance = range.Param;
        // Only the first row counts and needs at least two values: [6, 3] allows six SkillNormal
        // and three Hit sounds.
        if (globalSetupTextData.Get("SoundLimitCount")?.Param2 is not [{ Count: >= 2 } limits, ..]) return;
        m_limitCount[(int)ESoundLimitType.SkillNormal] = limits[0];
        m_limitCount[(int)ESoundLimitType.Hit] = limits[1];
    }

    /// <summary>Takes effect with the next music; music that is playing continues.</summary>
    public void SetMusicEnable(bool isEnable) => MusicEnable = isEnable;

    /// <summary>Applies to sounds that start from now on.</summary>
    public void SetSoundVolume(float value) => m_soundVolume = value;

    /// <summary>
    /// Stores the chosen volume even while muted; the source then gets 0 until Mute(false) applies
    /// the stored value.
    /// </summary>
    public void SetMusicVolume(float value)
    {
        m_musicVolume = value;
        if (MusicSource != null) MusicSource.Volume = HeardMusic;
    }

    /// <summary>
    /// Muting reaches music through its volume, because IsSilent exempts the music source.
    /// </summary>
    private float HeardMusic => _isMuted ? 0 : m_musicVolume;

    /// <summary>Mutes the game temporarily, independent of its settings.</summary>
    public void Mute(bool mute)
    {
        // Calls don't nest: one Mute(false) ends any number of Mute(true).
        if (_isMuted == mute) return;
        _isMuted = mute;
        SilenceSources();
        // The value is unchanged; the call only passes HeardMusic to the source, for example 0 on
        // muting and 0.5 again afterwards.
        SetMusicVolume(m_musicVolume);
    }

    // Loops continue silently, because whoever started them won't do so again.
    private void SilenceSources()
    {
        foreach (var source in SFXSystem.Instance.Sources)
        {
            // A source destroyed along with its object stays listed until the pool next searches
            // for a free one.
            if (source != null) source.Mute = IsSilent(source);
        }
    }

    // A loop that starts during a voice message is heard after it.
    private bool IsRefused(bool loop) => !_soundOn || _isMuted && !loop;

    /// <summary>
    /// The sound setting doesn't affect music, which has its own switch in MusicEnable.
    /// </summary>
    private bool IsSilent(SoundSource source) => !SoundEnable && source != MusicSource;
}
