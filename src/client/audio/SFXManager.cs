namespace Mirad;

/// <summary>Sounds and music.</summary>
public partial class SFXManager : Singleton<SFXManager>
{
    public void Update(float deltaTime) => Unbuilt.Report();
    public void PlayMusic(string path, bool loop) => Unbuilt.Report();
    public void StopSoundByPrefixName(string prefixName) => Unbuilt.Report();
    public void StopMusic() => Unbuilt.Report();
    public void SetSoundEnable(bool enable) => Unbuilt.Report();
    public void SetMusicEnable(bool enable) => Unbuilt.Report();
    public void SetSoundVolume(float volume) => Unbuilt.Report();
    public void SetMusicVolume(float volume) => Unbuilt.Report();

    public bool IsPlaySoundByPrefix(string prefix)
    {
        Unbuilt.Report();
        return false;
    }

    public SoundSource? Play2DSound(string path, bool loop = false, float delay = 0, bool sync = true, ESoundType type = ESoundType.EST_MP3)
    {
        Unbuilt.Report();
        return null;
    }
    public void LoadSFXData() => Unbuilt.Report();
    public void ReleaseAllSource() => Unbuilt.Report();
    public SoundSource? Play3DSound(string path, Vector3 position, bool loop = false, float delay = 0) => Unbuilt.Report<SoundSource?>();
    public void StopSoundByPrefix(string prefix) => Unbuilt.Report();

    /// <summary>Where sounds are heard.</summary>
    public void MoveListener(Vector3 position) => Unbuilt.Report();
}
