namespace Mirad.Engine;

/// <summary>A particle's data for drawing.</summary>
public struct Particle
{
    public Vector3 Position;

    /// <summary>Edge length in metres.</summary>
    public float Size;

    /// <summary>Degrees around the view direction.</summary>
    public float Rotation;
    public Color32 Color;

    /// <summary>For sparks and streaks: the vector from the position to the tail. Zero draws a square.</summary>
    public Vector3 Trail;

    /// <summary>Texture coordinates: left, bottom, right, top.</summary>
    public Vector4 Uv;
}

/// <summary>Draws particles as camera-facing quads. A particle system fills it each frame.</summary>
public sealed class ParticleCloud : Visual
{
    private Particle[] _particles = new Particle[16];

    public int Count { get; private set; }

    public Material? Material { get; set; }

    public PropertyBlock? Properties { get; set; }

    public Span<Particle> Particles => _particles.AsSpan(0, Count);

    /// <summary>The bounds of all particles, in world space.</summary>
    public Bounds Bounds { get; set; }

    /// <summary>Sets the number of particles, to be written through <see cref="Particles"/>.</summary>
    public void Resize(int count)
    {
        if (count > _particles.Length) Array.Resize(ref _particles, Math.Max(count, _particles.Length * 2));
        Count = count;
    }

    internal override Bounds WorldBounds => Bounds;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        if (Count == 0 || Material is not { IsDestroyed: false } material) return;
        var toWorld = camera.CameraToWorld;
        Vector3 right = new(toWorld.m00, toWorld.m10, toWorld.m20), up = new(toWorld.m01, toWorld.m11, toWorld.m21);
        var eye = new Vector3(toWorld.m03, toWorld.m13, toWorld.m23);
        var corners = list.AddVertices(Count * 4, out var first);
        for (var i = 0; i < Count; i++)
        {
            ref var particle = ref _particles[i];
            Vector3 x, y, center = particle.Position;
            if (particle.Trail.LengthSquared > 0)
            {
                y = particle.Trail * 0.5f;
                x = Vector3.Cross(y, eye - center).Normalized * (particle.Size * 0.5f);
                center -= y;
            }
            else if (particle.Rotation == 0)
            {
                x = right * (particle.Size * 0.5f);
                y = up * (particle.Size * 0.5f);
            }
            else
            {
                var (sin, cos) = MathF.SinCos(particle.Rotation * Numbers.DegreesToRadians);
                x = (right * cos + up * sin) * (particle.Size * 0.5f);
                y = (up * cos - right * sin) * (particle.Size * 0.5f);
            }
            var uv = particle.Uv;
            var corner = corners.Slice(i * 4, 4);
            corner[0] = new StreamVertex { Position = center - x - y, Uv = new Vector2(uv.x, uv.y), Color = particle.Color };
            corner[1] = new StreamVertex { Position = center - x + y, Uv = new Vector2(uv.x, uv.w), Color = particle.Color };
            corner[2] = new StreamVertex { Position = center + x + y, Uv = new Vector2(uv.z, uv.w), Color = particle.Color };
            corner[3] = new StreamVertex { Position = center + x - y, Uv = new Vector2(uv.z, uv.y), Color = particle.Color };
        }
        list.AddTriangles(QuadIndices.For(Count), first, material, null, order, ScreenCover.Everything, Properties);
    }
}
