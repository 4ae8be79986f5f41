using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class StartUpTests : ClientTest
{
    const string Login = """
        return {
            init = function() Print("init") end,
            update = function(dt) if not seen then seen = true; Print("update") end end,
            release = function() Print("release") end,
        }
        """;

    [Fact]
    public void The_game_starts_and_hands_over_to_the_login()
    {
        Write("Scripts/gamestate/LoginState.lua", Login);
        var lines = new List<string>();
        Log.MessageAnyThread += (text, _, _) => lines.Add(text);
        GameStart.Start();
        Step(40);
        Assert.Equal(["init", "update"], lines.Intersect(["init", "update", "release"]));
        StateMachine.Instance.ChangeState(null);
        Assert.Contains("release", lines);
    }
}
