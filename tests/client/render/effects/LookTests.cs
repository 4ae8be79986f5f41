/*
 * Tests how icons, glowing models and culled objects come to look. Icon writes a real PNG and sets
 * it through the panel, so the icon tests go the whole way from the file to the widget's UvRect.
 * The tree of blocks is also tested by itself, without pictures. The tests of models work on cubes
 * and look at their materials or at whether their renderers are enabled.
 */
using Math3d;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

public sealed class LookTests : EffectTest
{
    private RawImage Icon(string name, int width = 64, int height = 32)
    {
        Write($"resources/Textures/png/itemicon/{name}.png", new Texture2D(width, height).EncodePng());
        PackagedResources.Refresh();
        var image = new GameObject(name).Add<RawImage>();
        Panel.SetTextureToArray(image, $"Textures/png/itemicon/{name}");
        return image;
    }

    /// <summary>
    /// Made at its first use and kept, so the icons of a test go through the same panel.
    /// </summary>
    private UIScene Panel => field ??= new GameObject("panel").Add<UIScene>();

    [Fact]
    public void Icons_share_one_picture_until_it_is_full()
    {
        var (large, icons) = (Icon("large", 200, 20), Enumerable.Range(0, 101).Select(i => Icon($"icon{i}")).ToList());
        // Places lie 102 pixels apart in a picture of 1024 and fill up along y first: icon 12 is
        // in the second column and the third row. Ten by ten places make 100, so icon 100 finds
        // none left. The size is the icon's own, 64 by 32.
        Assert.Equal(new Rect(102 / 1024f, 204 / 1024f, 0.0625f, 0.03125f), icons[12].UvRect);
        // A path that already has a place gets the same one again and takes up no second.
        Assert.Equal(icons[12].UvRect, Icon("icon12").UvRect);
        Assert.IsType<RenderTexture>(Assert.Single(icons[..100].Select(icon => icon.Picture).Distinct()));
        Assert.All([large, icons[100]], alone => Assert.Equal((true, new Rect(0, 0, 1, 1)), (alone.Picture is Texture2D, alone.UvRect)));

        // A widget that goes on to another picture shows all of it.
        Panel.SetRawImageTexture(icons[12], "Textures/png/itemicon/large", false, true);
        Assert.Equal(new Rect(0, 0, 1, 1), icons[12].UvRect);
        Panel.SetTextureToArray(icons[3], "Textures/png/itemicon/none");
        Assert.False(icons[3].Enabled);
    }

    /// <summary>
    /// 900 is more than half of 1632, so the first block leaves no room for a second and the search
    /// ends with one place.
    /// </summary>
    [Theory]
    [InlineData(102, 102, "0 0, 0 102")]
    [InlineData(204, 204, "0 0, 0 204")]
    [InlineData(900, 900, "0 0")]
    public void A_tree_of_blocks_hands_out_each_place_once(int width, int height, string places)
    {
        var root = new TextureArrayManager.TreeNode();
        TextureArrayManager.Fill(root, 1, 0, 0, 1632, 1632);
        var layer = TextureArrayManager.CalcLayer(width, height);
        var taken = new List<string>();
        while (taken.Count < 2 && TextureArrayManager.Find(root, layer) is { Data: { } block } node)
        {
            Assert.True(block.Width >= width && block.Height >= height);
            taken.Add($"{block.X} {block.Y}");
            // Without this mark the next search would hand out the same block again.
            node.SetFree(false);
        }
        Assert.Equal(places, string.Join(", ", taken));
    }

    [Fact]
    public void An_icon_whose_picture_went_while_it_waited_is_loaded_anew()
    {
        const string Path = "Textures/png/itemicon/gem";
        var (atlas, icon) = (TextureArrayManager.Instance, Icon("gem"));
        // An entry that waits to be drawn but has no picture any more. The first call for the same
        // path can't be served from it and returns false; one frame later the icon has its place
        // and the camera that draws the waiting entries is off.
        atlas.mPostRendList.Add(new(Path, null, 0, 0));
        atlas.SetRenderCameraActive(true);
        Assert.False(atlas.SetTexture(Path, icon));
        Step();
        Assert.Equal((true, false), (atlas.SetTexture(Path, icon), atlas.RenderCameraObj!.ActiveSelf));
    }

