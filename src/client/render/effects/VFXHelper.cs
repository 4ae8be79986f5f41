/*
 * Decides whether an effect on a character is shown, and keeps the list of those that are.
 * VFXLimitUpdate moves the allowed number with the frame rate, GetLOD compares the list with it,
 * and the missile methods play the real or the empty effect accordingly. A shown missile enters
 * the list through CacheEntityVfx and holds its place until RemoveEntityVfx is called for it. The
 * list, the limit and the frame counters are static, so all characters share them.
 */
using Mirad;
using VeRazov;
using VisualEffect;

namespace ZuzOzidi.VFX;

/// <summary>Limits the number of effects on characters depending on the frame rate. A character over the limit gets an empty effect.</summary>
public static class VFXHelper
{
    /// <summary>
    /// Also the fixed limit in scenes at LOD1, where the frame rate has no say.
    /// </summary>
    private const int DefaultMaxEntityVFXNum_Min = 6;
    private const int DefaultMaxEntityVFXNum_Max = 10;
    private const float DefaultFPSInterval = 1;
    /// <summary>
    /// The rate must be above this to raise the limit; exactly 20 lowers it.
    /// </summary>
    private const float DefaultMinUpCountFps = 20;
    private const int m_particlesCountLimit = 80;

    private static int m_entityVfxCountLimit = 8;
    /// <summary>
    /// Seconds left until the next check; at zero or below, the check runs.
    /// </summary>
    private static float m_fpsCheckInterval = DefaultFPSInterval;
    private static int m_frameCount;

    public static List<VFXBase> EntityVfxs { get; } = new(10);
    public static int EntityVfxCount => EntityVfxs.Count;

    /// <summary>
    /// At a limit of 8, the eighth effect is still admitted and the ninth is refused.
    /// </summary>
    public static bool EntityVfxCountReached =>
        EntityVfxCount >= (GameSceneManager.Instance.SceneVFXLod == SceneModelL0D.LOD1 ? DefaultMaxEntityVFXNum_Min : m_entityVfxCountLimit);

    /// <summary>
    /// Asks the listed effects anew at each read, so the cost grows with the list.
    /// </summary>
    public static int EntityParticlesCount
    {
        get
        {
            var count = 0;
            for (var i = 0; i < EntityVfxs.Count; i++) count += EntityVfxs[i].GetParticleCount();
            return count;
        }
    }

    public static bool LimitParticlesCountReached => EntityParticlesCount >= m_particlesCountLimit;

    /// <summary>Adjusts the limit by one each second, depending on the frame rate.</summary>
    public static void VFXLimitUpdate(float deltaTime)
    {
        // Each call counts as one frame, so this has to be called once a frame for the rate to be
        // right.
        m_frameCount++;
        m_fpsCheckInterval -= deltaTime;
        if (m_fpsCheckInterval > 0) return;
        // The interval is zero or negative here, so subtracting it adds the overshoot to the
        // second: 42 frames with -0.05 left give 42 / 1.05 = 40, and a limit of 8 becomes 9.
        var rate = m_frameCount / (DefaultFPSInterval - m_fpsCheckInterval);
        m_entityVfxCountLimit = Math.Clamp(
            m_entityVfxCountLimit + (rate > DefaultMinUpCountFps ? 1 : -1), DefaultMaxEntityVFXNum_Min, DefaultMaxEntityVFXNum_Max);
        // The overshoot is already in the rate above, so it isn't carried into the next second.
        m_fpsCheckInterval = DefaultFPSInterval;
        m_frameCount = 0;
    }

