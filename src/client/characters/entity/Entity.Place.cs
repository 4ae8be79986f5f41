using Mirad;
using Mirad.Engine;
using Mirad.Maths;

namespace ZuzOzidi;

// The entity's position. It refers to the ground below the entity; the model may be above it.
public partial class Entity
{
    /// <summary>The transform that moves with the entity; null without a model.</summary>
    public virtual Transform? MoveTransform => transform;

    /// <summary>The root of the model; null without one.</summary>
    public Transform? transform => m_skin?.Root;

    public Vector3 position => transform.OrNull() is { } root ? MoveTransform!.Position - m_bodyInfo.posOffset : Vector3.Zero;

    /// <summary>The ground point (x, z).</summary>
    public Vector2 position2d
    {
        get
        {
            var at = position;
            return new Vector2(at.x, at.z);
        }
    }

    /// <param name="checkState">For kinds that also move other objects, or that it interrupts.</param>
    public virtual void SetPosition(Vector3 position, bool checkState)
    {
        var moved = MoveTransform;
        if (moved != null) moved.Position = position + m_bodyInfo.posOffset;
    }

    public virtual void AddPosOffset(Vector3 offset)
    {
        var moved = MoveTransform;
        if (moved != null) moved.Position = position + offset + m_bodyInfo.posOffset;
    }

    /// <summary>Places the entity on the terrain below or above the point.</summary>
    public void RayCastToGround(Vector3 position) => SetPosition(FuncExtend.GetTerrainPosition(position), true);

    /// <summary>Puts the entity on the terrain where it is, for a body that has changed. Interrupts nothing.</summary>
    public void StandOnGround() => SetPosition(FuncExtend.GetTerrainPosition(position), false);

    public void RayCastToGroundXOZ(Vector2 point) => SetPosition(FuncExtend.GetTerrainPosition(point), true);

    public float GetSqrDistance2d(Vector3 position) => GetSqrDistance2d(new Vector2(position.x, position.z));

    public float GetSqrDistance2d(Vector2 point) => (position2d - point).LengthSquared;

    public float GetDistance2d(Vector3 position) => MathF.Sqrt(GetSqrDistance2d(position));
}
