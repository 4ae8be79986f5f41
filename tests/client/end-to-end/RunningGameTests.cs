/*
 * Takes one running game through a stay in the background, hidden scenery, low memory and
 * quitting. The four steps share that game and run in a fixed order: low memory leaves the
 * settings reduced, and quitting disposes the game, so it must be last.
 */
using System.Reflection;
using Common;
using Mirad.Engine;
using Network;
using Xunit;
using static Network.HeartBeaterChecker;

namespace Mirad.Tests;

/// <summary>What the player and the device do to a game that stands in the city.</summary>
public sealed class RunningGameTests : EndToEndTest
{
    private static GameSceneManager Scene => GameSceneManager.Instance;

    [Fact]
    public async Task The_game_survives_the_background_hidden_scenery_and_low_memory_and_quits_cleanly()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");

        GoToTheBackgroundAndReturn();
        HideEverythingAndShowItAgain();
        RunOutOfMemory();
        Quit();
    }

    private void GoToTheBackgroundAndReturn()
    {
        var heart = Scene.HeartBeater!;
        // The heartbeat must be running normally first, or the return to Normal below would prove
        // nothing.
        Until(() => heart.State == RunState.Normal);
        var rate = App.TargetFrameRate;
        App.ReportPause(true);
        Assert.Equal(RunState.ApplicationPause, heart.State);
        // The game draws fewer frames while paused and must get exactly the earlier rate back.
        Assert.True(App.TargetFrameRate < rate);
        App.ReportPause(false);
        Assert.Equal((RunState.Normal, rate), (heart.State, App.TargetFrameRate));
    }

    private void HideEverythingAndShowItAgain()
    {
        var settings = GameSettingManager.Instance;
        // Finds the switches by reflection, so a new one is tested without a change here. Every
        // public property whose name starts with Hide must therefore be settable with a bool, or
        // SetValue throws.
        var switches = typeof(GameSettingManager).GetProperties(BindingFlags.Public | BindingFlags.Instance)
            .Where(property => property.Name.StartsWith("Hide")).ToList();
        foreach (var hide in (bool[])[true, false])
        {
            switches.ForEach(property => property.SetValue(settings, hide));
            Step(3);
            // The player has no guild, so everybody is a stranger.
            Assert.Equal(hide, settings.MaxRealRemotePlayerNum == 0);
            Assert.Equal(hide, Scene.localPlayer!.HudVipHide);
        }
        Assert.Equal(GameSettingManager.EHideSetting.Nothing, settings.HideSetting);
    }

    private void RunOutOfMemory()
    {
        App.ReportLowMemory();
        // Without the feature switch the report has no effect; the same report counts once the
        // switch is on.
        Assert.False(OptimizeManager.Instance.OnLowMemory());

        Root.m_feature[Root.SupportFeatureLowMemorySizeIndex] = true;
        App.ReportLowMemory();
        Step(30);
        Assert.True(OptimizeManager.Instance.OnLowMemory());
        // Memory is saved by showing one other player and lowering the quality, while the
        // connection stays up.
        Assert.Equal(1, GameSettingManager.Instance.MaxRealRemotePlayerNum);
        Assert.Equal(GameSettingManager.EGameQuality.Low, GameSettingManager.Instance.GameQuality);
        Assert.True(Networker.Instance.isConnected);
    }

    private void Quit()
    {
        Game.Dispose();
        Assert.Null(ClientProxy.Client);
        Assert.False(Networker.Instance.isConnected);
    }
}
