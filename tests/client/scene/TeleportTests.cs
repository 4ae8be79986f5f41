/*
 * Checks the course of a teleport: the effect at the old place, the move, the return of the player
 * and the report to the server, and what happens when something else intervenes. Each test calls
 * Fighter, which puts the player at (2, 2), starts a teleport to s_target, plays a few frames and
 * then lets a message or a new map break in. The last test concerns walking on a map without a
 * grid.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class TeleportTests : FightTest
{
    private static readonly Vector3 s_target = new(15, 0, 9);

    public TeleportTests() : base(clientRun: false)
    {
        HaveEffects("common/Fx_Common_chuansong");
        GameConfigManager.Instance.wiggleFrameTime = 30;
    }

    [Fact]
    public void The_screen_distortion_times_the_stages_of_a_teleport()
    {
        var player = Fighter();
        Scene.SettingGameFPS();
        // Makes one played frame as long as one frame of the game, so the stages below can be
        // counted in frames.
        FrameSeconds = 1f / Scene.GameFPS;
        Scene.Teleport(s_target, true);
        Assert.Equal([new Vector2(2, 2)], Effects("chuansong").Select(place => place.ToVector2()));
        // After 14 frames the player is still at the start. By frame 19 it is at the target but
        // inactive, by 27 it is active again, and only by 37 has the server been told.
        Play(14);
        Assert.Equal(new Vector2(2, 2), player.position2d);
        Play(5);
        Assert.Equal((s_target.ToVector2(), false), (player.position2d, player.HasFlag(ECharacterFlag.Active)));
        Assert.Contains(s_target, Effects("chuansong"));
        Assert.Empty(Requests<U2GS_FlyMoveTo>());
        Play(8);
        Assert.True(player.HasFlag(ECharacterFlag.Active));
        Play(10);
        Assert.Equal(15, Assert.Single(Requests<U2GS_FlyMoveTo>()).m_posX);

        // It takes as long where the frames are slow.
        FrameSeconds = 0.3f;
        Scene.Teleport(new Vector3(5, 0, 5), true);
        // Five frames of 0.3 seconds are enough, so the stages must go by time and not by a fixed
        // number of frames.
        Play(5);
        Assert.Equal((new Vector2(5, 5), true), (player.position2d, player.HasFlag(ECharacterFlag.Active)));
    }

    [Fact]
    public void Short_of_memory_the_end_of_the_effect_brings_the_player_there()
    {
        var player = Fighter();
        // With the warning given before the teleport, the move must not depend on the screen
        // distortion.
        OptimizeManager.Instance.RecievedLowMemoryWarning();
        Scene.Teleport(s_target, false);
        Fight(6);
        Assert.Equal((s_target.ToVector2(), true), (player.position2d, player.HasFlag(ECharacterFlag.Active)));
        Assert.Empty(Requests<U2GS_FlyMoveTo>());
    }

    [Theory]
    [InlineData("the next map")]
    [InlineData("the server")]
    [InlineData("a revival")]
    public void Who_is_placed_elsewhere_on_the_way_stays_there(string by)
    {
        var player = Fighter();
        Scene.SettingGameFPS();
        Scene.Teleport(s_target, true);
        // Three frames in, the player has not been moved yet. The teleport that is under way has
        // to be dropped, or it would carry the player off to s_target later.
        Play(3);
        if (by == "the next map") Enter(Field, 4, 4);
        else if (by == "the server") Receive(new GS2U_FlyMoveTo { m_id = player.code, m_posX = 4, m_posY = 4 });
        else Receive(new GS2U_PlayerRebornResult { m_playerID = player.code, m_x = 4, m_y = 4 });
        Play(40);
        Assert.Equal((new Vector2(4, 4), true), (player.position2d, player.HasFlag(ECharacterFlag.Active)));
        Assert.Empty(Requests<U2GS_FlyMoveTo>());
    }

    /// <summary>
    /// The walk to (4, 8) is older than the teleport. It has to resume from (4, 4), call its end
    /// exactly once and leave the AI without an operation.
    /// </summary>
    [Fact]
    public void A_walk_goes_on_from_where_the_server_has_put_the_player_instead()
    {
        var (player, ends) = (Fighter(), 0);
        Scene.SettingGameFPS();
        player.SetMoveTarget(new Vector2(4, 8), () => ends++);
        Scene.Teleport(s_target, true);
        Play(3);
        Receive(new GS2U_FlyMoveTo { m_id = player.code, m_posX = 4, m_posY = 4 });
        Play(40);
        Assert.Equal((new Vector2(4, 8), 1, false), (player.position2d, ends, player.AI!.Operation));
    }

    [Fact]
    public void The_dead_do_not_report_their_arrival()
    {
        var player = Fighter();
        Scene.SettingGameFPS();
        Scene.Teleport(s_target, true);
        Play(3);
        Receive(new GS2U_Dead { m_deadActorCode = player.code });
        // Long enough for the report to have gone out if the player were alive.
        Play(40);
        Assert.Empty(Requests<U2GS_FlyMoveTo>());
    }

    [Fact]
    public void On_a_map_without_a_grid_nothing_is_in_the_way()
    {
        // Deleted before Fighter, which enters the map and would read the grid.
        File.Delete($"{PathUtils.STREAMINGASSETS_PATH}/PathGrid/field_PathGrid.bytes");
        Map("field", MapText.Barrier(7, 5, 2));
        var player = Fighter();
        // The barrier lies at (5, 2), straight between the start and the goal at (8, 2), yet
        // without a grid it must not stop the player.
        Scene.CloseOrOpenBlock(7, true);
        player.Speed = 600;
        player.SetMoveTarget(new Vector2(8, 2), null);
        Fight(2);
        ExpectError("has no ground");
        Assert.NotNull(Scene.navigator);
        Assert.Equal(8, player.position.x, 0.5f);
    }
}
