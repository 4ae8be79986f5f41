/*
 * Checks where simple ground shadows lie, which of them are drawn, and how the shadow map is
 * aimed. The constructor gives each test one enabled shadow, owned by "wolf", over a slope tilted
 * by 45 degrees. A test moves the owner, calls Update to work out the shadow and then, where
 * drawing matters, Step, after which a KD_ShadowManagerMesh holds the count and bounds to compare.
 * The last test drives ShadowManager instead and reads the matrix it leaves in the shader globals.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ShadowTests : ClientTest
{
    private readonly Transform _host;
    private readonly KD_ShadowSimple _shadow = new();

    public ShadowTests()
    {
        Common.Root.Initialize();
        _host = new GameObject("wolf").Transform;
        _shadow.Init(_host);
        (_shadow.girth, _shadow.enabled) = (1, true);
        // The box is 1 thick and turned about z, so its top face is y = x + 0.707: half the
        // thickness, measured straight up, is 0.5 * sqrt(2). An owner at x = 0, y = 2 is thus
        // about 1.3 above it.
        var slope = new GameObject("slope").Add<BoxCollider>();
        slope.Size = new Vector3(50, 1, 50);
        slope.Transform.EulerAngles = new Vector3(0, 0, 45);
    }

    private static KD_ShadowManagerMesh Drawn => EngineObject.FindOfType<KD_ShadowManagerMesh>()!;

    [Fact]
    public void A_shadow_lies_on_the_ground_as_the_ground_does()
    {
        _host.Position = new Vector3(3, 5, 0);
        _shadow.Update();
        // The corners are expected 0.05 above the slope along y, so corner.y = corner.x + 0.757.
        var up = 0.5f * MathF.Sqrt(2) + 0.05f;
        foreach (var corner in _shadow._corners) Assert.Equal(corner.x + up, corner.y, 0.001f);
        // Girth 1 reaches one unit to each side of x = 3, and the order of the corners is checked
        // too.
        Assert.Equal([2, 4, 4, 2], _shadow._corners.Select(corner => (int)MathF.Round(corner.x)));
    }

    [Fact]
    public void All_are_drawn_once_as_one_mesh_and_those_in_the_air_not_at_all()
    {
        var other = new KD_ShadowSimple();
        other.Init(new GameObject("bird").Transform);
        (other.enabled, other.transform!.Position) = (true, new Vector3(0, 30, 0));
        _host.Position = Vector3.Up * 2;
        // Two updates before one step must still count as one shadow. The bird is about 29 above
        // the slope and adds nothing.
        _shadow.Update();
        _shadow.Update();
        other.Update();
        Step();
        Assert.Equal(1, Drawn.numShadows);
        Assert.Equal(2f, Drawn.Get<MeshRenderer>()!.Bounds.Size.x, 0.001f);
        // No Update came before this step, so the mesh empties: a shadow that is not static must
        // be handed in again for each frame.
        Step();
        Assert.Equal(0, Drawn.numShadows);
    }

    [Fact]
    public void A_shadow_that_never_moves_is_worked_out_once()
    {
        _host.Position = Vector3.Up * 2;
        _shadow.isStatic = true;
        _shadow.Update();
        // Over x = 9 the slope is at 9.707, so a shadow worked out anew would be centred on 9. A
        // centre still at 0 shows that the first result was kept.
        _host.Position = new Vector3(9, 12, 0);
        _shadow.Update();
        Step(2);
        Assert.Equal(1, Drawn.numShadows);
        Assert.Equal(0, Drawn.Get<MeshRenderer>()!.Bounds.Center.x, 0.001f);
        _shadow.enabled = false;
        _shadow.UpdateStaticGeometry();
        Assert.Equal(0, Drawn.numShadows);
    }

    [Fact]
    public void A_shadow_is_drawn_by_the_cameras_that_draw_its_owner()
    {
        var actor = new KD_ShadowSimple();
        actor.Init(new GameObject("actor") { Layer = LayerUtils.Cinematic }.Transform);
        actor.enabled = true;
        _host.Position = actor.transform!.Position = Vector3.Up * 2;
        _host.GameObject.Layer = LayerUtils.LocalPlayer;
        _shadow.Update();
        actor.Update();
        Step();
        // Sorting by layer makes the result independent of the order in which the meshes are
        // found.
        Assert.Equal([(LayerUtils.LocalPlayer, 1), (LayerUtils.Cinematic, 1)],
            EngineObject.FindAllOfType<KD_ShadowManagerMesh>().Select(mesh => (mesh.GameObject.Layer, mesh.numShadows)).OrderBy(mesh => mesh.Layer));
    }

    [Fact]
    public void Shadows_that_hidden_monsters_keep_are_drawn_with_the_others()
    {
        var other = new KD_ShadowSimple();
        other.Init(new GameObject("boar") { Layer = LayerUtils.RemotePlayer }.Transform);
        other.enabled = true;
        _host.Position = other.transform!.Position = Vector3.Up * 2;
        _host.GameObject.Layer = LayerUtils.Hide;
        _shadow.Update();
        other.Update();
        Step();
        Assert.Equal((LayerUtils.RemotePlayer, 2), (Drawn.GameObject.Layer, Drawn.numShadows));
    }

    [Fact]
    public void The_shadow_map_looks_along_the_light_at_the_place_that_is_asked_for()
    {
        const string Depth = "Carvane/NoLit/Diffuse";
        Devices.HeadlessDevice.Use();
        MaterialManager.Create();
        ShadowManager.Create();
        var shadows = ShadowManager.Instance;
        shadows.AddDepthShader(Depth);
        shadows.CreateShadowMapAndCamera();
        Assert.True(shadows.SwitchShader(Depth, "RenderType"));
        shadows.SetLightDirection(new GameObject("sun") { Transform = { EulerAngles = new Vector3(90, 0, 0) } });
        shadows.EnableRenderShadowMap(true, -1);
        shadows.RenderShadowMap(new Vector3(5, 9, 7));
        Assert.True(Shader.Globals.TryGetMatrix(MaterialManager.ShaderPropId_World2ShadowProj, out var toMap));
        // The light points straight down, so a point below (5, 9, 7) falls on the middle of the
        // map whatever its height.
        var middle = toMap.ProjectPoint(new Vector3(5, 2, 7));
        Assert.Equal((0, 0), (MathF.Round(middle.x, 3), MathF.Round(middle.y, 3)));
    }
}
