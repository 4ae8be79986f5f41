using Common;
using Mirad;
using VeRazov;

namespace UniCinematic;

/// <summary>Plays the cinematics of one character: its great skills, its entrance and its death. They never loop.</summary>
public sealed partial class PrivateCinematic(Character? host = null) : CinematicPlayback
{
    public const string PrivateCinematicCamera = "PrivateCinematicCamera";

    private static readonly Dictionary<int, PrivateCinematic> m_dicPrivateCinematic = [];

    /// <summary>The camera's position relative to the host.</summary>
    private GameObject? m_oriCameraObject;
    private bool m_transformHostCoordinateSystem = true;

    /// <summary>A key frame has placed the camera relative to the host.</summary>
    private bool _isBesideHost;

    /// <summary>Degrees by which the camera's path is rotated around the host.</summary>
    private float m_releateToCameraHorizontalRotation;
    private string m_cinematicName = "";

    public Character? host { get; set; } = host;

    private Transform? HostRoot => host?.transform;

    /// <summary>Keeps the cinematics of a kind of monster until the player leaves the map. An id that is already taken isn't replaced.</summary>
    public static void CachePrivateCinematic(int id, PrivateCinematic? privateCinematic)
    {
        if (privateCinematic != null) m_dicPrivateCinematic.TryAdd(id, privateCinematic);
    }

    public static PrivateCinematic? GetPrivateCinematic(int id) => m_dicPrivateCinematic.GetValueOrDefault(id);

    public static void UnloadPrivateCinematic() => m_dicPrivateCinematic.Clear();

    /// <summary>Adds the clips of a file to the loaded ones. False when the file is missing, or there are still no clips.</summary>
    public bool LoadCinematic(string cinematicFullPath)
    {
        if (!FileUtilsExtend.FileExist(cinematicFullPath)) return false;
        if (cinematicFullPath != m_cinematicName && CinematicHelper.LoadCinematicData(m_cinematicName = cinematicFullPath) is { } clips)
            (m_cinematicData ??= []).AddRange(clips);
        return cineamticClipNum > 0;
    }

    /// <inheritdoc cref="InitCinematic(int, CinematicCallFunction?, CinematicCallFunction?, bool)"/>
    public bool InitCinematic(string cinematicName, CinematicCallFunction? startFunction, CinematicCallFunction? endFunction, bool cameraBindHost) =>
        InitCinematic(GetCinemiticIndex(cinematicName), startFunction, endFunction, cameraBindHost);

    /// <summary>Makes a clip the current one, ready to start. False when there is no such clip.</summary>
    /// <param name="cameraBindHost">Camera and effect positions are relative to the host; otherwise to the world's origin.</param>
    public bool InitCinematic(int index, CinematicCallFunction? startFunction, CinematicCallFunction? endFunction, bool cameraBindHost)
    {
        if (ClipAt(index) is not { } clip) return false;
        // Only ending the previous clip resumes the fight and returns the camera.
        EndCinematic(true);
        Prepare(clip, startFunction, endFunction);
        (m_currentCinematicClip, m_transformHostCoordinateSystem, m_releateToCameraHorizontalRotation) = (clip, cameraBindHost, 0);
        return true;
    }

    /// <param name="previewFrameTime">The frame to go to; below 0 the time decides.</param>
    public void UpdateCinematic(int previewFrameTime = CinematicDef.PREVIEW)
    {
        // The host moves in every picture, and the clip only in some.
        if (_isBesideHost && m_cameraSyncSmooth == CameraSyncType.Undefine && cinematicCamera.OrNull() is { } camera) PlaceBesideHost(camera);
        if (!TakesTurn(Clock.Delta)) return;
        m_frameTime += m_useUnscaleDeltaTime ? Clock.UnscaledDelta : Clock.Delta;
        var target = previewFrameTime >= 0 ? previewFrameTime : (int)(m_frameTime / CinematicDef.DefaultDelayTime + CinematicDef.Tolerance);
        var clip = m_currentCinematicClip!;
        while (clip == m_currentCinematicClip && Math.Max(clip.cinematicsFrameTime, 0) < target && (m_isCinematicsSkip || !IsHeld))
        {
            if (PlayFrame(clip) && !m_isCinematicsSkip) continue;
            EndCinematic(false);
            return;
        }
    }

