using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class ModelWidgetTests : WidgetTest
{
    [Fact]
    public void A_finger_turns_an_object_with_its_stage_and_clearing_turns_them_back()
    {
        Open("""<UITouchRotateForObject name="Area" wh="400 400"/><Node name="Thing" rot="0 100 0"/><Node name="Stage"/>""");
        Run("part('Area', 'UITouchRotateForObject'):Set(at('Thing').GameObject, at 'Stage', function() say 'up' end, function() say 'down' end)");
        Swipe("Area", -60, 0);
        Assert.Equal("down up", Heard());
        Assert.Equal(160, At("Thing").EulerAngles.y, 0.01f);
        Assert.Equal(60, At("Stage").EulerAngles.y, 0.01f);
        Part<UITouchRotateForObject>("Area").Clear();
        Assert.Equal(100, At("Thing").EulerAngles.y, 0.01f);
    }

    [Theory]
    [InlineData("UIMask")]
    [InlineData("UIRectMask2D")]
    public void A_mask_hands_its_place_on_the_screen_to_an_effect(string kind)
    {
        Open($"""<Node name="Window" a="0 0 0.5 1"><c.{kind}/></Node>""");
        var effect = VFXManager.Instance.Load("Skills/hit")!;
        effect.transform!.SetParent(At("Window"), false);
        var renderer = effect.gameObject!.GetInChildren<Renderer>()!;
        var texture = renderer.SharedMaterial!.MainTexture;
        Run($"part('Window', '{kind}'):AddVfxChild(...)", effect);
        Assert.Equal((MaterialManager.ShaderVFXBaseMask, texture, 1), (renderer.Material!.Shader.Name, renderer.Material.MainTexture, renderer.Material.GetFloat("_VfxType")));
        AssertCutTo(new(-1, -1, 0, 1));

        At("Window").AnchorMax = new(1, 0.5f);
        Frames(1);
        AssertCutTo(new(-1, -1, 1, 0));
        Part<ModelMask>("Window").ClearMask();
        Assert.Equal(-1, renderer.Material.GetFloat("_VfxType"));

        void AssertCutTo(Vector4 edges) => Assert.True(Vector4.Distance(edges, renderer.Material!.GetVector("_UIMaskRect")) < 0.001f);
    }
}
