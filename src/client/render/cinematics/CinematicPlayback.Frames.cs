using Mirad;
using VisualEffect;
using static UniCinematic.CinematicDef;
using static UniCinematic.CinematicHelper;

namespace UniCinematic;

// One frame of a clip. Moves don't store where they began: in each frame every object covers an equal share of the distance left to its
// next key frame.
public abstract partial class CinematicPlayback
{
    /// <summary>The target values of a track's next key frame.</summary>
    protected struct Goal()
    {
        public Vector3 Position = Vector3.Zero, Scale = Vector3.One;
        public Quaternion Rotation = Quaternion.Identity;
        public bool HasPlace;
        public float? FieldOfView;
    }

    /// <summary>The clip, track and actor that a command applies to.</summary>
    protected readonly record struct Cue(CinematicClipData Clip, CinematicTrack Track, CinematicObject? Actor);

    /// <summary>Whether the clip advances in this update. Counts down a delay.</summary>
    protected bool TakesTurn(float deltaTime)
    {
        m_currentCinematicClip?.UpdateSkins();
        if (m_currentCinematicClip == null || m_isCinematicsPause && !m_isCinematicsSkip) return false;
        m_isCinematicsSkip |= m_enableSkipCinematic;
        if (m_cinematicDelayFrameTime < 1) return true;
        m_cinematicDelayFrameTime -= Scene.UsualFrames(deltaTime);
        return false;
    }

    /// <summary>A command has paused the clip, which also holds back overdue frames.</summary>
    protected bool IsHeld => m_isCinematicsPause || m_cinematicDelayFrameTime > 0;

    /// <summary>Plays the next frame. False when no track had any frames left.</summary>
    protected bool PlayFrame(CinematicClipData clip)
    {
        clip.Update();
        var frame = Math.Max(clip.cinematicsFrameTime, 0);
        clip.cinematicsFrameTime = frame + 1;
        var goesOn = false;
        // A command may end the clip, or start another.
        for (var i = 0; i < clip.clipTrackNum && clip == m_currentCinematicClip; i++)
        {
            var track = clip.Tracks[i];
            if (clip.currentFramePos[i] >= track.Frames.Length) continue;
            var next = track.Frames[clip.currentFramePos[i]];
            if (next.KeyFrame <= frame) clip.currentFramePos[i]++;
            PlayTrack(new(clip, track, Cast(clip, track)), next, next.KeyFrame - frame);
            goesOn = true;
        }
        return goesOn;
    }

    /// <summary>Gets the camera or the actor of a track when it is first needed.</summary>
    private CinematicObject? Cast(CinematicClipData clip, CinematicTrack track)
    {
        if (track.Type == ECinemaicClipTrackType.Camera && !clip.isControlCamera)
            (clip.isControlCamera, clip.cinematicCamera) = (true, BorrowCamera());
        if (track.Role is not { } role) return clip.Get(track.Name);
        if (!clip.Has(track.Name))
            clip.Add(track.Name, CreateCinematicObject(role.DataType, role.DataID, role.DataIndex, role.ModelPath, role.IsLocal));
        var actor = clip.Get(track.Name);
        if (actor != null) Dress(actor);
        return actor;
    }

    /// <summary>Carries out again what still holds of a clip that another one has interrupted.</summary>
    protected void Repeat(CinematicClipData clip)
    {
        for (var i = 0; i < clip.clipTrackNum; i++)
        {
            var track = clip.Tracks[i];
            foreach (var (id, bytes) in track.Frames.Take(clip.currentFramePos[i]).SelectMany(static frame => frame.Commands))
                if (Lasts(id, bytes)) Execute(id, new(bytes, this), new(clip, track, Cast(clip, track)));
        }
    }

    private static bool Lasts(int id, byte[] bytes) => id switch
    {
        CMD_CAMERA_SET_PARAM or CMD_BASIC_TIMESCALE or CMD_CUSTOM_SHOW_MARGIN => true,
        // The other one may have hidden the same, and shown it at its end.
        CMD_CUSTOM_HIDE_ALL_TARGET or CMD_CUSTOM_HIDE_SCENE_ATTACKABLE_OBJECTS or CMD_CUSTOM_HIDE_SCENE_DYNAMIC_VFX
            or CMD_CUSTOM_ENABLE_ENTITY_UPDATE => true,
        CMD_CUSTOM_SET_POSTPROCESS =>
            (CVisualEffectType)new CinematicParameters(bytes).Int() is not (CVisualEffectType.Fade or CVisualEffectType.RadiaBlur),
        _ => false,
    };

