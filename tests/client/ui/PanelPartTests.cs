/*
 * Checks, through Lua snippets and direct calls, that pictures, effects and pooled objects are
 * counted per user and given back when their panel closes. All tests but the last start with
 * OpenScripted, which writes the resources, opens the panel and stores it in the Lua global
 * `panel` that the snippets use. Values after the snippet in a Run call reach the script as `...`.
 * Tests that show an effect call StartScene and VFXManager.Create first.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>Resources that a script loads into its panel and the panel releases: pictures, effects, pooled objects.</summary>
public sealed class PanelPartTests : WidgetTest
{
    private const string Widgets = """<Node name="Row"><Image name="Mark" wh="5 5"/><RawImage name="Picture" wh="5 5"/></Node>""";
    private const string Sprite = "Atlas03/03_TV_Wifi1";

    /// <summary>
    /// The files are written before the panel is opened, because the template, the script and the
    /// pictures are looked up by these paths. The script returns an empty table, so whatever
    /// happens to the panel comes from the test itself.
    /// </summary>
    private LuaUIBaseExecutor OpenScripted()
    {
        Write("resources/Scripted.ui.xml", $"""<Node a="fill">{Widgets}</Node>""");
        Write("resources/Prefabs/VFX/UI/Spark.tree.xml", "<Node/>");
        foreach (var name in new[] { "Dot", "Spot" }) Write($"resources/Textures/png/{name}.png", Texture2D.White.EncodePng());
        Write("Scripts/ui/Scripted.lua", "return {}");
        Open("");
        var panel = UIManager.Instance.OpenSceneInLua("Scripted", "ui/Scripted.lua")!;
        Run("panel = ...", panel);
        return panel;
    }

    /// <summary>
    /// `...` is the sprite name in each case. An image that is disabled after SetActive(false) is
    /// the sign that its sprite was released; with the two trailing false arguments the image stays
    /// enabled.
    /// </summary>
    [Theory]
    [InlineData("panel:SetImageSprite('Row/Mark', ...)", true)]
    [InlineData("panel:SetImageSprite(at('Row/Mark'), ...)", true)]
    [InlineData("panel:SetChildImageSprite(at('Row'), 'Mark', ...)", true)]
    [InlineData("panel:SetImageSprite(part('Row/Mark', 'Image'), ..., false, false)", false)]
    public void A_sprite_is_released_with_its_panel_unless_the_script_keeps_it(string script, bool goes)
    {
        var panel = OpenScripted();
        var mark = panel.GetChildComponent<Image>("Row/Mark")!;

        Run(script, Sprite);
        Assert.Equal(("03_TV_Wifi1", new Vector2(5, 5)), (Path.GetFileName(mark.Sprite!.Name), mark.RectTransform.SizeDelta));
        panel.SetActive(false);
        Assert.Equal(!goes, mark.Enabled);
    }

    [Fact]
    public void A_texture_is_released_when_its_panel_closes()
    {
        var panel = OpenScripted();
        Run("panel:SetChildRawImageTexture(at('Row'), 'Picture', 'Textures/png/Dot', true)");
        var picture = panel.GetChildComponent<RawImage>("Row/Picture")!;
        // The pool entry is found by its texture object and held here, so that its count can still
        // be read after the panel has closed.
        var kept = TextureLoader.TexturePool.Values.Single(info => info.textureObject == picture.Picture);
        // One user is counted, and the widget has taken the width of the texture in place of the 5
        // in the template.
        Assert.Equal((1, picture.Picture!.Width), (kept.refCount, (int)picture.RectTransform.SizeDelta.x));

        panel.SetActive(false);
        Assert.Equal((0, false), (kept.refCount, picture.Enabled));
    }

    [Fact]
    public void A_replaced_picture_stays_loaded_for_its_other_users()
    {
        const string Spot = "Textures/png/Spot", Second = "Atlas03/03_TV_Wifi2";
        var panel = OpenScripted();
        // Spot and Second get one user outside of the panel. The loop then shows Dot and Sprite
        // first and replaces them, so the replaced pair falls to 0 and the other pair rises to 2;
        // closing the panel takes back only its own use, which leaves 1.
        TextureLoader.SyncloadTexture(Spot);
        SpriteLoader.CreateSprite(Second, false);
        foreach (var (texture, sprite) in new[] { ("Textures/png/Dot", Sprite), (Spot, Second) })
        {
            panel.SetRawImageTexture("Row/Picture", texture);
            panel.SetImageSprite("Row/Mark", sprite);
        }
        Assert.Equal((0, 2, 0, 2), Users());
        panel.SetActive(false);
        Assert.Equal((0, 1, 0, 1), Users());

        static (int, int, int, int) Users() => (UsersOf("Textures/png/Dot"), UsersOf(Spot), SpriteLoader.DicSingleSpriteInfos![Sprite].refCount,
            SpriteLoader.DicSingleSpriteInfos[Second].refCount);
        // A texture that is no longer in the pool counts as having no users, while the sprites
        // above are read by key and so must still have an entry at 0.
        static int UsersOf(string texture) => TextureLoader.TexturePool.GetValueOrDefault(texture)?.refCount ?? 0;
    }

    /// <summary>
    /// The first panel fills a cell and returns it to the pool, then a second panel takes it and
    /// sets the given picture. Closing the first must leave that picture alone, but with no new
    /// picture the cell has to be empty.
    /// </summary>
    [Theory]
    [InlineData("panel:SetImageSprite(cell.image3, 'Atlas03/03_TV_Wifi1')", true)]
    [InlineData("cell:SetVfx1(panel, 'Glow')", true)]
    [InlineData("cs.SetImageSprite(cell.image3, '', 'Atlas03/03_TV_Wifi1')", true)]
    [InlineData("", false)]
    public void A_closing_panel_does_not_clear_a_cell_that_another_panel_reuses(string picture, bool shows)
    {
        Write("resources/UI/Sprites/animTexture/Glow.png", Texture2D.White.EncodePng());
        var first = OpenScripted();
        UIManager.Instance.InitUIObjectsPool();
        Run("""
            cell = cs.GetItemPrefabInfo(at 'Row')
            panel:SetImageSprite(cell.image3, 'Atlas03/03_TV_Wifi1')
            cell:SetVfx1(panel, 'Glow')
            cs.ReleaseItem(cell.itemObj)
            """);
        // From here the global `panel` is the second panel; the first one is reachable only
        // through the local variable.
        Run($"panel = ...; cell = cs.GetItemPrefabInfo(panel.Transform); {picture}", Panel);
        first.SetActive(false);
        var cell = (ItemPrefabInfo)Run("return cell")!;
        Assert.Equal(shows, picture.Contains("Vfx1") ? cell.vfx!.IsActiveAndEnabled : cell.image3!.IsActiveAndEnabled);
    }

    [Fact]
    public void An_effect_has_the_size_of_the_window_at_its_start()
    {
        var panel = OpenScripted();
        StartScene();
        VFXManager.Create();
        // Each round starts a new effect after the resize and looks only at that one, so nothing
        // is claimed about effects that are already running.
        foreach (var (width, height) in new[] { (960, 720), (1280, 720) })
        {
            Device.Window.Resize(width, height);
            Frames(10);
            Assert.Equal(UIManager.Instance.GetCanvasScaleFactor(), panel.ShowVFXModel("Prefabs/VFX/UI/Spark")!.transform!.LocalScale.x, 0.001f);
        }
    }

    /// <summary>
    /// The optional arguments are depth, parent and layer. A depth of -3 ends as 0 and 4 stays 4;
    /// layer 2 gives UI_2, while 9 is limited to UI_4.
    /// </summary>
    [Theory]
    [InlineData("", "UI", 0)]
    [InlineData(", -3, at('Row'), 2", "UI_2", 0)]
    [InlineData(", 4, at('Row'), 9", "UI_4", 4)]
    public void An_effect_is_on_the_given_layer_and_is_released_with_its_panel(string arguments, string layer, float depth)
    {
        var panel = OpenScripted();
        StartScene();
        VFXManager.Create();

        var effect = (VFXBase)Run($"return panel:ShowVFXModel('Prefabs/VFX/UI/Spark'{arguments})")!;
        var id = effect.id;
        Assert.Equal((layer, new Vector3(0, 0, depth)), (Layers.NameOf(effect.gameObject!.Layer), effect.transform!.LocalPosition));
        panel.HideUIScene();
        Assert.Null(VFXManager.Instance.Get(id));
    }

    [Fact]
    public void An_effect_of_a_hidden_panel_is_seen_when_the_panel_is()
    {
        var panel = OpenScripted();
        StartScene();
        VFXManager.Create();
        panel.Hide(Holder.Dialogue, true);
        // The effect asks for layer 2 while the panel is hidden, so it must start on Hide and
        // remember UI_2 for the moment when the holder lets go.
        var effect = panel.ShowVFXModel("Prefabs/VFX/UI/Spark", 0, panel.Transform, layer: 2)!.gameObject!;
        Assert.Equal(LayerUtils.Hide, effect.Layer);
        panel.Hide(Holder.Dialogue, false);
        Assert.Equal(LayerUtils.UI_2, effect.Layer);
    }

    [Fact]
    public void Released_objects_are_reused_once()
    {
        Open(Widgets);
        var (manager, row) = (UIManager.Instance, At("Row").GameObject);
        manager.InitUIObjectsPool();

        var cell = manager.GetItem(row);
        Assert.True(manager.ReleaseItem(cell));
        Assert.Same(cell, manager.GetItem(row));
        // The row itself was not handed out by the pool, so it is refused.
        Assert.False(manager.ReleaseItemWithName(row));

        var named = manager.GetItemWithName(row);
        Assert.True(manager.ReleaseItemWithName(named));
        // A second release is also accepted, but it must not store the object twice: the next two
        // requests give the same object once and then a different one.
        Assert.True(manager.ReleaseItemWithName(named));
        Assert.Same(named, manager.GetItemWithName(row));
        Assert.NotSame(named, manager.GetItemWithName(row));

        var holder = At("Row/Mark").GameObject;
        var head = manager.GetHead(holder)!;
        manager.ReleaseAllHeadChild(holder);
        // The head is destroyed while it lies in the pool, so the next request has to pass over it
        // and return a living one.
        EngineObject.DestroyNow(head);
        Assert.True(manager.GetHead(holder) != null);
        Assert.NotNull(manager.GetVipBgInstance(row));
    }
}
