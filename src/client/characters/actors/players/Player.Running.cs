using Mirad;
using ZuzOzidi;
using static Mirad.PathGirdData;

namespace VeRazov;

// Sounds and effects of the local player's steps. They depend on the ground, and on the mount or shape that walks.
public partial class Player
{
    // The effect for the current ground; one that finishes loading later may be out of date.
    private string m_runVFX = "", m_runSoundName = "";
    private uint m_runVFXID;

    public override void EnableMoveEffect(bool enable, Flag gridFlag)
    {
        AutoDungeonID = 0;
        if (!IsLocalPlayer()) return;
        if (m_runVFXID != 0) VFXManager.Instance.Remove(m_runVFXID);
        m_runVFXID = 0;
        m_runVFX = "";
        if (m_runSoundName.Length > 0) SFXManager.Instance.StopSound(m_runSoundName);
        m_runSoundName = "";
        if (!enable || CharacterSwitchData.Get(dataId) is not { } row) return;
        var (sound, effect) = IsInFlyState() ? FlySteps(row) : IsOnMount() ? (MountSteps(_mount.Row!, gridFlag), null) : Steps(row, gridFlag);
        PlayRunEffect(effect);
        if (string.IsNullOrEmpty(sound)) return;
        SFXManager.Instance.Play2DSound(sound, loop: true);
        m_runSoundName = sound;
    }

    private static bool InCity => GameSceneManager.Instance.IsCityScene;

    private static (string? Sound, string? Effect) FlySteps(CharacterSwitchData row) =>
        (InCity ? row.RunSoundCity_FLY : row.RunSound_FLY, row.RunVFX_FLY);

    private static (string? Sound, string? Effect) Steps(CharacterSwitchData row, Flag ground) => ground switch
    {
        Flag.WaterPath => (InCity ? row.Run2SoundCity : row.Run2Sound, row.Run2VFX),
        Flag.GrasslandPth => (InCity ? row.Run3SoundCity : row.Run3Sound, row.Run3VFX),
        Flag.WoodPath => (InCity ? row.Run4SoundCity : row.Run4Sound, row.Run4VFX),
        Flag.IcePath => (InCity ? row.Run5SoundCity : row.Run5Sound, row.Run5VFX),
        _ => (InCity ? row.RunSoundCity : row.RunSound, row.RunVFX),
    };

    private static string? MountSteps(MountBaseNewData row, Flag ground) => ground switch
    {
        Flag.WaterPath => row.Run2Sound,
        Flag.GrasslandPth => row.Run3Sound,
        Flag.WoodPath => row.Run4Sound,
        Flag.IcePath => row.Run5Sound,
        _ => row.RunSound,
    };

    private void PlayRunEffect(string? path)
    {
        if (string.IsNullOrEmpty(path)) return;
        m_runVFX = path;
        if (VFXManager.Instance.ExistsInPool(path, true, int.MaxValue))
        {
            m_runVFXID = PlayVFX(path, true, transform);
            return;
        }
        VFXManager.Instance.AsyncRequireLoad<VFXffect>(path, effect =>
        {
            if (effect == null) return;
            // This was only a preload: the effect returns to the pool, from where it can be played normally.
            VFXManager.Instance.RemoveImmediate(effect.id);
            if (m_runVFX == path && m_runVFXID == 0 && IsInState(EntityState.Move))
                m_runVFXID = PlayVFX(path, true, transform);
        });
    }
}