    /// <param name="framesLeft">Frames until the key frame; below 0 when another one with the same number has delayed it.</param>
    private void PlayTrack(in Cue cue, CinematicFrame next, int framesLeft)
    {
        var goal = new Goal();
        foreach (var (id, bytes) in next.Commands)
        {
            var parameters = new CinematicParameters(bytes, this);
            if (id is CMD_CAMERA_SET_TRANSFORM or CMD_OBJECT_SET_TRANSFORM)
            {
                (goal.Position, goal.Rotation, goal.Scale) = (parameters.Vector(), Quaternion.Euler(parameters.Vector()), parameters.Vector());
                goal.HasPlace = CanPlace;
            }
            else if (id == CMD_CAMERA_SET_FOV) goal.FieldOfView = parameters.Float();
            else if (id == CMD_OBJECT_SET_ANIM && framesLeft <= 0) cue.Actor?.PlayAnimationInCinematic(parameters.Text(), (WrapMode)parameters.Int());
            else if (framesLeft == 0) Execute(id, parameters, cue);
            if (cue.Clip != m_currentCinematicClip) return;
        }
        if (framesLeft < 0) return;
        if (cue.Track.Type != ECinemaicClipTrackType.Camera) MoveActor(cue.Actor, goal, framesLeft);
        else if (cue.Clip.cinematicCamera.OrNull() is { } camera)
        {
            Cameras.SteadyCamera();
            MoveCamera(camera, goal, framesLeft);
        }
    }

    /// <summary>Reads a text of a command. The decoded text is cached, since loops read it again and again.</summary>
    public string CacheToString(byte[] data, ref int position)
    {
        var place = (data, position);
        if (!m_dicCinematicStrData.TryGetValue(place, out var text))
            return m_dicCinematicStrData[place] = ConvetToString(data, ref position);
        position += DefaultWriteStringLength;
        return text;
    }

    protected virtual void MoveActor(CinematicObject? actor, in Goal goal, int framesLeft)
    {
        if (!goal.HasPlace || actor == null || actor.skin == null) return;
        actor.SetPositionInCinematic(CalculateLinearVector(actor.GetPositionInCinematic(), goal.Position, framesLeft));
        actor.SetRotationInCinematic(CalculateLinearQuaternion(actor.GetRotationInCinematic(), goal.Rotation, framesLeft));
        actor.SetScaleInCinematic(CalculateLinearVector(actor.GetScaleInCinematic(), goal.Scale, framesLeft));
    }

    protected virtual void MoveCamera(Camera camera, in Goal goal, int framesLeft)
    {
        Approach(camera.Transform, goal, framesLeft);
        Zoom(camera, goal, framesLeft);
    }

    protected static void Approach(Transform place, in Goal goal, int framesLeft)
    {
        if (!goal.HasPlace) return;
        place.Position = CalculateLinearVector(place.Position, goal.Position, framesLeft);
        place.Rotation = CalculateLinearQuaternion(place.Rotation, goal.Rotation, framesLeft);
    }

    protected static void Zoom(Camera camera, in Goal goal, int framesLeft)
    {
        if (goal.FieldOfView is > 0 and var degrees)
            camera.FieldOfView = CalculateLinearSingleValue(camera.FieldOfView, degrees, framesLeft);
    }

    /// <summary>Whether the positions in key frames can be applied.</summary>
    protected virtual bool CanPlace => true;

    protected abstract Camera? BorrowCamera();

    /// <summary>Null when there is no model.</summary>
    public abstract CinematicObject? CreateCinematicObject(ModelDataType dataType, int dataID, int dataIndex, string modelPath, bool islocalObject);

    /// <summary>Called before each frame of an actor.</summary>
    protected virtual void Dress(CinematicObject actor) { }
}
