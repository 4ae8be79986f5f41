/*
 * Tests water and mirroring floors by listening to the cameras that render in a frame. Note hears
 * of them through a static event and records, for those other than the eye, what they see above
 * and below the surface. A test places a surface, steps a frame and reads _views in the order of
 * drawing. Dispose has to take the handler off, or it would go on hearing the cameras of later
 * tests.
 */
using Mirad.Engine;
using Mirad.Maths;
using VisualEffect;
using Xunit;

namespace Mirad.Tests;

public sealed class MirrorTests : EffectTest
{
    /// <summary>
    /// The surface lies at a height of 2, so Below is the mirror image of Above. Shore is just 0.2
    /// over the surface.
    /// </summary>
    private static readonly Vector3 Above = new(0, 3, 9), Below = new(0, 1, 9), Shore = new(0, 2.2f, 9);

    private readonly List<(bool SeesAbove, bool SeesBelow, float Height)> _views = [];
    private bool _seesShore;

    public MirrorTests()
    {
        Eye.Transform.Position = new(0, 4, 0);
        Camera.BeforeAnyRenders += Note;
    }

    private void Note(Camera camera)
    {
        if (camera == Eye) return;
        // Depth on the screen begins at -1, so a point with a greater z lies beyond the near
        // plane. That is all that counts as seen here; the sides of the view aren't checked.
        var onScreen = (Vector3 point) => (camera.Projection * camera.View).ProjectPoint(point);
        _seesShore = onScreen(Shore).z > -1;
        // The height is how far Above in the other camera lies from Below in the eye's view. It is
        // 0 when the mirror picture fits under the real one.
        _views.Add((onScreen(Above).z > -1, onScreen(Below).z > -1,
            MathF.Round(onScreen(Above).y - (Eye.Projection * Eye.View).ProjectPoint(Below).y, 3)));
    }

    private static Renderer Surface<T>(string shader) where T : MirrorSurface, new()
    {
        var surface = new GameObject("surface");
        surface.Transform.Position = new(0, 2, 9);
        surface.Add<MeshFilter>().SharedMesh = StockMeshes.Plane;
        var render = surface.Add<MeshRenderer>();
        render.SharedMaterial = new(Shader.Find(shader)!);
        // Added last, so that the mesh and the material are there when the surface begins its
        // work.
        surface.Add<T>();
        return render;
    }

    [Theory]
    [InlineData(WaterHelper.Quality.Low, "", 5)]
    [InlineData(WaterHelper.Quality.Medium, "USE_REFLECTION", 5)]
    [InlineData(WaterHelper.Quality.High, "USE_REFLECTION USE_REFRACTION", 1)]
    public void Water_draws_as_many_other_views_as_its_quality_allows(WaterHelper.Quality quality, string keywords, int blend)
    {
        WaterHelper.SetQuality(quality);
        var (water, _) = (Surface<WaterHelper>("Carvane/Environment/Water"), Surface<WaterHelper>("Carvane/Environment/Water"));
        Step();
        // The number behind the quality serves as the count of views for one surface: none, the
        // mirror, or the mirror and the view through the water. Two surfaces double it.
        Assert.Equal((keywords, blend), (string.Join(' ', water.SharedMaterial!.EnabledKeywords.Order()), water.SharedMaterial.GetInt("_SrcBlend")));
        // Neither of the two draws for the other's mirror.
        Assert.Equal(2 * (int)quality, _views.Count);
        // The mirror shows what is above just where the eye would see a thing as far below.
        if (quality >= WaterHelper.Quality.Medium) Assert.Equal((true, false, 0), _views[0]);
        // The view through the water leaves out what is well above the surface but still takes in
        // the shore. _seesShore holds the answer of the last camera that was noted.
        if (quality == WaterHelper.Quality.High)
            Assert.Equal((false, true, true), (_views[1].SeesAbove, _views[1].SeesBelow, _seesShore));
    }

    [Fact]
    public void A_floor_mirrors_only_while_it_is_in_view()
    {
        var floor = Surface<PlaneReflectionHelper>("Carvane/NoLit/Diffuse");
        Step();
        var picture = (RenderTexture)floor.SharedMaterial!.GetTexture("_ReflectionTex")!;
        Assert.Equal((true, false, 0), Assert.Single(_views));
        Device.Window.Resize(Screen.Width * 2, Screen.Height);
        Step();
        // Releasing a picture a second time throws, which proves that the floor gave back its old
        // one when the window changed its size.
        Assert.Throws<ArgumentException>(() => RenderTextureFactory.Release(picture));
        picture = (RenderTexture)floor.SharedMaterial.GetTexture("_ReflectionTex")!;
        Assert.Equal(Screen.Width / 2, picture.Width);
        // Two frames have left two views. With one taken away, the single view that remains shows
        // that the two frames with the eye turned round added none.
        _views.RemoveAt(0);
        Eye.Transform.EulerAngles = new(0, 180, 0);
        Step(2);
        Assert.Single(_views);
        Assert.Empty(floor.SharedMaterial.EnabledKeywords);
        Assert.Throws<ArgumentException>(() => RenderTextureFactory.Release(picture));
    }

    /// <summary>
    /// The surface is shrunk to a tenth. The eye draws the thing in both cases, so a second viewer
    /// can only be the mirror's camera.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(6, false)] // in the eye's view, but nowhere near the small surface
    public void Only_what_can_be_seen_in_the_mirror_is_drawn_for_it(float aside, bool isMirrored)
    {
        Surface<PlaneReflectionHelper>("Carvane/NoLit/Diffuse").Transform.LocalScale = Vector3.One * 0.1f;
        var thing = new GameObject("thing");
        thing.Transform.Position = new(aside, 2.5f, 9);
        thing.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
        var render = thing.Add<MeshRenderer>();
        var viewers = new List<Camera>();
        render.WillDraw += viewers.Add;
        Step();
        Assert.Equal(isMirrored ? 2 : 1, viewers.Count);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void People_are_mirrored_even_if_another_camera_draws_them(bool peopleApart)
    {
        CameraManager.Create();
        var cameras = CameraManager.Instance;
        cameras.LoadCamera();
        cameras.EnableMainCamera(true);
        // The main camera takes over from Eye at the same place. With peopleApart a second camera
        // is switched on to draw the people, and the hero's layer must still reach the mirror's
        // camera.
        cameras.EnableAssistCamera(Holder.Weather, peopleApart);
        (Eye.Enabled, cameras.mainCamera!.Transform.Position) = (false, Eye.Transform.Position);
        Surface<WaterHelper>("Carvane/Environment/Water");
        var hero = new GameObject("hero") { Layer = LayerUtils.LocalPlayer };
        hero.Transform.Position = new(0, 2.5f, 9);
        hero.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
        var viewers = new List<string>();
        hero.Add<MeshRenderer>().WillDraw += viewer => viewers.Add(viewer.Name);
        Step();
        Assert.Contains("[RTCamera]", viewers);
    }

    public override void Dispose()
    {
        Camera.BeforeAnyRenders -= Note;
        base.Dispose();
    }
}
