/*
 * Starts and ends what a cast shows and plays: screen effects, highlight, light, body, sounds and
 * camera shake. The cast records what it has started, in m_cameraEffect, m_soundList, the two
 * lists of effects and the body flags, and undoes only that, because the screen, the caster and
 * the sound sources are shared with other casts. Timeline events drive the first half; the sound
 * and effect methods are mostly called from outside the class. ResetBody or LeaveBody must run
 * before ForgetLook, which only forgets the body flags.
 */
using VeRazov;
using VisualEffect;
using VisualEffect.PostProcessing;
using ZuzOzidi;

namespace Mirad;

// Visuals and sounds of a cast. Nothing here influences the fight.
public sealed partial class Skill
{
    // Indices in the parameters of screen effects, and their number.
    private const int RadiaBlurCenterX = 0, RadiaBlurCenterY = 1, RadiaBlurStart = 2, RadiaBlurEnd = 3, RadiaBlurFrameTime = 4, RadiaBlurParams = 5;
    private const int FadeColorR = 0, FadeColorG = 1, FadeColorB = 2, FadeStartIntensity = 3, FadeEndIntensity = 4, FadeTime = 5, FadeLifeTime = 6,
        FadeUseHightLight = 7, FadeParams = 8;
    private const float BossShakeFrom = 20, BossShakeFull = 10, ScaleSeconds = 0.2f;

    /// <summary>
    /// Numbers of the screen effects that this cast has started, each at most once.
    /// </summary>
    private readonly List<int> m_cameraEffect = [];
    /// <summary>
    /// A source may play something else later, so the number of the play is kept with it to
    /// recognise the cast's own sound.
    /// </summary>
    private readonly List<(SoundSource Source, int Play)> m_soundList = [];
    private readonly List<SkillVFX> m_vfxID = [], m_missileVFX = [];
    /// <summary>
    /// -1 as long as no layer has been remembered.
    /// </summary>
    private int m_hideLayer = -1;
    // The caster's layer before it was highlighted.
    private int? _unlitLayer;
    /// <summary>
    /// Set while this cast has something to undo on its caster.
    /// </summary>
    private bool m_hideBody, m_hideWeapon, m_isScaled;

    public List<SkillVFX> VFXs => m_vfxID;
    public List<SkillVFX> MissileVFXs => m_missileVFX;

    private void SetStartPostProcess(SE_Process data)
    {
        // Only the local player's casts change the screen, and only while the camera follows that
        // player. A second start of a running effect is ignored.
        if (Owner is not { } owner || !owner.IsLocalPlayer() || CameraManager.Instance.GetCameraTarget() != owner.code
            || m_cameraEffect.Contains(data.m_type)) return;
        var best = GameSceneManager.Instance.SceneModelLod == SceneModelL0D.LOD0;
        // Blur and fade need exactly their number of parameters; with another count, or with blurs
        // below the best model detail, nothing is switched on.
        switch ((CVisualEffectType)data.m_type, data.m_param)
        {
            case (CVisualEffectType.RadiaBlur, { Count: RadiaBlurParams } blur) when best: StartBlur(blur); break;
            case (CVisualEffectType.MotionBlur, [var strength, ..]) when best:
                if (Enable(CVisualEffectType.MotionBlur) is MotionBlurComponent motion) motion.blurStrength = strength;
                break;
            case (CVisualEffectType.Fade, { Count: FadeParams } fade): StartFade(owner, fade); break;
        }
        // Recorded even if no case applied, so the end event is handled in the same way.
        m_cameraEffect.Add(data.m_type);
    }

    private static PostProcessingComponentBase? Enable(CVisualEffectType type) => VisualEffectManager.Instance.EnableVisualEffect(type, true);

    private static void StartBlur(List<float> values)
    {
        if (Enable(CVisualEffectType.RadiaBlur) is not RadiaBlurComponent blur) return;
        blur.SetRadiaCenter(values[RadiaBlurCenterX], values[RadiaBlurCenterY]);
        // The frame time is stored as a float like the other parameters, and loses any fraction
        // here.
        blur.SetRadiaBlurParams(values[RadiaBlurStart], values[RadiaBlurEnd], (int)values[RadiaBlurFrameTime], true);
    }

