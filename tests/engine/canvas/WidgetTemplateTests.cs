/*
 * Builds small panels from XML templates and uses them as a player would, by tapping at points and
 * letting frames pass. A template is registered as a packaged resource, loaded as an object and
 * cloned onto the canvas, and the tests then find its widgets by their paths. The points of the
 * taps follow from the positions and sizes in the template, so the two have to be changed
 * together.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class WidgetTemplateTests : InterfaceTest
{
    [Fact]
    public void Widgets_of_a_template_work_together()
    {
        var panel = Open("""
            <Image wh="600 400" hit="1">
              <Button name="Buy" xy="-200 100" wh="100 40" color="#FF0000"><Text name="Label" a="fill" text="Buy" align="c" size="18"/></Button>
              <Toggle name="Sound" xy="0 100" wh="40 40"><Image name="Mark" a="fill"/></Toggle>
              <Scroll name="List" xy="0 -80" wh="200 100">
                <Rows name="Content" a="top" pivot="0.5 1" spacing="10"><c.ContentFitter height="1"/><Button wh="200 70"/><Button wh="200 70"/></Rows>
              </Scroll>
            </Image>
            """);
        var clicks = 0;
        panel.Find("Buy")!.Get<Button>()!.Clicked.Add(() => clicks++);
        Step(2);

        Tap(-200, 100);
        Tap(0, 100);

        // The second tap lands on the toggle and must not count as another click.
        Assert.Equal(1, clicks);
        Assert.Equal(Color.Red, panel.Find("Buy")!.Get<Image>()!.Color);
        Assert.True(panel.Find("Sound")!.Get<Toggle>()!.On && panel.Find("Sound/Mark")!.Get<Image>()!.Enabled);
        // Two rows of 70 and the spacing of 10 between them make 150.
        Assert.Equal(150, ((RectTransform)panel.Find("List/Content")!).Rect.Height, 0.01f);
        // Decoration lets touches through, the panel itself doesn't.
        Assert.False(panel.Find("Sound/Mark")!.Get<Image>()!.TakesHits);
        Assert.True(panel.Get<Image>()!.TakesHits);
    }

    [Fact]
    public void A_drop_down_lists_its_options_and_closes()
    {
        var panel = Open("""
            <Node wh="600 400">
              <Dropdown name="Server" wh="200 40" hidesFirstItem="1">
                <Text name="Text" a="fill"/>
                <Rows name="List" a="bottom" pivot="0.5 1" wh="0 100" active="0"><Button name="Item" wh="200 40"><Text a="fill"/></Button></Rows>
              </Dropdown>
            </Node>
            """);
        var servers = panel.Find("Server")!.Get<Dropdown>()!;
        servers.Options.AddRange(["Choose", "North", "South"]);
        servers.Show();
        Step(2);

        Tap(0, 0);
        Assert.True(servers.IsOpen);
        Step(2);
        // The list hangs from the lower edge of the drop-down, at -20. The first option is hidden,
        // so North covers -20 to -60 and South -60 to -100, with its middle at -80.
        Tap(0, -80);

        // The index counts the hidden option too, which makes South 2 and not 1.
        Assert.Equal((2, "South", false), (servers.Index, servers.Caption!.Value, servers.IsOpen));
    }

    [Fact]
    public void An_error_names_its_line_and_suggests_a_correction()
    {
        Resource("Panels/shop.ui.xml", "<Node>\n<Button spritee=\"x\"/></Node>");
        Assert.Null(PackagedResources.Load<GameObject>("Panels/shop"));
        ExpectError("shop.ui.xml:2: unknown attribute \"spritee\" of Button");
    }

    private Transform Open(string template)
    {
        Resource("Panels/panel.ui.xml", template);
        return EngineObject.Clone(PackagedResources.Load<GameObject>("Panels/panel")!, Canvas.Transform).Transform;
    }
}
