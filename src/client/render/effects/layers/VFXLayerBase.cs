using Common;

namespace Mirad;

/// <summary>
/// One layer of an effect: it is active in a time window of the effect, in which it moves, rotates and scales. Its curves use the phase,
/// which runs from 0 at the start of the window to 1 at its end.
/// </summary>
public class VFXLayerBase : Behaviour
{
    private const float ShortestLife = 0.0001f;

    /// <summary>The window, in seconds of the effect.</summary>
    public float m_fStarTime, m_fEndTime = 1;
    public bool m_bLoop;
    public bool m_bIncludedInHighQuality = true, m_bIncludedInLowQuality = true;

    /// <summary>Always faces the camera horizontally; of its rotation only the y angle is added to that.</summary>
    public bool m_bForceFaceCamera;

    /// <summary>A curve for each of x, y and z. It is used if its axis is enabled and it has at least two keys.</summary>
    public Curve?[] m_kTranslateAnimCurves = [], m_kRotAnimCurves = [], m_kScaleAnimCurves = [];
    public bool m_bTranslateEnabled, m_bTranslateEnabled_X, m_bTranslateEnabled_Y, m_bTranslateEnabled_Z;
    public bool m_bRotationEnabled, m_bRotationEnabled_X, m_bRotationEnabled_Y, m_bRotationEnabled_Z;
    public bool m_bScaleEnabled, m_bScaleEnabled_X, m_bScaleEnabled_Y, m_bScaleEnabled_Z;

    /// <summary>Relative to the parent's axes; otherwise to its own.</summary>
    public bool m_bTranslateWorldSpace = true, m_bRotationeWorldSpace = true;

    /// <summary>The x curve is used for all axes.</summary>
    public bool m_bUniformScale = true;

    protected float m_fPhase;
    private bool m_bCurInclude = true;
    private int m_iLoopedCount;
    private float m_fInvLifeTime;
    private Vector3 m_kInitPos, m_kInitScale;
    private Quaternion m_kInitRot;

    public static Camera? SceneMainCamera { get; set; }

    /// <summary>Whether the layer is part of the current quality level.</summary>
    public bool isInclude => m_bCurInclude;

    private bool HasWindow => m_fInvLifeTime > 0;

    public virtual void Init()
    {
        var lifeTime = m_fEndTime - m_fStarTime;
        m_fInvLifeTime = lifeTime < ShortestLife ? 0 : 1 / lifeTime;
        if (!HasWindow)
            ULogFile.sharedInstance.LogErrorEx("ErrorLog", "特效层时间配置错误" + Name); // "Wrong times configured for effect layer"
        (m_kInitPos, m_kInitRot, m_kInitScale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
    }

    public virtual void Active() => (m_iLoopedCount, m_fPhase) = (0, 0);

    public virtual void Deactive()
    {
        (m_iLoopedCount, m_fPhase) = (0, 0);
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (m_kInitPos, m_kInitRot, m_kInitScale);
    }

    public virtual void OnRelease() { }

    public void SetInclude(bool include)
    {
        m_bCurInclude = include;
        SetActive(include);
    }

    public void SetActive(bool bActive) => KivoUtils.SetActiveSelf(GameObject, bActive && m_bCurInclude);

    /// <summary>Without a time window the layer never plays, and doesn't keep its effect alive.</summary>
    public bool IsFinished() => m_fPhase >= 1 || !HasWindow;

    /// <summary>False outside the window. The step that leaves the window still returns true, so that the final pose is applied.</summary>
    /// <param name="time">Seconds of the effect.</param>
    public virtual bool Play(float time, float fPlaySpeed)
    {
        if (!_udpatePlayTime(time)) return false;
        if (m_bForceFaceCamera) FaceCamera();
        if (m_bTranslateEnabled) Translate();
        if (m_bRotationEnabled) Rotate();
        if (m_bScaleEnabled) Scale();
        return true;
    }

    private bool _udpatePlayTime(float time)
    {
        var wasOver = m_fPhase >= 1;
        m_fPhase = Math.Clamp((time - m_fStarTime) * m_fInvLifeTime - m_iLoopedCount, 0, 1);
        if (m_fPhase < 1) return m_fPhase > 0;
        if (!m_bLoop) return !wasOver;
        (m_iLoopedCount, m_fPhase) = (m_iLoopedCount + 1, 0);
        return true;
    }

    /// <summary>The curve's value at the current phase, or null when it isn't set.</summary>
    protected float? Sample(Curve? curve) => curve is { Keys.Count: >= 2 } ? curve.Evaluate(m_fPhase) : null;

    private float? Sample(Curve?[] curves, int axis, bool isEnabled) => isEnabled && axis < curves.Length ? Sample(curves[axis]) : null;

    private Vector3 Sample(Curve?[] curves, bool x, bool y, bool z, float unused) =>
        new(Sample(curves, 0, x) ?? unused, Sample(curves, 1, y) ?? unused, Sample(curves, 2, z) ?? unused);

    private void FaceCamera()
    {
        if (SceneMainCamera != null)
            Transform.Rotation = Quaternion.Look((SceneMainCamera.Transform.Position - Transform.Position).SetY(0));
    }

    private void Translate()
    {
        var offset = Sample(m_kTranslateAnimCurves, m_bTranslateEnabled_X, m_bTranslateEnabled_Y, m_bTranslateEnabled_Z, 0);
        Transform.LocalPosition = m_kInitPos + (m_bTranslateWorldSpace ? offset : Transform.LocalRotation * offset);
    }

    private void Rotate()
    {
        if (m_bForceFaceCamera)
        {
            if (Sample(m_kRotAnimCurves, 1, m_bRotationEnabled_Y) is { } spin)
                Transform.LocalRotation *= Quaternion.Euler(0, spin, 0);
            return;
        }
        var turn = Quaternion.Euler(Sample(m_kRotAnimCurves, m_bRotationEnabled_X, m_bRotationEnabled_Y, m_bRotationEnabled_Z, 0));
        Transform.LocalRotation = m_bRotationeWorldSpace ? turn * m_kInitRot : m_kInitRot * turn;
    }

    private void Scale()
    {
        if (!m_bUniformScale)
            Transform.LocalScale = Vector3.Scale(m_kInitScale,
                Sample(m_kScaleAnimCurves, m_bScaleEnabled_X, m_bScaleEnabled_Y, m_bScaleEnabled_Z, 1));
        else if (Sample(m_kScaleAnimCurves, 0, m_bScaleEnabled_X) is { } size) Transform.LocalScale = m_kInitScale * size;
    }
}