    public override void EndCinematic(bool forceEnd)
    {
        if (m_currentCinematicClip is not { } clip) return;
        DestoryCustomCmdObject(m_enableSkipCinematic);
        Unblock();
        (m_currentCinematicClip, m_frameTime) = (null, 0);
        Drop(clip);
        KivoUtils.DestroyObject(m_oriCameraObject);
        m_oriCameraObject = null;
        Reveal(host);
        Reveal(Scene.localPlayer);
        // Called last, since the callback may start the next cinematic at once.
        CallEnd(clip);
    }

    private static void Reveal(Character? character)
    {
        character?.SetRender(true, -1);
        KivoUtils.SetActiveSelf(character?.transform, true);
    }

    /// <summary>Ends the current clip, and unloads the clips unless they are shared with other monsters.</summary>
    public void Dispose()
    {
        EndCinematic(false);
        if (m_dicPrivateCinematic.ContainsValue(this)) host = null;
        else Clear();
    }

    public override void Clear()
    {
        base.Clear();
        m_cinematicName = "";
    }

    public override CinematicObject? CreateCinematicObject(ModelDataType dataType, int dataID, int dataIndex, string modelPath, bool islocalObject)
    {
        if (!islocalObject)
            return CinematicManager.Instance.TakeUnderRoot(CinematicObject.Create(dataType, dataID, dataIndex, modelPath, false, false));
        (host as Player)?.GetOff();
        return CinematicObject.Create(host);
    }

    protected override bool CanPlace => host != null;

    protected override void Start(VFXBase effect) => effect.Play(true, true);

    protected override Camera? BorrowCamera()
    {
        if (Cameras.GetCinematicCamera(false).OrNull() is not { } camera) return null;
        (m_oriCameraObject, _isBesideHost) = (new GameObject(PrivateCinematicCamera), false);
        KivoUtils.CopyTransformRT(camera.Transform, m_oriCameraObject.Transform);
        if (m_transformHostCoordinateSystem) UIManager.Instance.SetCameraActive(UIManager.LayerUI_0, true);
        return camera;
    }

    protected override void SetCameraControl(CameraSyncType type, float seconds)
    {
        if (type is not (CameraSyncType.ShotCut or CameraSyncType.SmoothMove or CameraSyncType.Keep)) return;
        var cuts = type == CameraSyncType.ShotCut;
        Cameras.ResetCameraControl(cuts, cuts ? 0 : seconds);
        if (cuts) Cameras.SetFollowDefaultTarget(true);
        if (type != CameraSyncType.Keep || Cameras.cameraControl.OrNull() is not { } control) return;
        control.SetMotion_Off(CAMERA_MOTION.SIMPLE_FOLLOW);
        control.SetMotion_Off(CAMERA_MOTION.ANIMATION_CURVE);
    }

    protected override void MoveCamera(Camera camera, in Goal goal, int framesLeft)
    {
        if (m_cameraSyncSmooth == CameraSyncType.ShotCut) return;
        Zoom(camera, goal, framesLeft);
        if (!m_transformHostCoordinateSystem) Approach(camera.Transform, goal, framesLeft);
        else if (goal.HasPlace && m_oriCameraObject.OrNull()?.Transform is { } relative)
        {
            Approach(relative, goal, framesLeft);
            _isBesideHost = true;
            PlaceBesideHost(camera);
        }
    }

    private void PlaceBesideHost(Camera camera)
    {
        if (HostRoot.OrNull() is not { } root || m_oriCameraObject.OrNull()?.Transform is not { } relative) return;
        // Ignores the host's scale, which would move the camera away from a host that has grown.
        var heading = Quaternion.AngleAxis(m_releateToCameraHorizontalRotation, Vector3.Up) * root.Rotation;
        camera.Transform.Position = root.Position + heading * relative.Position;
        camera.Transform.Forward = heading * relative.Forward;
    }
}
