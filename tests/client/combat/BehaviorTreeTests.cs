/*
 * Checks behaviour trees at three levels: single composite nodes, the binary form of a tree, and a
 * pet that is driven by one. Composites are ticked by hand over scripted Child leaves, whose call
 * counts show how far a tick went. The binary form is read from bytes written by hand and must
 * come out the same when it is written again. The last test saves a tree of one action as a config
 * file before it enters the scene and creates the pet, then follows the pet's position.
 */
using CharacterBT;
using Common;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class BehaviorTreeTests : SceneTest
{
    private const EStatus Yes = EStatus.Success, No = EStatus.Failure, Busy = EStatus.Running, Gone = EStatus.Break;

    /// <summary>
    /// Gives its answers in order, one a tick, and repeats the last when they run out: Child(Busy,
    /// No) is running once and fails from then on. It needs at least one answer, as an empty list
    /// would be indexed at -1.
    /// </summary>
    private sealed class Child(params EStatus[] answers) : Node
    {
        public int Calls { get; private set; }
        public override NodeType NodeType => NodeType.Action;
        public override EStatus Tick(float dt) => answers[Math.Min(Calls++, answers.Length - 1)];
    }

    /// <summary>
    /// A selector hands Break on to its caller, while a sequence passes over it and stops only at
    /// the failure behind it, after three calls. A parallel node also stops at a failure, so its
    /// third child isn't asked. A decorator turns success into Running and Break into Failure. The
    /// random node's children all fail, which makes the result independent of the order in which
    /// they are tried.
    /// </summary>
    [Theory]
    [InlineData(NodeType.Selector, new[] { No, Yes, Yes }, Yes, 2)]
    [InlineData(NodeType.Selector, new[] { No, Gone }, Gone, 2)]
    [InlineData(NodeType.Sequence, new[] { Yes, Gone, No, Yes }, No, 3)]
    [InlineData(NodeType.Sequence, new[] { Yes, Yes }, Yes, 2)]
    [InlineData(NodeType.Random, new[] { No, No, No }, No, 3)]
    [InlineData(NodeType.Parallel, new[] { Yes, Busy, Yes }, Busy, 3)]
    [InlineData(NodeType.Parallel, new[] { Yes, No, Yes }, No, 2)]
    [InlineData(NodeType.Decorator, new[] { Yes }, Busy, 1)]
    [InlineData(NodeType.Decorator, new[] { Gone }, No, 1)]
    public void A_composite_node_runs_its_children_until_one_decides(NodeType kind, EStatus[] answers, EStatus result, int calls)
    {
        var parent = (Composite)NodeManager.CreateNode((int)kind, 0)!;
        foreach (var answer in answers) parent.AddChild(new Child(answer));
        Assert.Equal(result, parent.Tick(0));
        Assert.Equal(calls, parent.Childs.Cast<Child>().Sum(child => child.Calls));
    }

    [Fact]
    public void A_selector_continues_with_the_child_that_was_running()
    {
        var (first, second, third) = (new Child(No), new Child(Busy, No), new Child(Yes));
        var parent = new Selector();
        foreach (var child in (Node[])[first, second, third]) parent.AddChild(child);
        Assert.Equal(Busy, parent.Tick(0));
        // The second tick starts at the second child, which now fails, and goes on to the third.
        // The first isn't asked again, hence the counts 1, 2 and 1.
        Assert.Equal(Yes, parent.Tick(0));
        Assert.Equal((1, 2, 1), (first.Calls, second.Calls, third.Calls));
    }

    [Fact]
    public void A_tree_is_written_as_it_is_read()
    {
        // The bytes 0000C03F are the float 1.5 of the wait. The tree's own data follow the nodes:
        // ID 5, then a two-byte length of 2 and the letters "ab".
        var file = Convert.FromHexString("000000000000000001000000" + "0100000000000000" + "0000000000000000" + "02000000"
            + "0600000009000000" + "0000000000000000" + "00" + "0700000007000000" + "0000000000000000" + "0000C03F" + "05000000" + "02006162");
        Assert.Equal(77, file.Length);
        var root = new BTRoot();
        root.Deserialize(new BinaryReader(new MemoryStream(file)));
        Assert.Equal((5, "ab"), (root.ID, root.Name));
        Assert.Equal(1.5f, Assert.IsType<Act_Wait>(Assert.IsType<Selector>(Assert.Single(root.Childs)).Childs[1]).WaitTime);
        var copy = new MemoryStream();
        root.Serialize(new BinaryWriter(copy));
        Assert.Equal(file, copy.ToArray());
    }

    [Fact]
    public void A_too_deeply_nested_tree_is_refused()
    {
        // Each 20-byte record announces one child, so the file nests 100,000 levels. Unbounded
        // recursion would overflow the stack, which ends the process and can't be caught. The
        // reader has to give up earlier, with exactly this exception.
        var selector = Convert.FromHexString("0100000000000000" + "0000000000000000" + "01000000");
        byte[] file = [.. Convert.FromHexString("000000000000000001000000"), .. Enumerable.Repeat(selector, 100_000).SelectMany(node => node)];
        Assert.Throws<InvalidDataException>(() => new BTRoot().Deserialize(new BinaryReader(new MemoryStream(file))));
    }

    [Fact]
    public void A_pet_walks_after_its_player_and_jumps_when_left_far_behind()
    {
        Table("Mapsetting", """
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show
            2001001,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1 1 1 1
            """);
        Table("Model", """
            ID,Name,Model,ModelLow
            21,thing,PlaceHolder/PlaceHolder_Character,PlaceHolder/PlaceHolder_Character
            """);
        Table("PetBase", """
            ID,Model,BaseModel,BaseModelScale
            3,21,21,100
            """);
        var tree = new BTRoot();
        tree.AddChild(new Act_MoveToOwnerPos());
        var file = new MemoryStream();
        tree.Serialize(new BinaryWriter(file));
        var path = PathUtils.STREAMINGASSETS_PATH + "/AIConfig/1.bin";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, file.ToArray());

        var player = Enter(Field, 4, 4);
        player.SetDirection(Vector3.Forward);
        player.CreatePet(3);
        // The pet's goal is two units behind the player, so it should come to rest at 6. After one
        // second it must still be on its way, between 2 and 3.5.
        player.SetPosition(new Vector3(4, 0, 8), false);
        Play(1);
        Assert.InRange(player.Pet!.position2d.y, 2, 3.5f);
        Play(60);
        Assert.Equal(6f, player.Pet.position2d.y, 0.05f);
        // The player is now about 18 units from the pet. Two seconds later the pet must stand
        // exactly two units behind it, without the tolerance that the walk was allowed.
        player.SetPosition(new Vector3(18, 0, 18), false);
        Play(2);
        Assert.Equal(new Vector2(18, 16), player.Pet.position2d);
    }
}
