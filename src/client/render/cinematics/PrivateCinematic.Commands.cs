/*
 * Runs the key-frame commands that a cinematic tied to one host character treats differently.
 * Execute handles those and leaves the rest to the base class, whose steps come back through the
 * overridden hooks for bodies, effects, visibility and layers. They work on the host and on its
 * current skill's targets. InitCinematic has to run first, because it sets the coordinate system
 * and resets the camera rotation that are used here.
 */
using Common;
using Mirad;
using VeRazov;
using static UniCinematic.CinematicDef;

namespace UniCinematic;

// The commands that work differently in a character's own cinematic.
public sealed partial class PrivateCinematic
{
    protected override bool LooseEffectsTakeLayer => false;

    /// <summary>
    /// Looked up anew on each enumeration. Entries that find no entity, or one that isn't a
    /// character, drop out; without a host or a current skill the sequence is empty.
    /// </summary>
    private IEnumerable<Character> TargetsOfHost => (host?.CurrentSkill?.RealTarget ?? []).Select(Scene.FindEntity).OfType<Character>();

    protected override void Execute(int id, CinematicParameters p, in Cue cue)
    {
        switch (id)
        {
            // Without an actor the guard fails and the command goes to the base class.
            // PlaceBesideHost reads the angle whenever it places the camera.
            case CMD_OBJECT_RELATE_TO_CAMERA_HORIZONTAL_ROTATION when cue.Actor != null: m_releateToCameraHorizontalRotation = p.Float(); break;
            case CMD_CUSTOM_SET_OBJECT_ACTIVE: KivoUtils.SetActiveSelf(BodyOf(cue), p.Flag()); break;
            case CMD_CUSTOM_SET_DIALOG: Panel.OrNull()?.StopDialog(); ShowDialog(p); break;
            case CMD_CUSTOM_MODIFY_OBJECT_LAYER: SetLayer(BodyOf(cue), Layers.IndexOf(p.Text())); break;
            case CMD_CUSTOM_ENABLE_ENTITY_UPDATE:
                base.Execute(id, p, cue);
                // The cinematic is played by its host's update, so the host has to stay active.
                host?.SetActive(true);
                break;
            case CMD_CUSTOM_SET_TARGETS_LAYER: SetLayerOfTargets(p.Int(), Layers.IndexOf(p.Text())); break;
            case CMD_CUSTOM_SET_ACTIVE_TRIGGER: Scene.ActiveTrigger(p.Int()); break;
            // Caught here only to do nothing; otherwise they would reach the base class.
            case CMD_CUSTOM_PLAY_CAMERA_BINDVFX or CMD_CUSTOM_SHOW_ASIDE: break;
            default: base.Execute(id, p, cue); break;
        }
    }

    protected override Transform? BodyOf(in Cue cue) => cue.Track.Role is { IsLocal: true } ? HostRoot : base.BodyOf(cue);

    protected override void PlaceEffect(string path, Vector3 position, Vector3 angles, Vector3 scale, int layer)
    {
        if (host == null) return;
        if (layer >= 0 && LayerUtils.ContainLayer(layer, LayerUtils.UI_Mask))
        {
            // The position was designed for the default aspect ratio.
            position.x *= UIManager.Instance.SceneAspectRatio / ScreenConfig.defaultAspectRatio;
            // Width and height are replaced by the UI's own scale; only the depth of the key frame
            // survives.
            scale = new(UIManager.UIVfxScale, UIManager.UIVfxScale, scale.z);
        }
        else if (m_transformHostCoordinateSystem && HostRoot.OrNull() is { } root)
        {
            // A host at (10, 0, 5), unturned and unscaled, puts an effect designed at (0, 1, 2) at
            // (10, 1, 7).
            position = root.TransformPoint(position);
            angles = Quaternion.Look(root.TransformDirection(Quaternion.Euler(angles) * Vector3.Forward)).EulerAngles;
        }
        base.PlaceEffect(path, position, angles, scale, layer);
    }

    protected override void ShowCharacters(CinematicClipData clip, bool show, int range)
    {
        base.ShowCharacters(clip, show, range);
        if (range == HideRange_AllSkillTargets)
            Show(clip, TargetsOfHost.Where(target => !target.IsDead()), show, LayerUtils.HightLightPlayer);
        if (range != HideRange_AllMonsters) return;
        ShowMonsterNames(show);
        // Hiding hands the clip a callback that turns the names back on; showing hands it null
        // instead.
        clip.Borrow(HUDManager.Instance, show ? null : () => ShowMonsterNames(true));
    }

    private static void ShowMonsterNames(bool show)
    {
        // Enabling would also add the displays of enemies that haven't been hit yet.
        foreach (var monster in Scene.monsters.Where(HUDManager.Instance.HasHUD)) HUDManager.Instance.EnableHUD(monster, show);
    }

    private void SetLayerOfTargets(int range, int layer)
    {
        // The first range takes the targets of the local player's skill, not the host's. An
        // unknown range, or a missing local player, changes nothing.
        var targets = range switch
        {
            TargetRange_All => Scene.localPlayer?.CurrentSkill?.allTargets ?? [],
            TargetRange_CurSelected or TargetRange_Attacking => TargetsOfHost,
            TargetRange_LocalPlayer when Scene.localPlayer is { } player => [player],
            _ => [],
        };
        foreach (var target in targets) SetLayer(target.transform, layer);
    }

    protected override void SetLayerOfSceneEffects(Transform root, int layer)
    {
        // Only direct children that are switched on are passed on; inactive ones keep their layer.
        for (var i = 0; i < root.ChildCount; i++)
            if (root.Child(i).GameObject.ActiveSelf) SetLayer(root.Child(i), layer);
    }
}
