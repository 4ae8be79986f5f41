/*
 * Checks that the player follows the on-screen stick in the right direction, slides along walls
 * and stays put while frozen. Each test arrives on the map, sometimes changes the ground or the
 * player's state, and measures the way covered through Steer.
 */
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>The camera looks along z here, and the player stands at (10, 10).</summary>
public sealed class StickTests : MapScreenTest
{
    /// <summary>
    /// Returns the way from (10, 10) after 1.5 seconds of steering. A speed of 300 is 3 a second,
    /// so free ground gives 4.5. It also fails if the player still moves after the release.
    /// </summary>
    private Vector2 Steer(int degree)
    {
        Me.Speed = 300;
        PlayerController.m_inputer!.JoystickDragBegin(degree);
        Pass(1.5);
        PlayerController.m_inputer.JoystickDragEnd(degree);
        Pass(0.3);
        var place = Me.position2d;
        Pass(1);
        Assert.Equal(place, Me.position2d);
        return place - new Vector2(10, 10);
    }

    [Theory, InlineData(0, 1, 0), InlineData(90, 0, 1), InlineData(180, -1, 0)]
    public void The_stick_leads_as_the_camera_sees_it_until_it_is_let_go(int degree, float x, float z)
    {
        Arrive();
        var way = Steer(degree);
        Assert.InRange(Vector2.Distance(way, new Vector2(x, z) * 4.5f), 0, 0.7f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Led_into_a_wall_the_player_slides_along_it(bool enemyBehind)
    {
        Ground("field", [.. Enumerable.Range(0, 40).Select(row => new string(row < 19 ? '#' : '.', 40))]);
        Arrive();
        if (enemyBehind) Wolf(1, 9.8f, 9.8f);
        var way = Steer(45);
        // At 45 degrees the sideways share of 4.5 is only about 3.2. At least 3.5 is asked for, so
        // the wall must turn some of the lost push into sliding.
        Assert.InRange(way.x, 3.5f, 5);
        Assert.InRange(way.y, 0, 0.5f);
    }

    [Fact]
    public void A_frozen_player_does_not_follow_the_stick()
    {
        Arrive();
        Scene.FreezeLocalPlayer(float.MaxValue);
        Assert.Equal(Vector2.Zero, Steer(0));
    }
}
