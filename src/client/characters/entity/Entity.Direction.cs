using Mirad;
using Mirad.Maths;

namespace ZuzOzidi;

// The entity's direction: its yaw in radians, where 0 faces +z and a quarter turn faces +x.
public partial class Entity
{
    /// <summary>Radians a second.</summary>
    public const float BaseRotationSpeed = 9.424778f;
    // Points nearer than this (squared) don't change the direction.
    private const float Epsilon_RotateLenSq = 0.001f;
    private const float SameDirection = 1e-10f;

    private MathEx.Interpolator_Linear? m_roter;
    private Vector3 m_movingDirection = Vector3.Forward;

    private void ResetYaw()
    {
        m_roter = new MathEx.Interpolator_Linear();
        m_roter.SetSpeed(BaseRotationSpeed);
    }

    private float Yaw => m_roter?.Get() ?? 0;
    private float WantedYaw => m_roter?.GetDest() ?? 0;

    /// <param name="smooth">Turn over the next frames instead of at once.</param>
    /// <param name="normalized">The direction is already horizontal and normalized.</param>
    public void SetDirection(Vector3 direction, bool smooth = false, bool normalized = false)
    {
        if (m_roter == null || direction.LengthSquared < SameDirection) return;
        if (!normalized)
        {
            direction.y = 0;
            direction = direction.Normalized;
        }
        if ((direction - m_movingDirection).LengthSquared >= SameDirection)
        {
            m_movingDirection = direction;
            var target = MathF.Acos(Math.Clamp(direction.z, -1, 1));
            if (direction.x < 0) target = -target;
            var current = MathLib.NormalizeRadian(m_roter.Get());
            var wanted = MathLib.NormalizeRadian(target);
            // Turns the shorter way.
            if (wanted - current < -MathF.PI) wanted += MathF.Tau;
            else if (wanted - current > MathF.PI) wanted -= MathF.Tau;
            m_roter.SetCur(current);
            m_roter.SetDest(wanted);
        }
        if (!smooth) TurnTo(m_roter.GetDest());
    }

    public void SetDirection2d(Vector2 direction, bool smooth = false, bool normalized = false) =>
        SetDirection(new Vector3(direction.x, 0, direction.y), smooth, normalized);

    public void LookAtPosition(Vector3 position, bool smooth = false)
    {
        var way = position - this.position;
        way.y = 0;
        if (way.LengthSquared >= Epsilon_RotateLenSq) SetDirection(way / way.Length, smooth, true);
    }

    public void SetTargetPosition(Vector3 position) => LookAtPosition(position);

    public void SetTargetPosition(Vector2 point) => LookAtPosition(new Vector3(point.x, 0, point.y));

    public Vector2 GetTargetDirection2d(Vector2 position)
    {
        var way = position - position2d;
        return way.LengthSquared < Epsilon_RotateLenSq ? new Vector2(0, 1) : way.Normalized;
    }

    /// <summary>Faces the angle at once.</summary>
    public void ResetDirection(float facing)
    {
        if (m_roter == null) return;
        m_roter.SetDest(MathLib.NormalizeRadian(facing));
        // Otherwise turning back to the previous direction would be ignored as no change.
        m_movingDirection = DirectionOf(facing);
        TurnTo(m_roter.GetDest());
    }

    public void ResetDirection(Vector3 target) => SetDirection(target, false, true);

    /// <summary>In radians a second; the usual speed when not above 0. Returns the previous speed.</summary>
    public float SetRotationSpeed(float speed)
    {
        if (m_roter == null) return BaseRotationSpeed;
        var before = m_roter.GetSpeed();
        m_roter.SetSpeed(speed > 0 ? speed : BaseRotationSpeed);
        return before;
    }

    public Vector3 GetFacingDirection() => DirectionOf(Yaw);

    public Vector2 GetFacingDirection2d() => new(MathF.Sin(Yaw), MathF.Cos(Yaw));

    /// <summary>Where the entity is turning to.</summary>
    public Vector3 GetMovingDirection() => DirectionOf(WantedYaw);

    public Vector2 GetMovingDirection2d() => new(MathF.Sin(WantedYaw), MathF.Cos(WantedYaw));

    private static Vector3 DirectionOf(float yaw) => new(MathF.Sin(yaw), 0, MathF.Cos(yaw));

    public virtual void UpdateRotation(float elapsedTime)
    {
        if (m_roter == null) return;
        var before = m_roter.Get();
        m_roter.Update(elapsedTime);
        if (m_roter.Get() == before) return;
        var moved = MoveTransform;
        if (moved != null) moved.Rotation = RotationOf(m_roter.Get());
    }

    /// <summary>Rotates the model around its own axes, in degrees.</summary>
    public virtual void Rotate(float x, float y, float z)
    {
        var moved = MoveTransform;
        if (moved != null) moved.Rotate(x, y, z);
    }

    private void TurnTo(float yaw)
    {
        m_roter!.SetCur(yaw);
        var moved = MoveTransform;
        if (moved != null) moved.Rotation = RotationOf(yaw);
    }

    private static Quaternion RotationOf(float yaw) => Quaternion.AngleAxis(yaw * 57.29578f, Vector3.Up);
}