    private void StartFade(Character owner, List<float> values)
    {
        if (Enable(CVisualEffectType.Fade) is not FadeComponent fade) return;
        var colour = new Color(values[FadeColorR], values[FadeColorG], values[FadeColorB], 1);
        fade.SetFade(values[FadeStartIntensity], values[FadeEndIntensity], colour, values[FadeTime], values[FadeLifeTime]);
        // Another cast may have highlighted the caster; then that one takes it back.
        if (values[FadeUseHightLight] <= 0 || owner.Layer == LayerUtils.HightLightPlayer) return;
        CameraManager.Instance.EnableAssistCamera(Holder.Cast, true);
        // Remembered only by the cast that moves the caster, so EndFade of any other cast leaves
        // the highlight alone.
        _unlitLayer = owner.Layer;
        SetLayer(owner, LayerUtils.HightLightPlayer);
    }

    // The main camera doesn't draw the highlight layer, so the caster has to leave it, and so does what the cast has started there.
    private void EndFade()
    {
        // Without a remembered layer this cast hasn't highlighted anybody, and the assist camera
        // isn't its to release.
        if (_unlitLayer is not { } layer) return;
        _unlitLayer = null;
        // Comes before the check of the owner, so the camera is released even if the caster is
        // gone.
        CameraManager.Instance.EnableAssistCamera(Holder.Cast, false);
        if (Owner is not { } owner) return;
        // A cinematic that has ended meanwhile has put its host back already.
        if (owner.Layer == LayerUtils.HightLightPlayer) SetLayer(owner, layer);
        // Runs after the caster has changed back, because the effects take over the layer that it
        // has now.
        foreach (var effect in m_vfxID) LeaveHighlight(effect, owner.Layer);
        foreach (var effect in m_missileVFX) LeaveHighlight(effect, owner.Layer);

        static void LeaveHighlight(SkillVFX effect, int layer)
        {
            // Effects on other layers stay where they are.
            if (VFXManager.Instance.Get(effect.m_vfxID)?.transform.OrNull() is { } root && root.GameObject.Layer == LayerUtils.HightLightPlayer)
                Common.KivoUtils.SetLayer(root, layer, recursive: true);
        }
    }

    private void SetEndPostProcess(int effect)
    {
        // Ends only what this cast has started. Removing the entry first also keeps the search
        // below from finding this cast itself among the caster's skills.
        if (!m_cameraEffect.Remove(effect)) return;
        var type = (CVisualEffectType)effect;
        // The highlight belongs to this cast, so it ends even if another cast keeps the fade on.
        if (type == CVisualEffectType.Fade) EndFade();
        // Another cast of the same caster still uses the effect, so it stays on until that one
        // ends it.
        if (Owner?.skillComponent?.SkillCache.Skills.Exists(other => other.m_cameraEffect.Contains(effect)) == true) return;
        // The scene needs the blur for the last blow, so it stays on here.
        if (type == CVisualEffectType.RadiaBlur && GameSceneManager.Instance.BlursLastBlow) return;
        if (type is CVisualEffectType.RadiaBlur or CVisualEffectType.MotionBlur or CVisualEffectType.AirCutter or CVisualEffectType.Fade)
            VisualEffectManager.Instance.EnableVisualEffect(type, false);
    }

    /// <summary>
    /// Each call removes the last entry, as the list has no duplicates, so the loop comes to an
    /// end.
    /// </summary>
    internal void EndPostProcess()
    {
        while (m_cameraEffect.Count > 0) SetEndPostProcess(m_cameraEffect[^1]);
    }

    private void StartHitLight(int lightID)
    {
        if (!Common.Root.SupportFeatureHighPerformance || Owner is not { } owner || LightdataData.Get(lightID) is not { } row)
            return;
        // A row needs at least three numbers for the position and four for the colour; otherwise
        // no light is set.
        if (row.Position is not [var x, var y, var z, ..] || row.Color is not [var r, var g, var b, var a, ..]) return;
        owner.SetLocalPointLightInfo(new Vector3(x, y, z), new Color(r, g, b, a), row.Attenuation, row.Intensity, row.Min, row.Max, row.Disappear);
        owner.EnableLocalPointLight(true);
    }

