/*
 * Carries out the commands of a clip's key frames. PlayTrack passes a command to Execute in the
 * frame its key frame is reached, and Repeat does so again for lasting ones after an interruption;
 * Execute handles a few ids and sends those above CMD_CUSTOM to a second switch. Arguments come
 * from a reader that moves forward with each call, so the order of the reads is the layout of the
 * data. Commands that hide or stop something hand the clip an action that undoes it, while effects
 * and sounds go into lists that are emptied when the clip is cleaned up.
 */
using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;
using static UniCinematic.CinematicDef;

namespace UniCinematic;

// What commands do at their key frame. A command whose actor, effect or panel is missing does nothing.
public abstract partial class CinematicPlayback
{
    private const int DefaultLayer = -1;

    /// <summary>All frames up to a later start are being executed at once.</summary>
    protected bool _isCatchingUp;

    /// <summary>Derived classes override the commands that they handle differently, and pass on the rest.</summary>
    protected virtual void Execute(int id, CinematicParameters p, in Cue cue)
    {
        // Arguments are evaluated from left to right and each read advances p, so swapping two
        // reads misreads the command. Transforms, fields of view and animations don't arrive here
        // from PlayTrack, which handles them itself.
        switch (id)
        {
            case CMD_CAMERA_SET_PARAM: SetLens(cue.Clip.cinematicCamera, p); break;
            // The type is also stored because ReturnCamera resets the camera control itself only
            // while it is still Undefine.
            case CMD_CAMERA_SET_SYNC_TYPE: SetCameraControl(m_cameraSyncSmooth = (CameraSyncType)p.Int(), p.Float()); break;
            case CMD_BASIC_TIMESCALE: ScaleTime(p.Float(), p.Flag(), p.Flag()); break;
            case > CMD_CUSTOM: ExecuteCustomCinematicCommand(id, p, cue); break;
        }
    }

    private void ExecuteCustomCinematicCommand(int id, CinematicParameters p, in Cue cue)
    {
        var actor = cue.Actor;
        switch (id)
        {
            case CMD_CUSTOM_SET_POSTPROCESS: SetPostProcess(p); break;
            case CMD_CUSTOM_SCENESHAKE:
                Cameras.DoCameraShake(new HitShake((CameraShaker.Type)p.Int(), p.Float(), p.Float(), p.Int()), null, 1, 1, 0);
                break;
            case CMD_CUSTOM_PLAYVFX: PlaceEffect(p.Text(), p.Vector(), p.Vector(), p.Vector(), CinematicHelper.ConvertToLayer(p.Text())); break;
            case CMD_CUSTOM_PLAYSFX: PlaySound(p.Text(), p.Flag()); break;
            case CMD_CUSTOM_PLAYBINDVFX: BindEffect(BodyOf(cue), p.Text(), p.Text()); break;
            case CMD_CUSTOM_SET_OBJECT_ACTIVE: actor?.SetActive(p.Flag()); break;
            case CMD_CUSTOM_SET_DIALOG: Panel.OrNull()?.StopAll(); ShowDialog(p); break;
            case CMD_CUSTOM_SET_POPDIALOG: Say(cue, p.Text(), p.Text(), p.Float()); break;
            // The count makes IsHeld true, and TakesTurn then lowers it instead of playing frames
            // until it is below 1.
            case CMD_CUSTOM_PAUSE_CINEMATIC: SetCinematicDelayTime(p.Int()); break;
            case CMD_CUSTOM_SHOW_MARGIN: Panel.OrNull()?.EnableMargin(p.Flag(), p.Float()); break;
            case CMD_CUSTOM_SET_ALPHA_CHANGE: actor?.SetAlphaChange(p.Float(), p.Float(), p.Int()); break;
            // The guard reads the flag. When it is false no other case matches, so nothing
            // happens; when it is true the clip still only ends if it was started with canSkip.
            case CMD_CUSTOM_END_CINEMATIC when p.Flag(): SkipCinematic(); break;
            case CMD_CUSTOM_MODIFY_OBJECT_LAYER: SetLayer(BodyOf(cue), CinematicHelper.ConvertToLayer(p.Text())); break;
            // The flag says whether entities update, so it is inverted: true gives stops = false.
            case CMD_CUSTOM_ENABLE_ENTITY_UPDATE: StopEntities(cue.Clip, !p.Flag()); break;
            // Here true means hide, so the flag is inverted before the range is read.
            case CMD_CUSTOM_HIDE_ALL_TARGET: ShowCharacters(cue.Clip, !p.Flag(), p.Int()); break;
            case CMD_CUSTOM_PLAY_CAMERA_BINDVFX: BindToCamera(cue.Clip.cinematicCamera, p.Text()); break;
            case CMD_CUSTOM_FREEZING_ANIMATION: actor?.FreezingAnimation(p.Flag()); break;
            case CMD_CUSTOM_SET_ACTIVE_TRIGGER: FireTrigger(p.Int()); break;
            // The first text names another object of this clip, which is looked up at this moment,
            // and the second text is passed on as it is.
            case CMD_CUSTOM_SLOT_TRACK_OBJECT: actor?.Carry(cue.Clip.Get(p.Text()), p.Text(), (ModelDataType)p.Int()); break;
            case CMD_CUSTOM_ENABLE_EQUIPMENT: actor?.pattern?.EnableEquipment(p.Int(), p.Flag(), DefaultLayer); break;
            case CMD_CUSTOM_SYNC_TRANSFORM_TO_LOCAL when p.Flag(): PutPlayerInPlaceOf(actor?.pattern?.transform); break;
            // Unlike CMD_CUSTOM_HIDE_ALL_TARGET, this command and the next one take true to mean
            // show, in spite of their names.
            case CMD_CUSTOM_HIDE_SCENE_DYNAMIC_VFX: ShowSceneEffects(cue.Clip, p.Flag()); break;
            case CMD_CUSTOM_HIDE_SCENE_ATTACKABLE_OBJECTS: Show(cue.Clip, Scene.attackableObjects, p.Flag()); break;
            case CMD_CUSTOM_ACTIVE_UI_PANEL: ShowPanel(p.Text(), p.Flag()); break;
            case CMD_CUSTOM_SHOW_ASIDE: ShowAside(p); break;
            case CMD_CUSTOM_BOSS_ANIMATION_UI: ShowBossBanner(p); break;
            case CMD_CUSTOM_AVATAR_UNIT_EFFECT:
                (actor?.pattern as Player)?.SetAvatarUnitScaleEffect(p.Int(), p.Text(), p.Text(),
                    GameConfigManager.Instance.m_avatarScaleEffectCurve);
                break;
            case CMD_CUSTOM_SET_BOSS_ANIMATION_UI_POS: Panel.OrNull()?.SetBossAnimationUIPos(p.Float(), p.Float()); break;
        }
    }

