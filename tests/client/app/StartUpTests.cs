using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class StartUpTests : SampleWorldTest
{
    const string Login = """
        return {
            init = function() Print("init") end,
            update = function(dt) if not seen then seen = true; Print("update") end end,
            release = function() Print("release") end,
        }
        """;

    readonly List<string> _lines = [];

    public StartUpTests()
    {
        Write("Scripts/gamestate/LoginState.lua", Login);
        Log.MessageAnyThread += (text, _, type) => _lines.Add(text);
    }

    [Fact]
    public void The_game_starts_under_its_progress_bar_and_hands_over_to_the_login()
    {
        var progress = new List<float>();
        GameStart.Start();
        for (var frame = 0; frame < 60; frame++)
        {
            Step();
            if (SinglePanelManger.Instance.UpdatingPanel is { } panel) progress.Add(MathF.Round(panel.GetProgress(), 2));
        }
        Assert.Equal([0, 0.05f, 0.1f, 0.15f, 0.2f, 0.25f, 0.3f, 0.35f, 0.4f, 0.45f, 0.55f, 0.6f, 0.65f, 0.7f, 0.8f, 0.9f, 1], progress.Distinct());
        Assert.Equal(["init", "update"], _lines.Intersect(["init", "update", "release"]));
        Assert.Equal("chuangjianjiemian02", Scenes.ActiveName);
    }
}