    private void StopHitLight()
    {
        if (Common.Root.SupportFeatureHighPerformance) Owner?.EnableLocalPointLight(false);
    }

    private void HideBody(bool hide)
    {
        // Showing does nothing unless this cast has hidden the body, so it can't undo what another
        // one has hidden.
        if (Owner is not { } owner || !hide && !m_hideBody) return;
        if (owner.IsPatternEntity())
        {
            // Taken only once. A second hide event would otherwise remember the hidden layer, and
            // the body would never come back.
            if (m_hideLayer < 0) m_hideLayer = owner.GetLayer();
            SetLayer(owner, hide ? LayerUtils.Hide : m_hideLayer);
        }
        else
        {
            owner.EnableEquipment((int)EquipmentType.Clothing, !hide, m_hideLayer);
            owner.EnableEquipment((int)EquipmentType.Wing, !hide, m_hideLayer);
        }
        m_hideBody = hide;
        // The weapon has its own flag, so it is shown again together with the body.
        HideWeapon(hide);
    }

    private void HideWeapon(bool hide)
    {
        if (Owner is not { } owner || !hide && !m_hideWeapon) return;
        owner.EnableEquipment((int)EquipmentType.Offhand, !hide, -1);
        owner.EnableEquipment((int)EquipmentType.Weapon, !hide, -1);
        m_hideWeapon = hide;
    }

    private void ScaleBody(float scale)
    {
        Owner?.SetBodyScale(ScaleSeconds, scale, Holder.Cast);
        // 1 is the normal size, which leaves nothing to undo.
        m_isScaled = scale != 1;
    }

    internal void ResetBody()
    {
        // Both steps do nothing if the cast hasn't changed the body, so this can be called more
        // than once.
        HideBody(false);
        if (m_isScaled) ScaleBody(1);
    }

    // The last size of a timeline outlasts the cast, until another one changes it.
    internal void LeaveBody()
    {
        // If every size event has run, the size is kept. With events at frames 10 and 40, a cast
        // broken off at frame 20 goes back to 1, but one that got past 40 keeps its last size.
        // This reads m_eventList, so it must run before that is emptied.
        if (ConfigData?.AnimEventList.Exists(other => other.m_eventID == SkillEventID.BodyScale && !m_eventList.Contains(other)) == false)
            m_isScaled = false;
        ResetBody();
    }

    private static void SetLayer(Character character, int layer)
    {
        if (character.transform.OrNull() is { } root) Common.KivoUtils.SetLayer(root, layer, recursive: true);
    }

    /// <summary>Plays one of the cast's clips on its caster. Passive skills have none.</summary>
    internal void PlayAnimation(string name, WrapMode mode, float speed)
    {
        // A clip that the caster doesn't have is skipped. The check uses the name after
        // SwitchAnimation.
        if (Owner is { animation: { } player } owner && SkillDef?.m_showType != SkillShowType.PassiveSkill
            && player.HasClip(owner.SwitchAnimation(name)))
            owner.PlayAnimation(name, mode, true, 0.1f, speed);
    }

    // Skills with a cinematic have other sounds.
    private bool isCinematicSkill() => GameSceneManager.Instance.isLocalMode && GameSettingManager.Instance.OpenCinematic && Owner switch
    {
        LocalPlayer => SkillDef!.m_showType is SkillShowType.ReforceSkill or SkillShowType.XPSkill,
        Monster monster => monster.MonsterBaseData?.IsCinematics == 1 && !string.IsNullOrEmpty(SkillDef!.m_cinematic),
        _ => false,
    };

    /// <summary>
    /// Chosen anew at each call, and null without a skill definition, which the methods below take
    /// as no sounds.
    /// </summary>
    private List<SFXCfg>? Sounds => SkillDef == null ? null : isCinematicSkill() ? SkillDef.m_cinemaSound : SkillDef.m_vfxsSound;