    public static int GetVFXLayer(Character character) =>
        VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.Glow) ? LayerUtils.GlowEffect : character.GetLayer();

    /// <summary>
    /// To be called when the glow begins or ends. Without it, the effects on characters return to their layers: a cinematic hides those, but not
    /// the one that glows.
    /// </summary>
    public static void UpdateGlow()
    {
        var glows = VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.Glow);
        foreach (var effect in EntityVfxs)
        {
            // The parent's layer is the one to return to; an effect without an object or a parent
            // has none and is skipped.
            if (effect.transform.OrNull() is not { Parent.GameObject.Layer: var layer } root) continue;
            // Hidden effects, and those on a hidden parent, stay as they are, since the glow layer
            // would bring them back into view.
            if (layer == LayerUtils.Hide || root.GameObject.Layer == LayerUtils.Hide) continue;
            Common.KivoUtils.SetLayer(root, glows ? LayerUtils.GlowEffect : layer, recursive: true);
        }
    }

    /// <summary>
    /// Call it once per effect: duplicates aren't checked and would count twice, while
    /// RemoveEntityVfx takes out one entry. An id that is no longer known adds nothing.
    /// </summary>
    public static void CacheEntityVfx(uint id, bool islocalPlayer)
    {
        if (VFXManager.Instance.Get(id) is not { } effect) return;
        // Tested before the effect is added, so only the particles of earlier effects count. The
        // local player's effects keep their full number.
        if (!islocalPlayer && LimitParticlesCountReached)
            effect.SetMaxEmitParticleCount(GameConfigManager.Instance.CharacterSkillParticle);
        EntityVfxs.Add(effect);
    }

    public static void RemoveEntityVfx(VFXBase effect) => EntityVfxs.Remove(effect);

    /// <summary>0 shows the effect, any other value the empty one.</summary>
    public static int GetLOD(Character character)
    {
        var scene = GameSceneManager.Instance;
        // The local player's effects ignore the limit, but once cached they still take places from
        // the others.
        if (character.IsLocalPlayer()) return 0;
        if (character.IsCollection() && (scene.IsBattleFieldGuide || scene.currentMapAI == EMapAI.HolyWarRelics))
            return 0;
        // The higher value wins, so the effect is shown only if neither the entity nor the global
        // level is above 0.
        return Math.Max(GetSelfLOD(character), (int)AssetsPathManager.PlayerEffectLODLevel);
    }

    public static int GetSelfLOD(Entity entity)
    {
        // A hidden body hides its effects whatever vfxLOD says.
        if (entity.BodyLOD == ModelLODLevel.Hide) return (int)VFXLODLevel.Hide;
        // Only ShowIfYouCan depends on how many effects are listed at this moment; values not
        // named here show the effect regardless of the limit.
        return entity.vfxLOD switch
        {
            VFXLODLevel.ShowIfYouCan => EntityVfxCountReached ? (int)VFXLODLevel.Hide : 0,
            VFXLODLevel.Hide => (int)VFXLODLevel.Hide,
            _ => 0,
        };
    }

    /// <summary>
    /// What plays for an effect that isn't shown: the empty one. An effect that strikes needs its boxes, so it is itself played on a hidden layer,
    /// except for other players, whose own clients report their hits.
    /// </summary>
    internal static (string File, bool IsReal, int Layer) Unseen(Character character, string path, bool strikes) =>
        strikes && !character.IsRemotePlayer() ? (path, true, LayerUtils.Hide) : (AssetsPathManager.Empty_VFXffect, false, LayerUtils.Hide);

    // Missiles that leave a character from one of its slots or from a point.

    public static T? PlayMissileVFX<T>(Character? character, string path, string slot, out uint id, bool bind, float speedScale, float scaleSize,
        bool async, bool useHighQuality) where T : VFXBase, new()
    {
        id = 0;
        if (character is not { transform: { } root, VfxPlayer: { } effects } || string.IsNullOrEmpty(path)) return null;
        var start = SlotTool.GetSlotTransform(root, slot);
        if (start == null) start = root;
        var shown = GetLOD(character) == 0;
        // A missile strikes, so over the limit it still plays from its real path on the hidden
        // layer; a remote player's is replaced by the empty effect.
        var (file, isReal, layer) = shown ? (path, true, MissileLayer(character)) : Unseen(character, path, strikes: true);
        // A bound missile is given the start transform, an unbound one just its current position.
        var effect = bind
            ? effects.player.Play<T>(file, out id, layer, true, start, speedScale, scaleSize, isReal, async, useHighQuality)
            : effects.player.Play<T>(file, out id, start.Position, layer, speedScale, scaleSize, isReal, async, useHighQuality);
        // Tests shown rather than isReal: a missile played hidden for its boxes is real, but must
        // not use up a place in the limit.
        if (shown && id != 0) CacheEntityVfx(id, character.IsLocalPlayer());
        return effect;
    }

    /// <summary>
    /// The point alone decides where the missile starts, yet a character without a transform still
    /// plays nothing.
    /// </summary>
    public static T? PlayMissileVFX<T>(Character? character, string path, Vector3 point, out uint id, float speedScale, float scaleSize, bool async,
        bool useHighQuality) where T : VFXBase, new()
    {
        id = 0;
        if (character is not { transform: not null, VfxPlayer: { } effects } || string.IsNullOrEmpty(path)) return null;
        var shown = GetLOD(character) == 0;
        var (file, isReal, layer) = shown ? (path, true, MissileLayer(character)) : Unseen(character, path, strikes: true);
        var effect = effects.player.Play<T>(file, out id, point, layer, speedScale, scaleSize, isReal, async, useHighQuality);
        if (shown && id != 0) CacheEntityVfx(id, character.IsLocalPlayer());
        return effect;
    }

    public static T? PlayEntitySlotMissile<T>(Character character, string path, string slot, out uint id, bool bind, float speedScale,
        float scaleSize,
        bool async) where T : VFXBase, new() =>
        PlayMissileVFX<T>(character, path, slot, out id, bind, speedScale, scaleSize, async, character.UseHighQualitySkillVFX());

    /// <summary>
    /// A slot without a name is passed on as an empty string, because the overload takes no null.
    /// </summary>
    public static T? PlayEntitySlotMissile<T>(Character character, string path, SlotTool.Slot slot, out uint id, bool bind, float speedScale,
        float scaleSize, bool async) where T : VFXBase, new() =>
        PlayEntitySlotMissile<T>(character, path, SlotTool.GetSlotName(slot) ?? "", out id, bind, speedScale, scaleSize, async);

    public static T? PlayEntityPointMissile<T>(Character character, string path, Vector3 point, out uint id, float speedScale, float scaleSize,
        bool async) where T : VFXBase, new() =>
        PlayMissileVFX<T>(character, path, point, out id, speedScale, scaleSize, async, character.UseHighQualitySkillVFX());

    /// <summary>
    /// The setting affects remote players only and takes precedence over the glow layer, which
    /// GetVFXLayer would otherwise return during a glow.
    /// </summary>
    private static int MissileLayer(Character character) =>
        character is RemotePlayer && GameSettingManager.Instance.HideOthersPlayerSkillVFX ? LayerUtils.Hide : GetVFXLayer(character);
}
