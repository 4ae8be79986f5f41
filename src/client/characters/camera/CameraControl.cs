using Common;
using MathEx;
using UniCinematic;

namespace Mirad;

/// <summary>
/// Positions the main camera: behind a target, beside one of its bones, or along curves. Angles in degrees, distances in metres.
/// </summary>
public sealed partial class CameraControl : Behaviour
{
    private const float KDefualtInterpolaterTimeSec = 1;
    private const float SmoothTime = 0.05f;

    private readonly Interpolator_SimpleLinear m_linearDistance = new();
    private readonly Interpolator_Quaternion m_linearQuaternion = new();
    private readonly bool[] m_motionList = new bool[(int)CAMERA_MOTION.END - 1];
    private readonly Stack<CameraControlParams> m_stackParams = new();
    private CameraControlParams m_param = new();

    private Transform? m_followTarget;
    private Transform? m_followActionTarget;
    private Vector3 m_followActionTargetFixedPosition;
    private Vector3 m_cameraCurrentPos;
    private Quaternion m_cameraCurrentRoration = Quaternion.Identity;
    private readonly Vector3 m_followDir = Vector3.Forward;
    // The time on the curves; while following a target, the seconds left to smooth the motion. So the camera also returns smoothly from a curve.
    private float m_curEvaluateTime;
    private bool m_skipFirstSmooth, m_followMoveWithZPosition;
    private bool m_setBossCameraFollowTarget;

    protected override void OnCreated() => Intialize();

    private void Intialize()
    {
        m_linearDistance.SetInitial(0, 0, KDefualtInterpolaterTimeSec);
        SetMotion_On(CAMERA_MOTION.SIMPLE_FOLLOW);
    }

    public Transform? FollowTarget => m_followTarget;

    /// <summary>The next frame places the camera at its goal at once instead of smoothing the motion.</summary>
    public bool SkipFirstSmooth { get => m_skipFirstSmooth; set => m_skipFirstSmooth = value; }

    /// <summary>Uses the target's own height, not that of the ground below it.</summary>
    public bool FollowMoveWithZPosition { get => m_followMoveWithZPosition; set => m_followMoveWithZPosition = value; }

    public float GetFollowDistance() => m_param.followDistance;
    public float GetPitch() => m_param.rotation.EulerAngles.x;
    public float GetYaw() => m_param.rotation.EulerAngles.y;
    public float GetTargetOffsetY() => m_param.targetOffsetY;
    public void SetTargetOffsetY(float height) => m_param.targetOffsetY = height;
    public void SetFollowDistanceScale(float scale) => m_param.followDistanceScale = scale;
    public void SetFollowTarget(Transform? target) => m_followTarget = target;

    /// <summary>Shifts the camera along its own axes for the next frame only.</summary>
    public void SetForwardUpOffset(float forward, float up) => (m_param.forwardOffset, m_param.upOffset) = (forward, up);

    /// <summary>Glides from the local player to the boss; the last one set is used. Otherwise the player is followed again, at once.</summary>
    public bool SetBossCameraFollowTarget
    {
        get => m_setBossCameraFollowTarget;
        set
        {
            m_setBossCameraFollowTarget = value;
            CameraManager.Instance.SetFollowDefaultTarget(true);
            if (!value || GameSceneManager.Instance.monsters.FindLast(monster => monster.IsMonsterBoss()) is not { } boss) return;
            CameraManager.Instance.SetCameraTarget(boss, false);
            SkipFirstSmooth = false;
        }
    }

    public bool GetMotion(CAMERA_MOTION motion) => IsSwitch(motion) && m_motionList[(int)motion - 1];
    public void SetMotion_On(CAMERA_MOTION motion) => SetMotion(motion, true);
    public void SetMotion_Off(CAMERA_MOTION motion) => SetMotion(motion, false);

    public void SetMotion(CAMERA_MOTION motion, bool on)
    {
        if (!IsSwitch(motion)) return;
        switch (motion)
        {
            case CAMERA_MOTION.ANIMATION_CURVE when on:
                (m_cameraCurrentPos, m_cameraCurrentRoration) = (Transform.Position, Transform.Rotation);
                break;
            case CAMERA_MOTION.ANIMATION_CURVE when GetMotion(motion):
                Place(m_cameraCurrentPos, m_cameraCurrentRoration);
                break;
            case CAMERA_MOTION.ANIMATION_FOLLOW:
                m_cameraCurrentPos = Transform.Position;
                if (m_followTarget == null) break;
                m_followActionTarget = KivoUtils.GetChildByName(m_followTarget, "Bip", 3);
                if (m_followActionTarget != null) m_followActionTargetFixedPosition = m_followActionTarget.Position;
                break;
        }
        m_motionList[(int)motion - 1] = on;
    }

    private static bool IsSwitch(CAMERA_MOTION motion) => motion is > CAMERA_MOTION.NONE and < CAMERA_MOTION.END;

