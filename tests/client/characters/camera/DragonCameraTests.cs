/*
 * Checks that StartTrans puts a dragon's camera into one of two poses at once, while setting begin
 * makes it glide and clears the flag on arrival.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class DragonCameraTests : SceneTest
{
    [Fact]
    public void A_dragons_camera_glides_to_its_other_pose_and_stays()
    {
        var move = new GameObject("View").Add<Camera>().GameObject.Add<DragonCameraMove>();
        Assert.Equal(new GameObject("Plain").Add<Camera>().FieldOfView, move.Get<Camera>()!.FieldOfView);
        move.StartTrans(true);
        Assert.Equal(move.mAfterPos, move.Transform.LocalPosition);
        move.begin = true;
        Step(4);
        // Four steps in, the camera must be clear of both ends by 0.3, which tells a glide from a
        // jump.
        Assert.InRange(move.Transform.LocalPosition.x, move.mBeforePos.x + 0.3f, move.mAfterPos.x - 0.3f);
        Step(6);
        Assert.Equal((move.mAfterPos, false), (move.Transform.LocalPosition, move.begin));
        move.StartTrans(false);
        Assert.Equal(move.mBeforePos, move.Transform.LocalPosition);
    }
}