    /// <summary>Returns control of the camera to the game, although the clip may continue.</summary>
    protected abstract void SetCameraControl(CameraSyncType type, float seconds);

    /// <summary>The transform to which a track's commands attach things.</summary>
    protected virtual Transform? BodyOf(in Cue cue) => cue.Actor?.skin.OrNull()?.Transform;

    /// <summary>Changes nothing when a cinematic names a layer that the game doesn't have.</summary>
    protected static void SetLayer(Transform? tree, int layer)
    {
        if (layer >= 0) KivoUtils.SetLayer(tree, layer, recursive: true);
    }

    /// <summary>
    /// Hides the effects by moving their whole tree to another layer. The undo action checks root
    /// again, because the scene object may be gone by the time it runs.
    /// </summary>
    private void ShowSceneEffects(CinematicClipData clip, bool show)
    {
        if (Scene.SceneDynamicVFXEffects.OrNull() is not { } root) return;
        SetLayerOfSceneEffects(root, show ? LayerUtils.OnTerrainObjs : LayerUtils.Hide);
        clip.Borrow(root, show ? null : () => SetLayer(root.OrNull(), LayerUtils.OnTerrainObjs));
    }

    protected virtual void SetLayerOfSceneEffects(Transform root, int layer) => SetLayer(root, layer);

    private static void StopEntities(CinematicClipData clip, bool stops)
    {
        if (Scene.entities is not { } everybody) return;
        everybody.SetEntityActive(!stops);
        clip.Borrow(everybody, stops ? () => everybody.SetEntityActive(true) : null);
    }

    /// <summary>
    /// Reads one whole number and five decimals: orthographic if above 0, near, far, orthographic
    /// size, depth and field of view. The camera is null until Cast has met a camera track in this
    /// clip.
    /// </summary>
    private static void SetLens(Camera? camera, CinematicParameters p)
    {
        if (camera == null) return;
        (camera.Orthographic, camera.Near, camera.Far) = (p.Int() > 0, p.Float(), p.Float());
        (camera.OrthographicSize, camera.Depth, camera.FieldOfView) = (p.Float(), p.Float(), p.Float());
    }

