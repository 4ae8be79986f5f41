/*
 * Casts rays at colliders and checks hit, distance, point, normal and filtering. Add places a
 * collider, and the casts follow without a frame step in between, so Physics has to see changes to
 * transforms, sizes and enabled states at once. For meshes, Ground builds a wavy surface and
 * ByHand searches its triangles one by one, as the reference for the faster search in Physics.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class CastTests : GameTest
{
    private static T Add<T>(float x, float y, float z) where T : Collider, new()
    {
        var shape = new GameObject(typeof(T).Name).Add<T>();
        shape.Transform.Position = new(x, y, z);
        return shape;
    }

    /// <summary>
    /// Builds cells * cells squares over shared vertices, one unit apart, with heights between -1
    /// and 1. Vertex i lies at x = i % side and z = i / side in whole numbers; 40 cells give 1681
    /// vertices and 3200 triangles.
    /// </summary>
    private static Mesh Ground(int cells)
    {
        var mesh = new Mesh();
        var side = cells + 1;
        var vertices = new Vector3[side * side];
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new(i % side, MathF.Sin(i % side * 0.7f) * MathF.Cos(i / side * 0.5f), i / side);
        var triangles = new List<int>();
        for (var z = 0; z < cells; z++)
            for (var x = 0; x < cells; x++)
            {
                var at = z * side + x;
                // Both triangles are wound so that Cross(b - a, c - a) points up. ByHand relies on
                // this winding for the sign of its edge test.
                triangles.AddRange([at, at + side, at + 1, at + 1, at + side, at + side + 1]);
            }
        (mesh.Vertices, mesh.Triangles) = (vertices, [.. triangles]);
        return mesh;
    }

    /// <summary>
    /// The distance is 5 minus the reach towards the origin. The box of size 2 reaches 1, and 2
    /// once its depth is scaled by 2. The turned box keeps its default size and points an edge at
    /// the ray: 5 - 0.7071 = 4.2929. The mesh is flat and lies at 5 itself.
    /// </summary>
    [Theory]
    [InlineData("box", 4f)]
    [InlineData("turned box", 4.2928934f)]
    [InlineData("large box", 3f)]
    [InlineData("sphere", 4f)]
    [InlineData("capsule", 4f)]
    [InlineData("mesh", 5f)]
    public void A_ray_hits_each_shape_at_its_surface(string shape, float distance)
    {
        Collider collider = shape switch
        {
            "sphere" => Add<SphereCollider>(0f, 0f, 5f),
            "capsule" => Add<CapsuleCollider>(0f, 0f, 5f),
            "mesh" => Add<MeshCollider>(0f, 0f, 5f),
            _ => Add<BoxCollider>(0f, 0f, 5f),
        };
        switch (collider)
        {
            case SphereCollider sphere: sphere.Radius = 1f; break;
            case CapsuleCollider capsule: (capsule.Radius, capsule.Height) = (1f, 4f); break;
            case MeshCollider mesh:
                mesh.SharedMesh = new()
                {
                    Vertices = [new(-1f, -1f, 0f), new(0f, 2f, 0f), new(1f, -1f, 0f)],
                    Triangles = [0, 1, 2]
                }; break;
            // This guarded case must stand before the general box case, which would otherwise take
            // the turned box and set its size to 2.
            case BoxCollider box when shape == "turned box": box.Transform.EulerAngles = new(0f, 45f, 0f); break;
            case BoxCollider box: box.Size = Vector3.One * 2f; break;
        }
        if (shape == "large box") collider.Transform.LocalScale = new(1f, 1f, 2f);
        Assert.True(Physics.Cast(new Ray(Vector3.Zero, Vector3.Forward), 10f, -1, out var hit));
        Assert.Same(collider, hit.Collider);
        Assert.Equal(distance, hit.Distance, 0.0001f);
        Assert.True(hit.Point == Vector3.Forward * distance);
        // The turned box is hit on an edge between two faces, where no single normal is right.
        if (shape != "turned box") Assert.True(hit.Normal == Vector3.Back);
        // The length limit counts: a ray that ends 0.1 before the surface misses.
        Assert.False(Physics.Cast(new Ray(Vector3.Zero, Vector3.Forward), distance - 0.1f));
        Assert.False(Physics.Cast(new Ray(Vector3.Zero, Vector3.Back), 10f));
    }

    [Theory]
    [InlineData(PrimitiveShape.Cube, 0.5f)]
    [InlineData(PrimitiveShape.Sphere, 0.5f)]
    [InlineData(PrimitiveShape.Capsule, 1f)]
    [InlineData(PrimitiveShape.Plane, 0f)]
    public void Primitives_have_matching_colliders(PrimitiveShape shape, float top)
    {
        var thing = GameObject.MakePrimitive(shape);
        // The ray runs slightly off the axis. On the sphere this lowers the hit by about 0.0002,
        // well within the tolerance of 0.001.
        Assert.True(Physics.Cast(new Ray(new(0.01f, 5f, 0.01f), Vector3.Down), 10f, -1, out var hit));
        Assert.Equal(top, hit.Point.y, 0.001f);
        Assert.Equal(top, thing.Get<MeshRenderer>()!.Bounds.Max.y, 0.001f);
    }

    [Fact]
    public void A_ray_respects_layers_triggers_and_disabled_colliders()
    {
        var near = Add<BoxCollider>(0f, 0f, 2f);
        var trigger = Add<SphereCollider>(0f, 0f, 4f);
        var far = Add<BoxCollider>(0f, 0f, 6f);
        (trigger.IsTrigger, far.GameObject.Layer) = (true, 5);
        var ray = new Ray(Vector3.Zero, Vector3.Forward);
        var hits = new List<RayHit>();

        // The mask -1 has every layer bit set. The hits are expected from near to far, with the
        // trigger between the boxes.
        Physics.CastAll(ray, 100f, -1, hits, triggersToo: true);
        Assert.Equal([near, trigger, far], hits.Select(hit => hit.Collider));
        Assert.True(Physics.Cast(ray, 100f, 1 << 5, out var hit) && hit.Collider == far);
        near.Enabled = false;
        // With the near box disabled the trigger is next on the ray, but a plain cast passes
        // through it to the far box.
        Assert.True(Physics.Cast(ray, 100f, -1, out hit) && hit.Collider == far);
        far.GameObject.SetActive(false);
        Assert.False(Physics.Cast(ray));
        Assert.False(Physics.Cast(new Ray(new(0f, 0f, 2f), Vector3.Forward), 1f));
    }

    [Fact]
    public void The_triangle_tree_agrees_with_testing_every_triangle()
    {
        var ground = Add<MeshCollider>(0f, 0f, 0f);
        var mesh = ground.SharedMesh = Ground(40);
        Dice.Seed = 3;
        for (var i = 0; i < 500; i++)
        {
            // Every second ray goes straight down on a grid line, where the boxes of the tree have their faces.
            var straight = i % 2 == 0;
            var x = straight ? Dice.Range(0, 41) : Dice.Range(-1f, 41f);
            // A unit vector has y between -1 and 1, so taking away 2 leaves -3 to -1 and the ray
            // points down.
            var ray = new Ray(new(x, 200f, Dice.Range(0f, 40f)), straight ? Vector3.Down : Dice.OnUnitSphere - Vector3.Up * 2f);
            var expected = ByHand(mesh, ray);
            var found = Physics.Cast(ray, 1000f, -1, out var hit);
            Assert.Equal(float.IsFinite(expected), found);
            if (found) Assert.Equal(expected, hit.Distance, 0.01f);
        }
    }

    /// <summary>
    /// Returns the distance to the nearest triangle, or infinity for a miss, which the caller tests
    /// with IsFinite. Looking at x and z alone is enough because the ground has one height at each
    /// place and no upright triangles.
    /// </summary>
    private static float ByHand(Mesh mesh, Ray ray)
    {
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]], mesh.Vertices[mesh.Triangles[i + 2]]);
            if (!new Plane(Vector3.Cross(b - a, c - a), a).Cast(ray, out var distance)) continue;
            var point = ray.GetPoint(distance);
            // Inside of the triangle as seen from above, with a tolerance for rounding at its edges.
            if (Side(a, b, point) <= 0.0001f && Side(b, c, point) <= 0.0001f && Side(c, a, point) <= 0.0001f)
                nearest = MathF.Min(nearest, distance);
        }
        return nearest;

        // Cross product in the x-z plane, negative for a point inside given Ground's winding. For
        // the edge from (0, 0) to (0, 1) and the point (0.25, 0.25) it is -0.25.
        static float Side(Vector3 from, Vector3 to, Vector3 p) => (to.x - from.x) * (p.z - from.z) - (to.z - from.z) * (p.x - from.x);
    }
}