    internal void PlayNormalSfx(int index, bool loop) => PlaySFX(Sounds, index, loop);
    internal void PlayNormalSfx() => PlaySFX(Sounds);
    internal void StopNormalSfx(int index) => StopSFX(Sounds, index);

    public void PlayMissileSfx()
    {
        if (SkillDef?.m_missileSound is { Sound.Length: > 0 } sound) PlaySFX(sound, false);
    }

    private void PlaySFX(List<SFXCfg>? sounds)
    {
        // A missing list gives null for the count, and the comparison is then false, so nothing
        // plays.
        for (var i = 0; i < sounds?.Count; i++) PlaySFX(sounds[i], false);
    }

    private void PlaySFX(List<SFXCfg>? sounds, int index, bool loop)
    {
        // An index past the end, or a missing list, plays nothing.
        if (index < sounds?.Count) PlaySFX(sounds[index], loop);
    }

    private void PlaySFX(SFXCfg sound, bool loop)
    {
        if (Owner is not { transform: not null } owner) return;
        // The local player's own sounds have no limit; those of other casters share one.
        var limit = owner.IsLocalPlayer() ? ESoundLimitType.None : ESoundLimitType.SkillNormal;
        // The delay is in milliseconds: 500 * 0.001 gives half a second.
        CachedSounde(SFXManager.Instance.Play3DSound(sound.Sound, owner.position, loop, sound.Delay * 0.001f, true, ESoundType.EST_Wav, limit));
    }

    private void StopSFX(List<SFXCfg>? sounds, int index)
    {
        // Forgets the stopped source, so the final clean-up doesn't deal with it again.
        if (index < sounds?.Count && SFXManager.Instance.StopSound(sounds[index].Sound) is { } stopped)
            m_soundList.RemoveAll(own => own.Source == stopped);
    }

    private void CachedSounde(SoundSource? sound)
    {
        if (sound != null) m_soundList.Add((sound, SFXSystem.Instance.PlayOf(sound)));
    }

    internal void PlayMoodSound()
    {
        if (SkillDef?.m_moodSounds is not { } moods || Owner is not { transform: not null } owner || !owner.IsLocalPlayer())
            return;
        // Rolls for one sound after the other and plays the first that succeeds. With chances of
        // 30 and 50 and even rolls from 0 to 99, the second plays in 0.7 * 0.5 = 35 percent of the
        // cases, and nothing in another 35. Radom needs an entry for each sound.
        for (var i = 0; i < moods.Sound.Count; i++)
        {
            if (Dice.Range(0, 100) >= moods.Radom[i]) continue;
            CachedSounde(SFXManager.Instance.Play3DSound(moods.Sound[i], owner.position));
            return;
        }
    }

    // Entries such as "{1007,1004,Sounds/a,1005,Sounds/b}": the skill, and a voice line for each career.
    private void PlaySkillSpeak()
    {
        if (SkillDef?.m_showType != SkillShowType.XPSkill || Owner is not { transform: not null } owner || !owner.IsLocalPlayer())
            return;
        foreach (var piece in globalSetupTextData.Get("XPSkillSpeech")?.Param?.Split(['|', '{', '}'], StringSplitOptions.RemoveEmptyEntries) ?? [])
        {
            var parts = piece.Split(',');
            if (parts[0] != SkillID.ToString()) continue;
            // Goes through pairs after the skill's number. In the example above, career 1005 is
            // found at i = 3, and parts[4], "Sounds/b", is played. A last part without a partner
            // is left out.
            for (var i = 1; i + 1 < parts.Length; i += 2)
            {
                if (parts[i] != owner.dataId.ToString()) continue;
                CachedSounde(SFXManager.Instance.Play2DSound(parts[i + 1]));
                return;
            }
            // The first entry for the skill decides, even if it has no line for this career.
            return;
        }
    }

