namespace Mirad;

/// <summary>Loads clips and caches them until the scene changes; common ones are kept longer.</summary>
public sealed partial class SFXManager
{
    private sealed class CacheAudioClip
    {
        public SoundClip? m_clip;
        public ESoundType m_type = ESoundType.EST_MP3;
        public bool m_isCommon;
        public int m_lifeTime; // How many more scene changes the clip stays cached for.
    }

    private readonly Dictionary<string, CacheAudioClip> m_clipCache = [];
    private readonly List<string> m_loadingClip = [];

    /// <summary>Preloads a clip.</summary>
    public void SyncPrepareSFX(string? path, ESoundType type, bool isCommon)
    {
        if (string.IsNullOrEmpty(path) || m_clipCache.ContainsKey(path)) return;
        if (SyncLoadAudio(path, type) is { } clip)
            m_clipCache[path] = new() { m_clip = clip, m_type = type, m_isCommon = isCommon };
    }

    /// <summary>Does nothing: a skill's sounds are only loaded when they are first played.</summary>
    public void PrepareSFX(string? path, ESoundType type, bool isCommon) { }

    /// <summary>Queues a clip for <see cref="LoadSFXData"/>.</summary>
    public void CacheSFXData(string? path, ESoundType type, bool isCommon, int lifeTime)
    {
        if (IsPath(path))
            m_clipCache.TryAdd(path, new() { m_type = type, m_isCommon = isCommon, m_lifeTime = lifeTime });
    }

    /// <summary>Loads every queued clip that isn't cached yet.</summary>
    public void LoadSFXData()
    {
        foreach (var (path, entry) in m_clipCache)
        {
            if (entry.m_clip == null) entry.m_clip = SyncLoadAudio(path, entry.m_type);
        }
    }

    /// <summary>Releases the clips that only the previous scene needed.</summary>
    public void ReleaseAllSource()
    {
        m_playingList.Clear();
        SFXSystem.Instance.Release(kept: MusicSource);
        foreach (var (path, entry) in m_clipCache)
        {
            if (entry.m_isCommon || entry.m_lifeTime-- > 0) continue;
            m_clipCache.Remove(path);
            if (entry.m_clip != null) EngineObject.Destroy(entry.m_clip);
        }
    }

    private SoundClip? FindCacheAudio(string path)
    {
        if (!m_clipCache.TryGetValue(path, out var entry)) return null;
        if (entry.m_clip != null) return entry.m_clip;
        m_clipCache.Remove(path);
        return null;
    }

    private SoundClip? FindOrLoad(string path, ESoundType type)
    {
        if (FindCacheAudio(path) is { } known) return known;
        var clip = SyncLoadAudio(path, type);
        if (clip != null) m_clipCache[path] = new() { m_clip = clip, m_type = type };
        return clip;
    }

    /// <summary>Calls back once the clip is loaded, unless the sound was stopped in the meantime.</summary>
    /// <param name="source">The source that will play the clip; it stays reserved until then.</param>
    private void LoadAudio(string path, ESoundType type, Action<SoundClip> play, SoundSource source)
    {
        m_loadingClip.Add(path);
        SFXSystem.Instance.Reserve(source, play);
        ResourcesManager.sharedInstance.AsyncLoadAsset(path, Extension(path, type), (asset, _) =>
        {
            var isWanted = SFXSystem.Instance.EndReservation(source, play) & m_loadingClip.Remove(path);
            if (asset is not SoundClip clip) return;
            var isFirst = m_clipCache.TryAdd(path, new() { m_clip = clip, m_type = type });
            // A file that is requested several times at once is played once.
            if (isWanted && (isFirst || !IsPlayingSound(clip.Name))) play(clip);
        });
    }

    private static SoundClip? SyncLoadAudio(string path, ESoundType type) =>
        ResourcesManager.sharedInstance.SyncLoadAsset(path, Extension(path, type)) as SoundClip;

    // The callers don't know how a sound was saved, and the catalogue may list all of them with the same extension.
    private static string Extension(string path, ESoundType type)
    {
        var (own, other) = type == ESoundType.EST_MP3 ? (AssetsUtils.m_extMp3, AssetsUtils.m_extWav) : (AssetsUtils.m_extWav, AssetsUtils.m_extMp3);
        return !IsListed(own) && IsListed(other) ? other : own;

        bool IsListed(string extension) =>
            ResourcesManager.sharedInstance.DicFileClasses.ContainsKey(ResourcesUtils.GetAssetFullPath(path, extension));
    }
}