    /// <summary>Places the camera for this frame.</summary>
    public void ImpletmentUpdate(float dt)
    {
        if (!Enabled || GetMotion(CAMERA_MOTION.STOP)) return;
        if (GetMotion(CAMERA_MOTION.SIMPLE_FOLLOW))
        {
            UpdateDistancePitchYaw(dt);
            UpdateSimpleFollow();
        }
        else if (GetMotion(CAMERA_MOTION.ANIMATION_FOLLOW)) FollowBone();
        else if (GetMotion(CAMERA_MOTION.ANIMATION_CURVE)) MoveAlongCurves(dt);
        UpdateSFXListen();
    }

    public void UpdateDistancePitchYaw(float dt)
    {
        m_linearDistance.Update(dt);
        m_linearQuaternion.Update(dt);
        m_param.followDistance = m_linearDistance.Get() * m_param.followDistanceScale;
        m_param.rotation = m_linearQuaternion.Get();
    }

    public void UpdateSimpleFollow()
    {
        if (m_followTarget == null)
        {
            m_followTarget = GameSceneManager.Instance.localPlayer?.transform;
            return;
        }
        var start = Transform.Position;
        var ground = FollowMoveWithZPosition ? m_followTarget.Position : m_followTarget.Position.GetTerrainPosition();
        var desired = ground + Vector3.Up * m_param.targetOffsetY - m_param.rotation * m_followDir * m_param.followDistance
            + Transform.Forward * m_param.forwardOffset + Transform.Up * m_param.upOffset;
        Place(Approach(start, desired), m_param.rotation);
        SetForwardUpOffset(0, 0);
    }

    private Vector3 Approach(Vector3 start, Vector3 desired)
    {
        if (m_curEvaluateTime > 0)
        {
            m_curEvaluateTime = Math.Max(0, m_curEvaluateTime - Clock.Delta);
            return start + (desired - start) / (m_curEvaluateTime + 1);
        }
        if (SkipFirstSmooth)
        {
            SkipFirstSmooth = false;
            return desired;
        }
        var velocity = Vector3.Zero;
        return Vector3.SmoothDamp(start, desired, ref velocity, SmoothTime, Clock.SmoothDelta);
    }

    private void FollowBone()
    {
        if (m_followActionTarget != null)
            Transform.Position = m_cameraCurrentPos + (m_followActionTarget.Position - m_followActionTargetFixedPosition);
    }

    /// <summary>Changes to another distance and rotation over some seconds.</summary>
    public void SetCameraInterpolateInfo(float distance, Quaternion rotation, float seconds)
    {
        m_linearDistance.SetInitial(m_param.followDistance, distance, seconds);
        m_linearQuaternion.SetInitial(m_param.rotation, rotation, seconds);
        m_curEvaluateTime = seconds;
    }

    public void SetCameraInterpolateInfo(float distance, float pitch, float yaw, float seconds) =>
        SetCameraInterpolateInfo(distance, Quaternion.Euler(pitch, yaw, 0), seconds);

    /// <summary>Applies another distance and rotation immediately.</summary>
    public void SetDistancePicthYaw(float distance, float pitch, float yaw, float seconds)
    {
        m_param.followDistance = distance;
        m_param.rotation = Quaternion.Euler(pitch, yaw, 0);
        m_linearDistance.SetInitial(distance, distance, seconds);
        m_linearQuaternion.SetInitial(m_param.rotation, m_param.rotation, seconds);
    }

    /// <summary>Saves the current view for <see cref="Pop"/>; a running change is finished first.</summary>
    public void Push()
    {
        UpdateDistancePitchYaw(float.MaxValue);
        m_stackParams.Push(m_param.Copy());
    }

    /// <summary>Restores the view that was saved last, over some seconds.</summary>
    public void Pop(float seconds)
    {
        if (!m_stackParams.TryPop(out var kept)) return;
        m_param = kept.Copy();
        if (seconds > 0)
        {
            m_param.rotation = Transform.Rotation;
            SetCameraInterpolateInfo(kept.followDistance, kept.rotation, seconds);
        }
        else m_linearQuaternion.SetInitial(kept.rotation, kept.rotation, KDefualtInterpolaterTimeSec);
        // The stored distance already includes the scale, which the next frame applies again.
        var distance = kept.followDistanceScale == 0 ? kept.followDistance : kept.followDistance / kept.followDistanceScale;
        m_linearDistance.SetInitial(distance, distance, KDefualtInterpolaterTimeSec);
    }

    public void Clear()
    {
        m_stackParams.Clear();
        m_curEvaluateTime = 0;
    }

    /// <summary>Sounds are heard where the target is.</summary>
    public void UpdateSFXListen()
    {
        if (m_followTarget != null) SFXManager.Instance.MoveListener(m_followTarget.Position);
    }

    private void Place(Vector3 position, Quaternion rotation)
    {
        Transform.Position = position;
        Transform.Rotation = rotation;
    }
}
