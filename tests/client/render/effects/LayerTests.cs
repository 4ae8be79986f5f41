/*
 * Plays effect templates written as XML and checks their layers at chosen moments. Play writes the
 * template to one fixed path and starts it, while PlayAgain starts it without writing, which shows
 * whether a used instance comes back as new. Since Pass moves the clock by exact amounts, the
 * expected places and colours follow from the curves. Further tests measure generated meshes and
 * count the bytes that running effects allocate.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class LayerTests : EffectTest
{
    private const string Card = """<c.MeshFilter/><c.MeshRenderer sharedMaterial="Materials/light"/>""";

    public LayerTests() => Resource("Materials/light.mat.xml", """<Material shader="Carvane/VFX/VFX-Base" _Color="#FF0000"/>""");

    private VFXBase Play(string layers, bool highQuality = true)
    {
        Resource("Prefabs/VFX/test.tree.xml", $"<VFXLayerEffect>{layers}</VFXLayerEffect>");
        return PlayAgain(highQuality);
    }

    private static VFXBase PlayAgain(bool highQuality = true) =>
        VFXManager.Instance.Get(VFXManager.Instance.Play("test", Vector3.Zero, useVFXHighQuality: highQuality))!;

    private static Material MaterialOf(Transform layer) => layer.GameObject.GetInChildren<Renderer>(true)!.SharedMaterial!;

    [Fact]
    public void A_layer_plays_in_its_window_and_is_as_new_for_its_next_use()
    {
        var effect = Play($"""
            <VFXLayerMesh pos="1 0 0" m_fStarTime="0.5" m_fEndTime="1.5" m_afProgramMeshParameter="2 4 0 0"
              m_bTranslateEnabled="1" m_bTranslateEnabled_Y="1" m_kTranslateAnimCurves="0:0 1:9;0:0 1:4"
              m_bScaleEnabled="1" m_bScaleEnabled_X="1" m_kScaleAnimCurves="0:1 1:3"
              m_bUseDiffuseColorGradient="1" m_kDiffuseColorGradient="0:#FFFFFF 1:#FFFFFF00"
              m_bUseDissolve="1" m_dissolveDurationTime="0.5">{Card}</VFXLayerMesh>
            """);
        var layer = effect.transform!.Child(0);
        Pass(0.25f);
        Assert.False(layer.GameObject.ActiveSelf);
        // One second in, the window from 0.5 to 1.5 is half over: the y curve from 0 to 4 stands
        // at 2, and the alpha, which falls from 1 to 0, at 0.5.
        Pass(0.75f);
        // A sweep between two frames must not turn the clock back.
        VFXManager.Instance.Update(0);
        Assert.True(layer.GameObject.ActiveSelf);
        Near(new(1, 2, 0), layer.LocalPosition);
        Near(new(4, 0, 8), layer.GameObject.Get<Renderer>()!.Bounds.Size);
        Assert.Equal(0.5f, MaterialOf(layer).Color.a, 0.01f);
        // The loaded material has to stay as it was, so the faded colour above must belong to a
        // material of the layer's own.
        Assert.Equal(Color.Red, PackagedResources.Load<Material>("Materials/light")!.Color);
        Pass(0.25f);
        // The dissolve takes the last 0.5 s of the window, from 1.0 to 1.5, so at 1.25 it has gone
        // half of its way from 1 to 0.
        Assert.Equal(0.5f, MaterialOf(layer).GetFloat("_DissolvePercent"), 0.01f);
        Pass(0.5f);
        Assert.Equal(0, VFXManager.Instance.ActiveCount);

        // The very same layer object is used again, so anything left over from the first run would
        // show. At 0.75 s a quarter of the window is over: y is 1, and the dissolve has not begun.
        Assert.Same(layer, PlayAgain().transform!.Child(0));
        Pass(0.75f);
        Near(new(1, 1, 0), layer.LocalPosition);
        Assert.Equal(1, MaterialOf(layer).GetFloat("_DissolvePercent"));
    }

    [Fact]
    public void A_loop_lasts_and_a_low_quality_leaves_layers_out()
    {
        var effect = Play("""
            <VFXLayerBase m_bLoop="1" m_bRotationEnabled="1" m_bRotationEnabled_Y="1" m_kRotAnimCurves=";0:0 1:100"/>
            <VFXLayerParticle m_bIncludedInLowQuality="0" m_useParticleSystemControl="1"><c.ParticleSystem/></VFXLayerParticle>
            <VFXLayerBase m_bForceFaceCamera="1" m_fEndTime="9"/>
            """, highQuality: false);
        Eye.Transform.Position = new(5, 9, 0);
        VFXManager.Instance.SetMainCamera(Eye);
        effect.SetSpeedScale(2);
        // Ten steps of 0.125 s at double speed make 2.5 s, which is two whole rounds of the curve
        // and a half: 50 of 100 degrees.
        for (var i = 0; i < 10; i++) Pass(0.125f);
        Near(new(0, 50, 0), effect.transform!.Child(0).EulerAngles);
        Assert.False(effect.transform.Child(1).GameObject.ActiveSelf);
        // The camera is 5 to the right and 9 up, yet the layer faces straight right, so the height
        // is left out of the turn.
        Near(Vector3.Right, effect.transform.Child(2).Forward);
        // This goes far beyond the third layer's end at 9, so it is the looping layer that keeps
        // the effect playing.
        Pass(50);
        Assert.Equal(VFXState.Playing, effect.State);
    }

    [Fact]
    public void A_model_appears_with_its_clip_when_its_window_opens()
    {
        Resource("Clips/rise.clip.xml", """<Clip name="rise"><K v="y" k="0:0 10:10"/></Clip>""");
        var model = Play($"""
            <VFXLayerModel m_fStarTime="1" m_fEndTime="3" m_kModelAnimClip="Clips/rise" m_kAnimSpeedCurve="0:2 1:2"
              m_bUseDiffuseColorIntensity="1" m_kDiffuseColorIntensityCurve="0:0 1:4"><Node name="Model"><c.Animation/>{Card}</Node></VFXLayerModel>
            """).transform!.Child(0).Child(0);
        Pass(0.5f);
        Assert.False(model.GameObject.ActiveSelf);
        Pass(1);
        Step(5);
        // The clip's height equals its time in seconds, so at speed 2 a height of 1 takes half a
        // second. The tolerance leaves room for about one of the five steps.
        Assert.Equal(1, model.LocalPosition.y, 0.21f);
        // At 1.5 s a quarter of the window from 1 to 3 is over, and a quarter of the way from 0 to
        // 4 is 1.
        Assert.Equal(1, MaterialOf(model).GetFloat("_ColorIntensity"), 0.01f);
    }

    /// <summary>
    /// The values are read at half of the curves. In the first case 13.7 counts as frame 13, which
    /// in a sheet of 4 by 2 comes round to cell 5, the second column of the second row: 0.25 and
    /// 0.5. In the third, 4 has come to 2, and v follows the x curve as no other is given. In the
    /// last, u stays on cell 1 while v scrolls to 3.
    /// </summary>
    [Theory]
    [InlineData("""m_iTextureAnimType="TAT_SHEET" m_aiSheetCountConfig="4;2" m_kSheetFramAnimCurve_FrameSpeed="0:13.7 1:13.7" """, 0.25f, 0.5f,
        0.25f, 0.5f)]
    [InlineData("""m_iTextureAnimType="TAT_SHEET" """, 0, 0, 1, 1)] // a sheet without cells
    [InlineData("""m_iTextureAnimType="TAT_UVANIM" m_kUVSpeedAnimCurve_SpeedX="0:0 1:4" m_bRepeateTexture="1" m_iTextureRepeateX="3" """, 2, 2, 3, 1)]
    [InlineData("""m_iTextureAnimType="4" m_aiSheetCountConfig="2;2" m_iCustomSheetFrameIndex="1" m_kUVSpeedAnimCurve_SpeedY="0:0 1:6" """, 0.5f, 3,
        0.5f, 0.5f)]
    public void The_picture_of_a_mesh_scrolls_or_shows_a_cell(string settings, float u, float v, float width, float height)
    {
        var effect = Play($"<VFXLayerMesh {settings}>{Card}</VFXLayerMesh>");
        Pass(0.5f);
        Assert.Equal(new Vector4(u, v, width, height), MaterialOf(effect.transform!).GetVector("_UVSpeed"));
    }

    /// <summary>
    /// The rectangle takes half sizes, so 1 and 2 give 2 by 4. The cylinder has radius 2 and height
    /// 3, and its three corners span 3 by 3.464. A fan has one triangle for 10 degrees; at 240
    /// degrees it reaches 2 forward and 1 back, which makes 3.
    /// </summary>
    [Theory]
    [InlineData(MeshType.MT_RECT_PATCH, 1, 2, 0, 2, 2, 0, 4)]
    [InlineData(MeshType.MT_CYLINDER, 2, 1, 3, 6, 3, 3, 3.464f)] // three sides at least
    [InlineData(MeshType.MT_CIRCLE_PATCH, 2, 0, 0, 72, 4, 0, 4)]
    [InlineData(MeshType.MT_FAN_PATCH, 2, 60, 0, 6, 2, 0, 2)]
    [InlineData(MeshType.MT_FAN_PATCH, 2, 240, 0, 24, 4, 0, 3)]
    public void A_made_mesh_has_its_size_and_fills_its_picture(MeshType type, float a, float b, float c, int triangles, float x, float y, float z)
    {
        var mesh = ProgramMeshes.Make(type, new(a, b, c, 0))!;
        Assert.Equal(triangles * 3, mesh.Triangles.Length);
        Near(new(x, y, z), mesh.Bounds.Size);
        Near(Vector3.Zero, mesh.Uv.Aggregate(Vector2.Min));
        Near(new(1, 1, 0), mesh.Uv.Aggregate(Vector2.Max));
    }

    [Fact]
    public void Running_effects_make_no_garbage()
    {
        Play($"""
            <VFXLayerMesh m_bLoop="1" m_bUseDissolve="1"
              m_bScaleEnabled="1" m_bScaleEnabled_X="1" m_kScaleAnimCurves="0:1 1:3">{Card}</VFXLayerMesh>
            """);
        Resource("Prefabs/VFX/plain.tree.xml", "<ParticleSystem/>");
        VFXManager.Instance.Play("plain", Vector3.Zero);
        // One update goes by before the count begins, so that work done once at the start is not
        // measured. The twenty updates after it cover 2 s and so take the loop past its end.
        Pass(0.1f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++) Pass(0.1f);
        Assert.Equal((0, 2), (GC.GetAllocatedBytesForCurrentThread() - before, VFXManager.Instance.ActiveCount));
    }
}
