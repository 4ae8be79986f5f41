/*
 * Offsets and turns the camera by what five optional curves give for the time since the move
 * began. SetPositionAnimationCurve stores the curves, restarts the clock and swaps the follow
 * motions for the curve motion. MoveAlongCurves then advances the clock by dt and places the
 * camera relative to its current position and rotation. A move that doesn't loop reports its end
 * through the callback.
 */
namespace Mirad;

/// <summary>Moves of the camera along curves, relative to where it stood.</summary>
public sealed partial class CameraControl
{
    private Curve? m_right, m_up, m_forward, m_pitch, m_yaw;
    private float m_curveTime;
    private float m_curveLength;
    private float m_curveSign = 1;
    private bool m_cameraPositionCureLoop;
    private Action? m_curveMoveCallBack;

    public void SetSmoothEndCallBack(Action? ended) => m_curveMoveCallBack = ended;

    /// <param name="positionX">Metres to the right over time; its last key ends the whole move.</param>
    /// <param name="revert">Moves the other way.</param>
    public void SetPositionAnimationCurve(
        Curve? positionX, Curve? positionY, Curve? positionZ, Curve? rotationX, Curve? rotationY, Action? ended, bool loop, bool revert)
    {
        (m_right, m_up, m_forward, m_pitch, m_yaw) = (positionX, positionY, positionZ, rotationX, rotationY);
        m_curveLength = Common.KivoUtils.GetAnimationCurveTime(positionX);
        m_curveTime = 0;
        m_curveSign = revert ? -1 : 1;
        m_cameraPositionCureLoop = loop;
        m_curveMoveCallBack = ended;
        SetMotion_Off(CAMERA_MOTION.ANIMATION_FOLLOW);
        SetMotion_Off(CAMERA_MOTION.SIMPLE_FOLLOW);
        SetMotion_On(CAMERA_MOTION.ANIMATION_CURVE);
    }

    private void MoveAlongCurves(float dt)
    {
        m_curveTime += dt;
        var rotation = m_cameraCurrentRoration;
        var (right, up, forward) = (rotation * Vector3.Right, rotation * Vector3.Up, rotation * Vector3.Forward);
        var offset = right * At(m_right) + up * At(m_up) + forward * At(m_forward);
        // Both axes come from the rotation before the turn; yaw is applied first, then pitch.
        var turn = Quaternion.AngleAxis(At(m_pitch), right) * Quaternion.AngleAxis(At(m_yaw), up);
        Place(m_cameraCurrentPos + offset * m_curveSign, turn * rotation);
        if (m_cameraPositionCureLoop)
        {
            if (m_curveTime >= 0 && m_curveTime <= m_curveLength) return;
            m_curveTime = Math.Clamp(m_curveTime, 0, m_curveLength);
            m_curveSign = -m_curveSign;
        }
        else if (m_curveTime >= m_curveLength)
        {
            // Cleared before the call, so later frames past the end don't repeat it, and a
            // callback set from inside it isn't lost.
            var ended = m_curveMoveCallBack;
            m_curveMoveCallBack = null;
            ended?.Invoke();
        }
    }

    /// <summary>
    /// A missing curve counts as 0 and leaves its axis or angle unchanged.
    /// </summary>
    private float At(Curve? curve) => curve?.Evaluate(m_curveTime) ?? 0;
}