    [Fact]
    public void A_glow_is_drawn_over_its_model_and_dissolves_anew_each_time()
    {
        // The glow takes its look from row 103: 51 of 255 is the alpha of 0.2, and the colour is
        // red. Other tables are answered with null.
        var rows = TableFile.FromCsv("CharacterShader.csv", "ID,MixColorAlpha,Color\n103,51,255 0 0\n104,0,0 255 0");
        ConfigManager.Open = file => file.Contains("CharacterShader") ? new MemoryStream(rows) : null;
        Resource("Materials/glow_over.mat.xml", """<Material shader="Carvane/Effect/TransparentRimLight"/>""");
        var (cube, deal) = (Cube(new(0, 0, 5)), new CubeMaterialDeal());
        // Of a mesh in two parts.
        var own = cube.SharedMaterials = [cube.SharedMaterial, new(Shader.Find("Carvane/NoLit/UnlitTexture")!)];
        // The second round begins where the first has dissolved everything. It passes only if
        // adding the glow replaces the old one, so that one extra material remains, and sets the
        // dissolve back to 1.
        for (var time = 0; time < 2; time++)
        {
            deal.AddOneRenderMaterial(cube.GameObject, "glow_over");
            var glow = Assert.Single(cube.SharedMaterials.Skip(own.Length))!;
            Assert.Equal((0.2f, Color.Red), (glow.Color.a, glow.GetColor("_RimLightColor")));
            deal.StartDissolve = true;
            deal.UpdateDissolveDeal(0.25f);
            Assert.Equal(0.75f, glow.GetFloat("_DissolvePercent"));
            // Two seconds are more than is left of the dissolve, and the value has to stop at 0
            // instead of going below it.
            deal.UpdateDissolveDeal(2);
            Assert.Equal(0, glow.GetFloat("_DissolvePercent"));
        }
        // It may be taken off while it dissolves.
        deal.StartDissolve = true;
        deal.AddOneRenderMaterial(cube.GameObject, "glow_over");
        deal.UpdateDissolveDeal(0.25f);
        // Adding the glow anew also ends a dissolve that was under way, so the update before this
        // leaves the value at 1.
        Assert.Equal(1, cube.SharedMaterials[^1]!.GetFloat("_DissolvePercent"));
        deal.DestoryAddMaterail();
        // Taking the glow off gives back the model's own two materials in their old order.
        Assert.Equal(own, cube.SharedMaterials);
    }

    [Fact]
    public void What_leaves_the_view_is_switched_off_and_comes_back_with_it()
    {
        var (group, ahead, behind) = (new GameObject("group"), Cube(new(0, 0, 5)), Cube(new(0, 0, -5)));
        ahead.Transform.SetParent(group.Transform);
        behind.Transform.SetParent(group.Transform);
        var culling = group.Add<DynamicCameraCulling>();
        foreach (var yaw in (int[])[0, 180])
        {
            Eye.Transform.EulerAngles = new(0, yaw, 0);
            // Step stands in the loop's last part, so a frame passes after each update. After the
            // turn, the cube that was switched off has to be found again, although its renderer is
            // disabled.
            for (var frame = 0; frame < 2; frame++, Step())
                culling.UpdateCulling(new ViewFrustum(Eye.Projection * Eye.View, false));
            Assert.Equal((yaw == 0, yaw != 0), (ahead.Enabled, behind.Enabled));
        }
    }

    private static MeshRenderer Cube(Vector3 place)
    {
        var cube = new GameObject("cube");
        cube.Transform.Position = place;
        cube.Add<MeshFilter>().SharedMesh = StockMeshes.Cube;
        var render = cube.Add<MeshRenderer>();
        render.SharedMaterial = new(Shader.Find("Carvane/NoLit/Diffuse")!);
        return render;
    }
}
