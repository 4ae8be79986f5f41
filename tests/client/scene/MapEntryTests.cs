using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class MapEntryTests : SceneTest
{
    [Fact]
    public void A_map_is_entered_when_the_server_has_answered()
    {
        LoadPlayer();
        Scene.LoadScene(Town, true, 3, 4);
        Assert.IsType<GameLoadingState>(StateMachine.Instance.CurrentState());
        Play(60);
        Assert.Equal(GameSceneManager.ELoadingStep.EnterMapResult, Scene.LoadingFlag);
        Scene.EnterMapResult(3, 4, 1);
        Play(2);
        Assert.IsType<GameSceneState>(StateMachine.Instance.CurrentState());
        Assert.Equal("town", Scenes.ActiveName);
        Assert.Equal(new Vector2(3, 4), Scene.localPlayer!.position2d);
    }

    [Fact]
    public void Only_the_entries_after_the_first_are_asked_for()
    {
        Enter(Town, 3, 4);
        Assert.Empty(Requests<U2GS_EnterMap>());
        Enter(Field, 5, 6);
        Assert.Single(Requests<U2GS_EnterMap>());
        Assert.Equal("field", Scenes.ActiveName);
        Enter(Town, 3, 4);
        Assert.Equal("town", Scenes.ActiveName);
    }

    [Fact]
    public void Nobody_arrives_inside_of_a_wall()
    {
        Ground("town", ["....####", "....####", "........", "........"]);
        Ways("town", ("WayPoint1", 0.7f, 0.7f), ("StartPoint1", 1.2f, 0.7f));
        var player = Enter(Town, 3.2f, 1.7f);
        Assert.Equal(new Vector2(1.2f, 0.7f), player.position2d);
    }

    [Fact]
    public void A_step_that_fails_keeps_nobody_out()
    {
        Map("town", "<component type=\"Component\" valueType=\"MapElement.Nonsense\"/>");
        Enter(Town, 3, 4);
        Assert.Contains(Errors, error => error.Contains("MapElement.Nonsense"));
        Errors.Clear();
    }

    [Fact]
    public void Without_an_answer_the_connection_counts_as_lost()
    {
        LoadPlayer();
        Scene.LoadScene(Town, true, 3, 4);
        Play(60);
        Receive(new GS2U_KeepAlive());
        Play(150);
        Assert.False(Scene.HeartBeater!.IsConnecting());
        Play(70);
        Assert.True(Scene.HeartBeater.IsConnecting());
    }
}
