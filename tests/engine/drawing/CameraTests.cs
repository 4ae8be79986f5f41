/*
 * Checks the geometry of a camera and what it reports about the objects in front of it. The
 * constructor sets up a headless screen of 1600 by 900 and a camera that is moved and turned, so
 * that mixed up axes or a forgotten position show in the results. The tests of the geometry only
 * convert points, while those of layers and visibility need frames to pass before they can look at
 * what was reported.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public class CameraTests : GameTest
{
    private readonly Camera _camera;

    public CameraTests()
    {
        HeadlessDevice.Use(1600, 900);
        _camera = new GameObject("camera").Add<Camera>();
        _camera.Transform.SetPositionAndRotation(new Vector3(3, 2, -5), Quaternion.Euler(20, 90, 0));
    }

    [Fact]
    public void Camera_space_looks_along_minus_z()
    {
        var ahead = _camera.Transform.Position + _camera.Transform.Forward * 4;
        Assert.Equal(new Vector3(0, 0, -4), _camera.View.MultiplyPoint(ahead), (a, b) => a == b);
        Assert.Equal(_camera.Transform.Right, _camera.CameraToWorld.MultiplyVector(Vector3.Right), (a, b) => a == b);
        // Camera space has its z axis pointing backwards, so its +z is the opposite of the
        // transform's forward.
        Assert.Equal(-_camera.Transform.Forward, _camera.CameraToWorld.MultiplyVector(Vector3.Forward), (a, b) => a == b);
    }

    /// <summary>
    /// The upper right corner at distance 10 lies 10 * tan(30°) = 5.7735 up and 16/9 of that,
    /// 10.264, to the right. The flat camera sees 5 up and 5 * 16/9 = 8.8889 to the side at
    /// whatever distance.
    /// </summary>
    [Theory]
    [InlineData(false, 800, 450, 7, 0, 0, 7)]
    [InlineData(false, 1600, 900, 10, 10.264f, 5.7735f, 10)]
    [InlineData(true, 1600, 450, 3, 8.8889f, 0, 3)]
    [InlineData(true, 800, 0, 20, 0, -5, 20)]
    public void Screen_and_world_points_convert_both_ways(bool flat, float x, float y, float distance, float right, float up, float ahead)
    {
        _camera.Orthographic = flat;
        var place = _camera.Transform;
        var expected = place.Position + place.Right * right + place.Up * up + place.Forward * ahead;
        var found = _camera.ScreenToWorld(new Vector3(x, y, distance));
        Assert.True(Vector3.Distance(expected, found) < 0.01f, $"{found} and not {expected}");
        var back = _camera.WorldToScreen(found);
        Assert.True(Vector3.Distance(new Vector3(x, y, distance), back) < 0.05f, $"{back} and not {x}, {y}, {distance}");
        var ray = _camera.ScreenToRay(new Vector3(x, y, 0));
        // For a direction of length one, the length of the cross product is the distance between
        // the point and the ray.
        Assert.True(Vector3.Cross(found - ray.Origin, ray.Direction).Length < 0.01f, $"{ray} passes {found} by");
    }

    [Fact]
    public void Layers_that_no_camera_draws_are_skipped()
    {
        _camera.CullingMask = 1 << 2;
        var seen = 0;
        for (var layer = 2; layer < 4; layer++)
        {
            var block = new GameObject("block") { Layer = layer };
            block.Transform.Position = _camera.Transform.Position + _camera.Transform.Forward * 5;
            block.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
            block.Add<MeshRenderer>().WillDraw += _ => seen++;
        }
        Step();
        // The mask has only bit 2 set, so the block in layer 3 must not add to the count although
        // it stands in the same place.
        Assert.Equal(1, seen);
    }

    [Fact]
    public void Renderers_report_when_they_become_visible_and_invisible()
    {
        List<string> events = [];
        var block = new GameObject("block");
        block.Transform.Position = _camera.Transform.Position + _camera.Transform.Forward * 5;
        block.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
        var renderer = block.Add<MeshRenderer>();
        renderer.BecameVisible += () => events.Add("in");
        renderer.BecameInvisible += () => events.Add("out");
        Step(2);
        block.Transform.Position -= _camera.Transform.Forward * 10;
        Step(2);
        block.Transform.Position += _camera.Transform.Forward * 10;
        Step();
        block.SetActive(false);
        Step();
        // The block goes from 5 ahead to 5 behind and back, then is switched off. Frames in which
        // nothing changes add no event.
        Assert.Equal(["in", "out", "in", "out"], events);
    }
}
