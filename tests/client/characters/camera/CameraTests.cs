/*
 * Checks where the follow camera stands after cinematics, wings, a change of target, curves and
 * shakes. The constructor writes the camera rules and the wing offsets before the player exists,
 * then sets distance 8 and pitch 30 and waits until the camera rests. Tests note a resting pose of
 * Eye, disturb it through CameraManager or _control, let time pass with Fight and compare. Those
 * waits matter, because the camera may glide to its place instead of jumping.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class CameraTests : CinematicTest
{
    private readonly CameraControl _control;

    public CameraTests()
    {
        Rules("CameraDistance,CameraPitch,Show", "9,40,1 1 1 1");
        Table("BackmapNew", $"ID,CameraDistance_Wing,CameraPitch_Wing,CameraYoff_Wing\n{(int)EMapAI.NormalMain},2,10,0.5");
        Fighter(10, 10);
        _control = CameraManager.Instance.cameraControl!;
        _control.SetDistancePicthYaw(8, 30, 0, 1);
        Fight(3);
    }

    [Theory, InlineData(1, 0), InlineData(1.5f, 0), InlineData(1.5f, 0.5f)]
    public void After_a_cinematic_the_camera_stands_as_it_stood(float scale, float seconds)
    {
        _control.SetFollowDistanceScale(scale);
        Fight(3);
        // Noted after the scale has settled, so the pose to come back to includes it: with 1.5 the
        // distance is 8 * 1.5 = 12.
        var (place, view, mask) = (Eye.Transform.Position, Eye.FieldOfView, Eye.CullingMask);

        var lent = CameraManager.Instance.GetCinematicCamera(false)!;
        (lent.Transform.Position, lent.Transform.Rotation, lent.FieldOfView) = (new Vector3(0, 30, 0), Quaternion.Euler(80, 40, 0), 20);
        Fight(1);
        Near(new(0, 30, 0), Eye.Transform.Position);
        // A time of 0 asks for an immediate return and 0.5 for a gradual one. The three seconds
        // that follow outlast both.
        CameraManager.Instance.ResetCameraControl(seconds == 0, seconds);
        CameraManager.Instance.ResetCinemaitcCamera();
        Fight(3);
        Near(place, Eye.Transform.Position);
        Assert.Equal((view, mask, 8 * scale), (Eye.FieldOfView, Eye.CullingMask, _control.GetFollowDistance()));
    }

    /// <summary>
    /// The wing row is added to the rules: 9 + 2 = 11, 40 + 10 = 50 and a height of 0.5. Without
    /// wings the rule values return, not the 8 and 30 from the constructor.
    /// </summary>
    [Theory, InlineData(true, 11, 50, 0.5f), InlineData(false, 9, 40, 0)]
    public void The_camera_stands_further_away_from_a_flying_player_until_the_wings_are_gone(bool flies, float distance, float pitch, float height)
    {
        // Wings are put on first in both cases. The second pass either takes them off or applies
        // them again, which must not add the offsets twice.
        foreach (var wings in (bool[])[true, flies])
        {
            Scene.localPlayer!.IsFly = wings;
            CameraManager.Instance.SetCameraControl(CameraControlModifyType.EquipWing, 0);
        }
        Fight(1);
        Assert.Equal((distance, pitch, height), (_control.GetFollowDistance(), MathF.Round(_control.GetPitch(), 2), _control.GetTargetOffsetY()));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_camera_follows_whoever_it_watches_into_another_body_and_returns_when_they_leave(bool isBoss)
    {
        foreach (var model in (string[])["Plain", "Rich"]) Write($"resources/Prefabs/{model}.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n11,Plain,Plain\n12,Rich,Rich");
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,boss,0 0,4,11,1,1 1000");
        CameraManager.Instance.SetCameraControl(CameraControlModifyType.None, 0);
        Fight(2);
        var own = Eye.Transform.Position;
        Character watched = isBoss ? Wolf(1, 4, 15) : Stranger(8, 4, 15);
        if (isBoss)
        {
            _control.SetBossCameraFollowTarget = true;
            // Setting the flag moves nothing by itself; the camera starts with the next frames.
            // After 0.1 s it has covered part of the 5 units in z, hence the upper bound of 4.9.
            Near(own, Eye.Transform.Position);
            Fight(0.1);
            // It glides there.
            Assert.InRange(Eye.Transform.Position.z - own.z, 1, 4.9f);
        }
        else CameraManager.Instance.SetCameraTarget(watched, true);
        // Changing the clothing swaps the body model, so a camera tied to the old body would lose
        // its target. Two different bodies in turn make sure that a swap really happens while it
        // watches.
        foreach (var body in (float[])[11, 12])
        {
            watched.characterSkin!.EquipWithType(EquipmentType.Clothing, (int)body);
            // Whoever watches may get another body too.
            Scene.localPlayer!.characterSkin!.EquipWithType(EquipmentType.Clothing, (int)body);
            Fight(2);
            // The player stands at (10, 10) and the watched one at (4, 15), so the camera's
            // resting place shifts by (-6, 0, 5).
            Near(own + new Vector3(-6, 0, 5), Eye.Transform.Position);
        }
        Scene.PostRemove(watched.code);
        Fight(2);
        Near(own, Eye.Transform.Position);
    }

    [Theory, InlineData(false, 4), InlineData(true, -4)]
    public void A_curve_moves_the_camera_aside_and_tells_its_end_once(bool revert, float aside)
    {
        var place = Eye.Transform.Position;
        var ends = 0;
        // The curve reaches 4 after one second, and revert mirrors it to -4. One second later the
        // camera still stands aside and the callback has run once; it takes SetFollowDefaultTarget
        // to bring it back.
        _control.SetPositionAnimationCurve(new(new CurveKey(0, 0), new CurveKey(1, 4)), null, null, null, null, () => ends++, false, revert);
        Fight(2);
        Near(place + Vector3.Right * aside, Eye.Transform.Position);
        Assert.Equal(1, ends);

        CameraManager.Instance.SetFollowDefaultTarget(true);
        Fight(3);
        Near(place, Eye.Transform.Position);
    }

    [Fact]
    public void A_shake_comes_as_often_as_it_was_asked_for_and_leaves_the_camera_where_it_was()
    {
        var height = Eye.Transform.Position.y;
        CameraManager.Instance.DoCameraShake(CameraShaker.Type.Vertical, new(new CurveKey(0, 1), new CurveKey(1, 1)), "", 0.25f, 2, 0.5f);
        var jolts = 0;
        var wasUp = false;
        for (var frame = 0; frame < 40; frame++)
        {
            Fight(0.1);
            // The curve is a constant 1, so 0.9 separates a jolt from rest. Counting the change
            // from down to up keeps a jolt that spans several steps from counting twice.
            var isUp = Eye.Transform.Position.y > height + 0.9f;
            if (isUp && !wasUp) jolts++;
            wasUp = isUp;
        }
        Assert.Equal(2, jolts);
        Assert.Equal(height, Eye.Transform.Position.y, 0.01f);
    }

    [Fact]
    public void In_the_skill_editor_the_scenes_own_camera_follows_and_is_lent_to_cinematics()
    {
        // Removes the manager that the constructor used, so that the next access to Instance
        // starts afresh with the editor flag set.
        CameraManager.Destroy();
        Step();
        var own = new GameObject("Camera");
        ClientProxy.UseSkillEditor = true;
        try
        {
            var cameras = CameraManager.Instance;
            cameras.LoadCamera();
            cameras.cameraControl!.SetDistancePicthYaw(8, 0, 0, 1);
            cameras.SetFollowDefaultTarget(true);
            cameras.GetCinematicCamera(false);
            cameras.ResetCameraControl(true, 0);
            cameras.ResetCinemaitcCamera();
            Fight(3);
            Assert.Equal((own, LayerUtils.Scene3DObjectMask), (Eye.GameObject, Eye.CullingMask));
            // With pitch 0 the whole distance of 8 lies in the ground plane, so the flat distance
            // can be compared with it.
            Assert.Equal(8, Scene.localPlayer!.GetDistance2d(Eye.Transform.Position), 0.01f);
            Assert.True(GameObject.Find(CameraManager.CameraRootName) == null);
        }
        finally
        {
            // The flag is static and would carry over into later tests if an assertion failed
            // before it was cleared.
            ClientProxy.UseSkillEditor = false;
        }
    }
}
