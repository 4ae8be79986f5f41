namespace Mirad.Engine;

/// <summary>A place that clips move. Several clips at once give a mean by their weights.</summary>
internal sealed class MoveTarget(Transform place)
{
    private Vector3 _position, _scale;
    private Quaternion _rotation;
    private float _positionWeight, _rotationWeight, _scaleWeight;

    public Transform Place => place;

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
        // q and -q are the same rotation, but adding them gives zero.
        var signed = _rotationWeight > 0f && Quaternion.Dot(_rotation, value) < 0f ? -weight : weight;
        _rotation = new(_rotation.x + value.x * signed, _rotation.y + value.y * signed, _rotation.z + value.z * signed,
            _rotation.w + value.w * signed);
        _rotationWeight += weight;
    }

    public void Write()
    {
        if (!place.IsDestroyed)
        {
            place.SetLocal(
                _positionWeight > 0f ? _position / _positionWeight : place.LocalPosition,
                _rotationWeight > 0f ? _rotation.Normalized : place.LocalRotation,
                _scaleWeight > 0f ? _scale / _scaleWeight : place.LocalScale);
        }
        (_position, _scale, _rotation) = (default, default, default);
        _positionWeight = _rotationWeight = _scaleWeight = 0f;
    }
}
