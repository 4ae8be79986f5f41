namespace Mirad;

/// <summary>Camera moves along curves, relative to its initial position.</summary>
public sealed partial class CameraControl
{
    private const int AnimationCurvePositionX = 0, AnimationCurvePositionY = 1, AnimationCurvePositionZ = 2;
    private const int AnimationCurveRotationX = 3, AnimationCurveRotationY = 4, AnimationCurveMax = 5;

    private Curve?[] m_cameraCurves = new Curve?[AnimationCurveMax];
    // The length of the move in seconds, and the sign of its offsets.
    private float m_evaluateTime;
    private float m_curEvaluateAmountPerDelta = 1;
    private bool m_cameraPositionCureLoop;
    private Action? m_curveMoveCallBack;

    public void SetSmoothEndCallBack(Action? ended) => m_curveMoveCallBack = ended;

    /// <summary>Whether the move under way will still call this at its end.</summary>
    public bool WillTell(Action ended) =>
        m_curveMoveCallBack == ended && GetMotion(CAMERA_MOTION.ANIMATION_CURVE) && !GetMotion(CAMERA_MOTION.STOP);

    /// <param name="positionX">Metres to the right over time; the time of its last key is the length of the whole move.</param>
    /// <param name="revert">Moves the other way.</param>
    public void SetPositionAnimationCurve(
        Curve? positionX, Curve? positionY, Curve? positionZ, Curve? rotationX, Curve? rotationY, Action? ended, bool loop, bool revert)
    {
        m_cameraCurves = [positionX, positionY, positionZ, rotationX, rotationY];
        m_evaluateTime = Common.KivoUtils.GetAnimationCurveTime(positionX);
        m_curEvaluateTime = 0;
        m_curEvaluateAmountPerDelta = revert ? -1 : 1;
        m_cameraPositionCureLoop = loop;
        m_curveMoveCallBack = ended;
        SetMotion_Off(CAMERA_MOTION.ANIMATION_FOLLOW);
        SetMotion_Off(CAMERA_MOTION.SIMPLE_FOLLOW);
        SetMotion_On(CAMERA_MOTION.ANIMATION_CURVE);
    }

    private void MoveAlongCurves(float dt)
    {
        m_curEvaluateTime += dt;
        var rotation = m_cameraCurrentRoration;
        var (right, up, forward) = (rotation * Vector3.Right, rotation * Vector3.Up, rotation * Vector3.Forward);
        var offset = right * At(AnimationCurvePositionX) + up * At(AnimationCurvePositionY) + forward * At(AnimationCurvePositionZ);
        var turn = Quaternion.AngleAxis(At(AnimationCurveRotationX), right) * Quaternion.AngleAxis(At(AnimationCurveRotationY), up);
        Place(m_cameraCurrentPos + offset * m_curEvaluateAmountPerDelta, turn * rotation);
        if (m_cameraPositionCureLoop)
        {
            if (m_curEvaluateTime >= 0 && m_curEvaluateTime <= m_evaluateTime) return;
            m_curEvaluateTime = Math.Clamp(m_curEvaluateTime, 0, m_evaluateTime);
            m_curEvaluateAmountPerDelta = -m_curEvaluateAmountPerDelta;
        }
        else if (m_curEvaluateTime >= m_evaluateTime)
        {
            var ended = m_curveMoveCallBack;
            m_curveMoveCallBack = null;
            ended?.Invoke();
        }
    }

    private float At(int slot) => m_cameraCurves[slot]?.Evaluate(m_curEvaluateTime) ?? 0;
}
