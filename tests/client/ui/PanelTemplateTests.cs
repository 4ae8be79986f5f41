/*
 * Loads the templates of the game and opens a set of its panels in a PanelWorld, where a problem
 * shows up as an entry in Errors. Neither test looks at the panels themselves, so an empty error
 * list is the whole result.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class PanelTemplateTests
{
    [Fact]
    public void Every_template_can_be_read()
    {
        using var world = new PanelWorld();
        // The path below the template folder without its ending is the name to load: "a/b.ui.xml"
        // is loaded as "a/b".
        foreach (var file in Directory.EnumerateFiles(PanelWorld.Templates, "*.ui.xml", SearchOption.AllDirectories))
            PackagedResources.Load<GameObject>(Path.GetRelativePath(PanelWorld.Templates, file)[..^".ui.xml".Length]);

        Assert.Empty(world.Errors);
    }

    /// <summary>A panel class whose template lacks a child logs an error that names it.</summary>
    [Fact]
    public void Every_panel_finds_its_children()
    {
        using var world = new PanelWorld();
        var manager = world.Start();
        SinglePanelManger.Create();
        SinglePanelManger.Instance.CreateSinglePanels();
        SinglePanelManger.Instance.ShowSysInfo(true);
        manager.OpenScene<WaitMsgPanel>("WaitForMsg");
        manager.OpenScene<WaitPanel>("WaitForMsg2");
        manager.OpenScene<UpFloatTextPanel>("UpFloatText");
        manager.OpenScene<PopTwoSideNotice>("PopTwoSideUI");
        manager.OpenScene<MarqueeNotice>("Marquee");
        manager.OpenScene<FloatTextExPanel>("FloatTextExPanel");
        // The pool is set up and a frame is run before the check, so errors from these steps count
        // too.
        manager.InitUIObjectsPool();
        world.Step();

        Assert.Empty(world.Errors);
    }
}
