/*
 * Sums the weighted positions, rotations and scales that clips add, until Write sets the transform
 * once and clears the sums for the next round. A part that got no weight keeps the transform's
 * current value.
 */
namespace Mirad.Engine;

/// <summary>A transform that clips animate. Several clips are blended by weight.</summary>
internal sealed class MoveTarget(Transform transform)
{
    private Vector3 _position, _scale;
    private Quaternion _rotation;
    private float _positionWeight, _rotationWeight, _scaleWeight;

    public Transform Transform => transform;

    public void AddPosition(Vector3 value, float weight)
    {
        _position += value * weight;
        _positionWeight += weight;
    }

    public void AddScale(Vector3 value, float weight)
    {
        _scale += value * weight;
        _scaleWeight += weight;
    }

    public void AddRotation(Quaternion value, float weight)
    {
        // q and -q are the same rotation, but would cancel each other out.
        var signed = _rotationWeight > 0f && Quaternion.Dot(_rotation, value) < 0f ? -weight : weight;
        _rotation = new(_rotation.x + value.x * signed, _rotation.y + value.y * signed, _rotation.z + value.z * signed,
            _rotation.w + value.w * signed);
        // Adds the unsigned weight, since a flipped rotation still counts as a contribution.
        _rotationWeight += weight;
    }

    public void Write()
    {
        if (!transform.IsDestroyed)
        {
            // Weights need not add up to 1: x = 2 at weight 0.5 and x = 5 at 0.25 give 2.25 / 0.75
            // = 3. The rotation only needs normalizing, as its length doesn't matter.
            transform.SetLocal(
                _positionWeight > 0f ? _position / _positionWeight : transform.LocalPosition,
                _rotationWeight > 0f ? _rotation.Normalized : transform.LocalRotation,
                _scaleWeight > 0f ? _scale / _scaleWeight : transform.LocalScale);
        }
        (_position, _scale, _rotation) = (default, default, default);
        _positionWeight = _rotationWeight = _scaleWeight = 0f;
    }
}
