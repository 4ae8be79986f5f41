/*
 * Checks three notices about other characters: a map trigger kept for a wedding couple, a damaged
 * vehicle, and an arrow to a protected character out of sight. Each test builds its small table or
 * map first, enters, and then makes the event happen through movement, hits or positions. The
 * checks read the notices and the state of the scene after a short wait.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class EscortAndWeddingNoticeTests : ActivityTest
{
    [Theory]
    [InlineData(true, 7)]
    [InlineData(false, 7)]
    [InlineData(false, 0)] // the trigger is for all players
    public void Guests_are_notified_that_a_trigger_is_for_the_couple(bool marries, int reserved)
    {
        // The column names the trigger that is kept for the couple. Sender 7 below has this
        // number, while 0 reserves none.
        Table("LoveWedding", $"ID,TriggerOnlyWedding\n{Field},{reserved}");
        Map("field", MapText.Sender(7, 10, 2, "ActiveMapObject", "8") + MapText.Barrier(8, 5, 15));
        Enter(EMapAI.TripleHouse);
        // The player is either one of the couple or a mere guest; the second lover is somebody
        // else in both cases.
        MarryManager.Instance.SetLoversCode(marries ? Me.code : PlayerCode(8), PlayerCode(9));
        MarryManager.Instance.SetBaseInfo("Ob", "Ilka", MarryManager.Feasting, 1);
        Me.SetMoveTarget(new(10, 2), null);
        Pass(0.1);
        Me.RayCastToGround(new(10, 0, 2));
        Pass(0.6);

        var refused = !marries && reserved == 7;
        // Exactly one of two things happens. A refused guest gets the notice and the barrier stays
        // off; otherwise the sender activates barrier 8, which then blocks its cell at 5, 15.
        Assert.Equal((refused, !refused), (Notices.Contains(LuaCallCS.String0("BranchAuto1455")), Scene.navigator!.IsBlocked(5, 15, true)));
    }

    [Theory]
    [InlineData(300, 1)]
    [InlineData(900, 0)]
    public void Hitting_a_wreck_shows_a_tip_once(ulong health, int tips)
    {
        Table("CarBase", "ID,Type,ModelBase,Scale,ModelChange,CanDie\n1,1,1,100,40 1 100,1 30");
        Enter(EMapAI.WildMap);
        var code = CharacterUtils.GenerateCode(1, ObjectType.Carrier);
        Receive(new GS2U_VehicleList
        {
            m_info_list = [new() { m_id = code, m_dataID = 1, m_x = 3, m_y = 3, m_owern_id = PlayerCode(9), m_hp = health,
            m_maxHp = 1000 }]
        });
        Pass(0.5);
        // Three hits, each with time to show a tip, prove that the tip isn't repeated. At 900 of
        // 1000 life the vehicle is no wreck yet and gives none.
        for (var hit = 0; hit < 3; hit++)
        {
            ((Character)Scene.FindEntity(code)!).OnBeAttackedResponse(Me.code, new(), 0);
            Pass(0.3);
        }
        Assert.Equal(tips, Notices.Count(notice => notice == LuaCallCS.String0("HSMJ_shuangbei04")));
    }

    [Theory]
    [InlineData(40, 0)]
    [InlineData(-40, 0)]
    [InlineData(0, -40)] // behind the camera
    [InlineData(20, -40)]
    [InlineData(0, -40, 1440)]
    public void An_arrow_points_to_the_protected_character_while_it_is_off_screen(float right, float ahead, int screenHeight = 720)
    {
        ((HeadlessDevice)Hardware.Current).Window.Resize(screenHeight * 16 / 9, screenHeight);
        Enter(EMapAI.WildMap);
        // The camera is placed by hand, so its own control must not move it back.
        CameraManager.Instance.cameraControl!.Enabled = false;
        Me.SetPosition(new(18, 0, 18), true);
        var eye = CameraManager.Instance.mainCamera!.Transform;
        eye.Position = Me.position + new Vector3(0, 6, -8);
        eye.LookAt(Me.position);
        // One unit beside the player and in view, so at first there is nothing to point to.
        var ward = Beast(1, 33, 19, 19);
        Assert.True(Manager.SetCarrier(ward));
        Pass(0.2);
        Assert.False(Shows("ProtectFriendPanel/Panel/Effect"));

        // The camera stands 8 units behind the player, so 40 units back puts the character behind
        // it. Projecting such a point mirrors it, and an arrow that used the result directly would
        // point the wrong way.
        ward.transform!.Position = Me.position + new Vector3(right, 0, ahead);
        Pass(0.2);
        var arrow = At("ProtectFriendPanel/Panel/Effect/jiantou");
        Assert.True(arrow.GameObject.ActiveInHierarchy);
        // The arrow's direction on screen is compared with the offset on the ground: right stays
        // right and ahead becomes up. Perspective bends it a little, hence the 20 degrees.
        Assert.InRange(Vector2.Angle(new(arrow.Up.x, arrow.Up.y), new(right, ahead)), 0, 20);
        Assert.InRange(Canvas.Above(arrow)!.ViewCamera!.WorldToScreen(arrow.Position).y, 0, screenHeight);
        // With the character gone the arrow must go too, although nothing has come back into view.
        Scene.PostRemove(ward.code);
        Pass(0.2);
        Assert.False(Shows("ProtectFriendPanel/Panel/Effect"));
    }
}
