/*
 * Keeps the direction at unit length on construction and on assignment, so the distance given to
 * GetPoint is a true length along the ray.
 */
namespace Mirad.Maths;

public struct Ray(Vector3 origin, Vector3 direction)
{
    private Vector3 _direction = direction.Normalized;

    public Vector3 Origin { get; set; } = origin;

    /// <summary>Normalised.</summary>
    public Vector3 Direction { readonly get => _direction; set => _direction = value.Normalized; }

    /// <summary>
    /// A direction too short to normalise is stored as zero, and then every distance gives Origin.
    /// </summary>
    public readonly Vector3 GetPoint(float distance) => Origin + _direction * distance;

    public override readonly string ToString() => $"({Origin} towards {_direction})";
}