    /// <summary>
    /// Sets the game's speed and which clocks ignore it. _warpsTime tells Prepare and Drop that
    /// they must call this again with (1, false, false), which also clears it. For example, (0.2,
    /// true, false) sets it, but (1, false, true) doesn't: Prepare resets m_useUnscaleDeltaTime on
    /// its own.
    /// </summary>
    private void ScaleTime(float scale, bool cameraIgnoresIt, bool clipIgnoresIt)
    {
        GameSpeed.Set(Holder.Cinematic, scale, this);
        (m_useUnscaleDeltaTime, _warpsTime) = (clipIgnoresIt, scale != 1 || cameraIgnoresIt);
        Cameras.EnableUseUnscaleDeltaTime(cameraIgnoresIt);
    }

    /// <summary>
    /// The angles are Euler angles, and a negative layer leaves the effect on its own layer.
    /// PlayVFX has already listed the effect for removal, so nothing has to be undone here.
    /// </summary>
    protected virtual void PlaceEffect(string path, Vector3 position, Vector3 angles, Vector3 scale, int layer)
    {
        if (PlayVFX(path)?.transform is not { } effect) return;
        (effect.Position, effect.Rotation, effect.LocalScale) = (position, Quaternion.Euler(angles), scale);
        SetLayer(effect, layer);
    }

    /// <summary>
    /// Hangs the effect on the named slot, or, if the body has no such slot, only places it where
    /// the body is now, without a parent. Reset has to come after SetParent and before the copy,
    /// which it would otherwise overwrite.
    /// </summary>
    private void BindEffect(Transform? body, string path, string slotName)
    {
        if (body == null || PlayVFX(path)?.transform is not { } effect) return;
        var slot = SlotTool.FindSlotTransform(body, slotName);
        if (slot != null) effect.SetParent(slot);
        effect.Reset();
        if (slot == null) KivoUtils.CopyTransformRT(body, effect);
        if (slot != null || LooseEffectsTakeLayer) SetLayer(effect, body.GameObject.Layer);
    }

    /// <summary>Whether an effect whose slot doesn't exist on the actor still uses the actor's layer.</summary>
    protected virtual bool LooseEffectsTakeLayer => true;

    private void BindToCamera(Camera? camera, string path)
    {
        if (camera == null || PlayVFX(path)?.transform is not { } effect) return;
        effect.SetParent(camera.Transform);
        effect.Reset();
        SetLayer(effect, LayerUtils.Cinematic);
    }

    private void PlaySound(string path, bool loops)
    {
        // When many frames are executed at once, their sounds would all start together.
        if (_isCatchingUp) return;
        SFXManager.Instance.Play2DSound(path, loops);
        m_sfxList.Add(path);
    }

    protected virtual void ShowCharacters(CinematicClipData clip, bool show, int range)
    {
        // The "or" belongs to the pattern, so the check for a local player applies to both ranges.
        // HideRange_AllPlayers therefore covers the local player here and the remote ones below,
        // of whom those at another level of detail are left alone.
        if (range is HideRange_LocalPlayer or HideRange_AllPlayers && Scene.localPlayer is { } self) Show(clip, [self], show);
        if (range == HideRange_AllPlayers)
            Show(clip, Scene.remotePlayers.Where(player => player.BodyLOD == ModelLODLevel.Default), show);
        if (range == HideRange_AllMonsters) Show(clip, Scene.monsters, show);
    }

    /// <summary>
    /// Hides or shows characters in the name of Holder.Cinematic. Each hidden character gets its
    /// own undo action, so one clip can hide several groups; showing passes null instead and also
    /// turns rendering on, which the undo action doesn't do.
    /// </summary>
    protected static void Show(CinematicClipData clip, IEnumerable<Character> characters, bool show, int layer = DefaultLayer)
    {
        foreach (var character in characters)
        {
            character.Hide(Holder.Cinematic, !show);
            clip.Borrow(character, show ? null : () => character.Hide(Holder.Cinematic, false));
            if (show) character.SetRender(true, layer);
        }
    }

    private static void FireTrigger(int id)
    {
        Scene.ActiveTrigger(id);
        // The scene's message queue is paused during a cinematic, so it has to be processed here.
        Scene.msger.Tick(Clock.Delta);
    }

    /// <summary>
    /// Takes over only the place and the facing of the actor: the position goes through
    /// RayCastToGround, and scale and animation are not touched.
    /// </summary>
    private static void PutPlayerInPlaceOf(Transform? actor)
    {
        if (actor == null || Scene.localPlayer is not { } player) return;
        player.RayCastToGround(actor.Position);
        player.SetDirection(actor.Forward);
    }
}
