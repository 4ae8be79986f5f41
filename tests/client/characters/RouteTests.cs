/*
 * Sends a monster along three way points and checks where it is and what it says. Route() lays the
 * points at x 7, 10 and 13 before the monster is made, and Pass() moves time on. In view it walks;
 * out of view it skips the walk.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Monsters that walk a route, and what they say on it.</summary>
public sealed class RouteTests : MapScreenTest
{
    private const int Pilgrim = 35;

    public RouteTests()
    {
        Table("MonsterBase", $"ID,Name,MonsterAI,ModelScal,SpeedRadius,Camp,WayPoint,AttrBase\n{Pilgrim},pilgrim,1,1,300,1,0 1 2,1 1000");
        // The key joins monster 35 and its second way point, so the line belongs to x 10.
        Table("MonsterChat", $"Index,StringID\n{Pilgrim}_2,NpcGuardSays");
        PopDialogManager.Create();
    }

    private static void Route(float z) => MonsterWays(("WayPoint1", 7, z), ("WayPoint2", 10, z), ("WayPoint3", 13, z));

    [Fact]
    public void A_monster_in_view_walks_its_route_and_says_its_line_once()
    {
        Route(12);
        Arrive();
        var pilgrim = Wolf(1, 7, 12, fights: true, kind: Pilgrim, camp: 1);
        Pass(0.3);
        Assert.InRange(pilgrim.position.x, 7.1f, 8.9f);
        Assert.Equal("", Bubbles);
        Pass(1);
        Assert.Equal(Say("NpcGuardSays"), Bubbles);
        Pass(3);
        Assert.Equal((new Vector2(13, 12), ""), (pilgrim.position2d, Bubbles));
        // Back at the speaking point, it must stay silent, for the line was said already.
        pilgrim.SetPosition(new Vector3(10, 0, 12), true);
        Pass(0.5);
        Assert.Equal("", Bubbles);
    }

    [Fact]
    public void A_monster_out_of_view_reaches_the_end_of_its_route_at_once()
    {
        Route(1);
        Arrive();
        // Moves the camera past the route, so the 6 units are done within 0.4 seconds.
        CameraManager.Instance.mainCamera!.Transform.Position = new Vector3(10, 6, 8);
        var pilgrim = Wolf(1, 7, 1, fights: true, kind: Pilgrim, camp: 1);
        Pass(0.4);
        Assert.Equal(new Vector2(13, 1), pilgrim.position2d);
        Assert.True(pilgrim.IsReachEndPoint());
    }
}
