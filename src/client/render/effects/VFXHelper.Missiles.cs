/*
 * Starts missile effects at a character's slot or at a given point. The PlayEntity overloads take
 * the quality setting from the character and end in one of the two PlayMissileVFX methods. Those
 * ask GetLOD whether the effect is shown, play the real path or the empty effect through the
 * character's own player, and hand a shown one to CacheEntityVfx, which counts it towards the
 * limit for later effects.
 */
using Mirad;
using VeRazov;

namespace ZuzOzidi.VFX;

/// <summary>Missiles that leave a character from one of its slots or from a point.</summary>
public static partial class VFXHelper
{
    public static T? PlayMissileVFX<T>(Character? character, string path, string slot, out uint id, bool bind, float speedScale, float scaleSize,
        bool async, bool useHighQuality) where T : VFXBase, new()
    {
        // Stays 0 on the early return, so a null result without a character, transform, player or
        // path comes with no id.
        id = 0;
        if (character is not { transform: { } root, VfxPlayer: { } effects } || string.IsNullOrEmpty(path)) return null;
        var start = SlotTool.GetSlotTransform(root, slot);
        // A slot that isn't found falls back to the character's root, so the missile still starts.
        if (start == null) start = root;
        var lod = GetLOD(character);
        var file = lod == 0 ? path : AssetsPathManager.Empty_VFXffect;
        // Bound, the player gets the start transform itself; otherwise only the position it has at
        // this moment.
        var effect = bind
            ? effects.player.Play<T>(file, out id, MissileLayer(character), true, start, speedScale, scaleSize, lod == 0, async, useHighQuality)
            : effects.player.Play<T>(file, out id, start.Position, MissileLayer(character), speedScale, scaleSize, lod == 0, async, useHighQuality);
        // The empty effect isn't registered, or it would take a place from effects that are seen.
        if (lod == 0 && id != 0) CacheEntityVfx(id, character.IsLocalPlayer());
        return effect;
    }

    public static T? PlayMissileVFX<T>(Character? character, string path, Vector3 point, out uint id, float speedScale, float scaleSize, bool async,
        bool useHighQuality) where T : VFXBase, new()
    {
        id = 0;
        if (character is not { transform: not null, VfxPlayer: { } effects } || string.IsNullOrEmpty(path)) return null;
        var lod = GetLOD(character);
        var file = lod == 0 ? path : AssetsPathManager.Empty_VFXffect;
        var effect = effects.player.Play<T>(file, out id, point, MissileLayer(character), speedScale, scaleSize, lod == 0, async, useHighQuality);
        if (lod == 0 && id != 0) CacheEntityVfx(id, character.IsLocalPlayer());
        return effect;
    }

    public static T? PlayEntitySlotMissile<T>(Character character, string path, string slot, out uint id, bool bind, float speedScale,
        float scaleSize,
        bool async) where T : VFXBase, new() =>
        PlayMissileVFX<T>(character, path, slot, out id, bind, speedScale, scaleSize, async, character.UseHighQualitySkillVFX());

    public static T? PlayEntitySlotMissile<T>(Character character, string path, SlotTool.Slot slot, out uint id, bool bind, float speedScale,
        float scaleSize, bool async) where T : VFXBase, new() =>
        PlayEntitySlotMissile<T>(character, path, SlotTool.GetSlotName(slot) ?? "", out id, bind, speedScale, scaleSize, async);

    public static T? PlayEntityPointMissile<T>(Character character, string path, Vector3 point, out uint id, float speedScale, float scaleSize,
        bool async) where T : VFXBase, new() =>
        PlayMissileVFX<T>(character, path, point, out id, speedScale, scaleSize, async, character.UseHighQualitySkillVFX());

    /// <summary>
    /// Hiding changes only the layer: a shown missile of another player is still played and
    /// counted.
    /// </summary>
    private static int MissileLayer(Character character) =>
        character is RemotePlayer && GameSettingManager.Instance.HideOthersPlayerSkillVFX ? LayerUtils.Hide : GetVFXLayer(character);
}
