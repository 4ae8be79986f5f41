/*
 * Starts the loading screen twice and checks that progress is rounded down, 0.999 giving 99%, that
 * the panel cannot be hidden while loading, and that a second start has a picture again and begins
 * at 0.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class LoadingScreenTests
{
    [Fact]
    public void The_screen_shows_a_picture_and_the_progress()
    {
        using var world = new PanelWorld();
        var panel = world.Start().OpenScene<GameLoadingPanel>("GameLoadingPanel")!;

        panel.StartLoading();
        panel.SetLoadingProgress(0.999f);
        world.Step();
        Assert.Equal("99%", panel.GetChildComponent<Text>("Loading/Text")!.Value);
        Assert.Equal("firstLoadImage", panel.GetChildComponent<RawImage>("Loading/BG")!.Picture!.Name);
        Assert.False(panel.CanHide());

        panel.EndLoading();
        panel.StartLoading();
        world.Step();
        Assert.NotNull(panel.GetChildComponent<RawImage>("Loading/BG")!.Picture);
        Assert.Equal(0, panel.GetLoadingProgress());
    }
}
