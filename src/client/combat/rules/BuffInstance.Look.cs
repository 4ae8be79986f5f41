/*
 * Body changes, visual effects and sounds of a buff go through here when it starts, resumes or
 * ends. ChangeLook switches scale, transparency and rim colour on or off, and must get both calls
 * for the body to return to normal. Effects pass through WhenSeen, which plays them at once or
 * waits for the holder's model. Ids of lasting effects collect in m_vfxIdList and sound names in
 * m_soundList, which StopSFX empties.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The buff's effects and sounds. The first effect of its row lasts as long as the buff, the second one plays at its end.
public sealed partial class BuffInstance
{
    private const string defaultDivisionSymbol = "|";
    private const int Unchanged = CombatUtils.Whole, LastingEffect = 0, EndingEffect = 1;
    private const float GrowSeconds = 0.2f;

    private List<string>? m_soundList;

    private void ChangeLook(Character holder, BuffBaseData row, bool on)
    {
        // A scale of 0 counts as not set, while a transparency of 0 is applied.
        if (row.BodyScale is not (0 or Unchanged))
            holder.SetBodyScale(GrowSeconds, on ? row.BodyScale / (float)Unchanged : 1, Holder.Buff, this);
        if (row.Transparency != Unchanged) holder.SetTransparency(on ? row.Transparency / (float)Unchanged : 1, Holder.Buff, this);
        if (row.isBoom == 1) holder.EnableMixRimColor(on, Holder.Buff, this);
    }

    private void LoadNormalVFX(Character holder) => WhenSeen(holder, static (buff, on) => buff.PlayNormalVFX(on));
    private void LoadReleaseVFX(Character holder) => WhenSeen(holder, static (buff, on) => buff.PlayReleaseVFX(on));

    private void WhenSeen(Character holder, Action<BuffInstance, Character> play)
    {
        if (_row is not { BuffVfx.Length: > 0 } row) return;
        // At other detail levels than LOD0, only rows with BuffVfxBymAllMap set to 1 play.
        if (GameSceneManager.Instance.SceneVFXLod != SceneModelL0D.LOD0 && row.BuffVfxBymAllMap != 1) return;
        if (holder.IsModelInitFinish()) play(this, holder);
        else WaitForBody(holder, play);
    }

    private void WaitForBody(Character holder, Action<BuffInstance, Character> play)
    {
        holder.ModelInitFinish += PlayLater;

        void PlayLater()
        {
            // Unsubscribes first, so that a later model load doesn't play the effect again.
            holder.ModelInitFinish -= PlayLater;
            play(this, holder);
        }
    }

    private void PlayNormalVFX(Character holder)
    {
        // The buff may have ended while the body was loading.
        if (holder.BuffList.Contains(this) && PlayVFX(holder, _row!, LastingEffect) is not 0 and var id)
            m_vfxIdList.Add(id);
    }

    /// <summary>
    /// No BuffList check here, because the buff is ending; the returned id isn't kept.
    /// </summary>
    private void PlayReleaseVFX(Character holder) => PlayVFX(holder, _row!, EndingEffect);

    private static uint PlayVFX(Character holder, BuffBaseData row, int index)
    {
        var paths = row.BuffVfx.Split(defaultDivisionSymbol, StringSplitOptions.RemoveEmptyEntries);
        var slots = row.BuffVfxSlots.Split(defaultDivisionSymbol, StringSplitOptions.RemoveEmptyEntries);
        // Paths, slots and scales are matched by index, so unequal lengths play nothing: "a|b"
        // with a single slot drops even the first effect.
        if (index >= paths.Length || paths.Length != slots.Length || paths.Length != row.VfxScal?.Count) return 0;
        if (holder.GetSlot(slots[index]) is not { } place) return 0;
        // The inverse rotation cancels the slot's own local rotation, so the height offset follows
        // the up axis of the slot's parent.
        var above = row.VfxIsOnHead == 1 ? Quaternion.Inverse(place.LocalRotation) * new Vector3(0, holder.LogicBodyHeight, 0) : Vector3.Zero;
        var model = ModelData.Get(holder.ModelId) is { BuffVfxScal: > 0 and var factor } ? factor : 1;
        return VFXManager.Instance.Play(paths[index], place, holder.GetLayer(), scale: model * row.VfxScal[index], localPosition: above);
    }

    private void PlaySfx(Character holder, string? sounds)
    {
        if (holder.transform == null) return;
        var limit = holder.IsLocalPlayer() ? ESoundLimitType.None : ESoundLimitType.SkillNormal;
        foreach (var sound in SkillTexts.Sounds(sounds))
        {
            // The delay is converted from thousandths: 500 becomes 0.5.
            SFXManager.Instance.Play3DSound(sound.Sound, holder.position, false, sound.Delay * 0.001f, true, ESoundType.EST_Wav, limit);
            (m_soundList ??= []).Add(sound.Sound);
        }
    }

    public void StopSFX()
    {
        m_soundList?.ForEach(sound => SFXManager.Instance.StopSound(sound));
        m_soundList = null;
    }
}