    /// <summary>The sound of a hit, depending on the target's material.</summary>
    internal void PlayBeAtkSound(Character? target)
    {
        if (target?.transform == null || SkillDef?.m_beAttackedSounds is not { Count: > 0 } sounds) return;
        // Falls back to the sound for material 0, and stays silent if that is missing too.
        if ((Find(target.ModelMaterialIndex) ?? Find(0)) is not { } sound) return;
        // Hits by the local player sound the same at any distance; others come from the target's
        // position and are limited in number.
        CachedSounde(Owner?.IsLocalPlayer() == true
            ? SFXManager.Instance.Play2DSound(sound.Sound, type: ESoundType.EST_Wav)
            : SFXManager.Instance.Play3DSound(sound.Sound, target.position, type: ESoundType.EST_Wav, limit: ESoundLimitType.Hit));

        SFXCfg? Find(int material)
        {
            foreach (var candidate in sounds)
                if (candidate.Index == material) return candidate;
            return null;
        }
    }

    // Sounds that don't loop play to their end.
    internal void StopLoopSFX() => StopSFX(onlyLoops: true);

    private void StopSFX(bool onlyLoops = false)
    {
        var sounds = SFXManager.Instance;
        // A source whose play number has changed is playing something else by now, and stopping it
        // would cut off a foreign sound.
        foreach (var (source, play) in m_soundList)
            if (SFXSystem.Instance.PlayOf(source) == play && (!onlyLoops || sounds.IsLoopSound(source))) sounds.StopSound(source);
        // Also forgets the sounds that were left playing, so a later call can't stop them.
        m_soundList.Clear();
    }

    internal void StopSkillVfx()
    {
        foreach (var effect in m_vfxID)
        {
            // The caster's player stops its own effects; the manager is used only if there is no
            // such player.
            if (Owner?.VfxPlayer is { } player) player.Stop(effect.m_vfxID);
            else VFXManager.Instance.Remove(effect.m_vfxID);
        }
    }

    private void StopSkillAllVFX()
    {
        // The manager removes the effect at once if the caster has no player, or if the player
        // doesn't report that it stopped it.
        foreach (var effect in m_vfxID)
            if (Owner?.VfxPlayer?.Stop(effect.m_vfxID) != true) VFXManager.Instance.RemoveImmediate(effect.m_vfxID);
    }

    /// <summary>Detaches the cast's effects, which play to their end. Those without one stay, and end with the cast.</summary>
    internal void BreakAwayFromSkill()
    {
        foreach (var effect in m_vfxID)
            if (VFXManager.Instance.Get(effect.m_vfxID) is not VFXffect { HasEnd: false }) Owner?.VfxPlayer?.SeparateBindedVFXId(effect.m_vfxID);
    }

    /// <summary>Shakes the camera after a hit by the local player, or by a nearby boss.</summary>
    internal void OnHitShake()
    {
        if (!GameSettingManager.Instance.ShakeOn || !ZuzOzidi.VFX.VFXCameraShaker.Enabled) return;
        // If the shake needs a hit, there must be at least one target; a cast without a state
        // counts as having none.
        if (ConfigData is not { IsOpenShake: true, Shake: { } shake } data || data.IsNeedHit && CurState?.CalcTarget.Count is not > 0)
            return;
        if (Owner is not { } owner || !owner.IsLocal() && !owner.IsMonsterBoss()) return;
        DoShake(shake);
    }

    private void DoShake(HitShake shakeParam)
    {
        // A boss's shake fades with the distance to the local player: full up to 10, (20 - 15) /
        // 10 = 0.5 at 15, and none from 20 on. For others it stays 1.
        float scale = 1;
        if (Owner is { } owner && owner.IsMonsterBoss() && GameSceneManager.Instance.localPlayer is { } player)
            scale = Math.Clamp((BossShakeFrom - player.GetDistance2d(owner.position)) / BossShakeFull, 0, 1);
        if (scale > 0) CameraManager.Instance.DoCameraShake(shakeParam, null, scale, 1, 0);
    }

    private void ForgetLook()
    {
        StopLoopSFX();
        // Must come before the lists are cleared, because EndFade goes through them to take the
        // effects off the highlight layer.
        EndPostProcess();
        m_vfxID.Clear();
        m_missileVFX.Clear();
        (m_hideBody, m_hideWeapon, m_isScaled, m_hideLayer) = (false, false, false, -1);
    }
}
