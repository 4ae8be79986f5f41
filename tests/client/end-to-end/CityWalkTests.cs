/*
 * Moves the player first by a Lua script and then by a finger on the control pad, lets time pass
 * through Stroll, and judges both ways by the position that is reached.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>Getting about in the sample's city.</summary>
public sealed class CityWalkTests : EndToEndTest
{
    private static GameSceneManager Scene => GameSceneManager.Instance;

    [Fact]
    public async Task A_script_sends_the_player_to_somebody_and_the_control_pad_slides_it_along_a_wall()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        var player = Scene.localPlayer!;
        // The somebody is the player's own look under another id and 9 lower in y. It is sent to
        // the client alone, so the server's world gains no player.
        var look = servers.Ask(world => world.Players.Single().Look());
        (look.m_id, look.m_y) = (Codes.Player(5000), look.m_y - 9);
        servers.Tell(world => world.Players.Single().Peer!.Send(new GS2U_PlayerList { m_info_list = [look] }));
        Until(() => Scene.FindEntity(look.m_id) != null);

        Write("Scripts/errand.lua", $"BattleUIManager.Instance:MoveToTarget({look.m_id}) return {{}}");
        LuaScriptManager.GetInstance().RunIns("errand.lua");
        Stroll(seconds: 4);
        Assert.InRange(Vector2.Distance(player.position2d, new(look.m_x, look.m_y)), 0.5f, 3.5f);

        // A wall across the way, two metres to the south; the control pad points south and a little to the east.
        var start = player.position2d;
        // The blocker's centre lies 3 to the south and it is 2 deep, so its near edge is at -2.
        // The check of way.y allows 0.1 beyond that.
        Scene.navigator!.EnableBlocker(Scene.navigator.AddAABBBlocker(start + new Vector2(0, -3), new Vector2(40, 2)));
        var pad = new Vector2(190, 170);
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = pad });
        Step();
        Device.Window.Push(new InputEvent(InputEventKind.FingerMove) { Position = pad + new Vector2(50, -70) });
        Stroll(seconds: 1.5f);

        var way = player.position2d - start;
        Assert.InRange(way.y, -2.1f, -1);
        Assert.InRange(way.x, 3, 8);
    }

    private void Stroll(float seconds)
    {
        // The count is rounded up: 1.5 seconds at 0.04 a frame are 37.5, so 38 frames are run.
        for (var frame = 0; frame < seconds / 0.04f; frame++) Step(1, 0.04f);
    }
}
