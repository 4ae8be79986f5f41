/*
 * Plays a door's two clips through an Animator cloned from a tree file, and follows its state,
 * time and position through playing, stopping and being switched on again.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class AnimatorTests : AssetTest
{
    [Fact]
    public void An_animator_plays_one_state_from_the_given_time()
    {
        Resource("door.tree.xml", """
            <Animator>
              <Clip name="closed" wrap="Loop"><K v="x" k="0:0 1:0"/></Clip>
              <Clip name="opening"><K v="x" k="0:0 1:4"/></Clip>
            </Animator>
            """);
        var door = EngineObject.Clone(PackagedResources.Load<GameObject>("door")!).Get<Animator>()!;
        Assert.Equal((Animator.Hash("closed"), true), (door.StateHash, door.IsLooping));

        door.Play(Animator.Hash("opening"), 0.25f);
        door.Speed = 2f;
        // The first frame after Play only shows the given time, so two frames add one advance:
        // 0.25 + 0.25 s x speed 2 = 0.75, and x is 4 x 0.75 = 3.
        Step(2, 0.25f);
        Assert.Equal((0.75f, false), (door.NormalizedTime, door.IsLooping));
        Assert.Equal(3f, door.Transform.LocalPosition.x, 0.001f);
        Step(2, 0.25f);
        Assert.True(door.NormalizedTime >= 1f);
        Assert.Equal(4f, door.Transform.LocalPosition.x, 0.001f);

        door.Stop();
        Assert.Equal(0, door.StateHash);
        door.GameObject.SetActive(false);
        door.GameObject.SetActive(true);
        Assert.Equal(Animator.Hash("closed"), door.StateHash);
    }
}
