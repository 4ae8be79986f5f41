/*
 * Tests small helpers that the client's code shares: the loop over the parts of a frame, the
 * search for ground, children and components, the parsing of colours, delayed calls, the
 * description of objects, and timers. The tests don't depend on each other. Block and Tree build
 * the few objects that a search needs.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class HelperTests : ClientTest
{
    [Fact]
    public void One_part_of_a_frame_that_fails_stops_no_other()
    {
        var passed = 0f;
        // The part that throws comes first, so the second one gets its time only if the loop goes
        // on after the error.
        ClientProxy.RunParts([static _ => throw new InvalidOperationException("stumbled"), dt => passed = dt], 0.1f);
        Assert.Equal(0.1f, passed);
        ExpectError("stumbled");
    }

    [Fact]
    public void The_ground_is_found_under_a_point_and_only_the_ground()
    {
        LayerUtils.Initialize();
        Block("Ground", LayerUtils.TerrainMesh, 2);
        // The roof lies between the start at 30 and the ground at 2, and the search has to pass
        // through it because of its layer.
        Block("Roof", LayerUtils.Default, 10);
        Step();
        // The ground's top is at 2. A Vector3 gets a point 0.05 above it, a Vector2 one 0.03 above
        // it.
        Assert.Equal(new Vector3(5, 2.05f, 7), Rounded(new Vector3(5, 30, 7).GetTerrainPosition()));
        Assert.Equal(new Vector3(5, 2.03f, 7), Rounded(new Vector2(5, 7).GetTerrainPosition()));
        Assert.Equal(28, new Vector3(5, 30, 7).GetHeightForTerrain(), 0.001);
        // The blocks reach from -50 to 50, so there is no ground at 500, and each overload has its
        // own answer for that.
        Assert.Equal((0f, -100f), (new Vector3(500, 0, 0).GetHeightOnTerrain(), new Vector2(500, 0).GetHeightOnTerrain()));

        static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.x, 3), MathF.Round(v.y, 3), MathF.Round(v.z, 3));
    }

    // Its top is at the height.
    private static void Block(string name, int layer, float height)
    {
        // The box is 1 thick and centred half of that below its top: height 2 puts it between 1
        // and 2.
        var block = new GameObject(name) { Layer = layer };
        block.Transform.Position = new Vector3(0, height - 0.5f, 0);
        block.Add<BoxCollider>().Size = new Vector3(100, 1, 100);
    }

    [Fact]
    public void Names_are_searched_breadth_first_or_depth_first()
    {
        // "target old" lies one level above "target". The search of FuncExtend wants the exact
        // name. The two of KivoUtils accept a part of it, so they show their order: breadth first
        // meets "target old", depth first meets "target".
        var root = Tree("root", Tree("first", Tree("target")), Tree("target old"));
        Assert.Equal("target", FuncExtend.GetChildByName(root, "target")!.Name);
        Assert.Equal("target old", KivoUtils.GetChildByName(root, "target", 5)!.Name);
        Assert.Equal("target", KivoUtils.FindChildContainsString(root, "target")!.Name);
        Assert.Null(KivoUtils.GetChildByName(root, "target", 0));
    }

    /// <summary>
    /// Depth 0 means the root alone, each further level adds one, and -1 has no limit.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    [InlineData(-1, 3)]
    public void Components_are_collected_down_to_a_depth(int depth, int count)
    {
        var root = Tree("a", Tree("b", Tree("c")));
        for (var t = root; t != null; t = t.ChildCount > 0 ? t.Child(0) : null) t.GameObject.Add<BoxCollider>();
        Assert.Equal(count, KivoUtils.GetComponentsInChildren<Collider>(root, depth).Length);
    }

    private static Transform Tree(string name, params Transform[] children)
    {
        var root = new GameObject(name).Transform;
        foreach (var child in children) child.SetParent(root);
        return root;
    }

    /// <summary>
    /// Each part is divided by 255, so 51 becomes 0.2. A part that is no number counts as 1, and a
    /// text with too few parts gives white.
    /// </summary>
    [Theory]
    [InlineData("255|0|51", 1, 0, 0.2f)]
    [InlineData("0|x|0", 0, 1, 0)]
    [InlineData("0|0", 1, 1, 1)]
    [InlineData("", 1, 1, 1)]
    public void Colours_of_tables_are_parsed(string text, float r, float g, float b) =>
    Assert.Equal(new Color(r, g, b, 1), KivoUtils.ParseColor(text));

    [Fact]
    public void A_delayed_call_waits_for_scaled_time()
    {
        Root.Initialize();
        var calls = 0;
        // Even a call without a delay waits for the next step.
        Root.PostCall(() => calls++);
        Root.PostCall(by => calls += by, 10, 0.5f);
        Assert.Equal(0, calls);
        Step();
        Assert.Equal(1, calls);
        // Frozen frames don't count towards the delay, so ten of them bring the second call no
        // nearer.
        GameTime.FrameFreeze = 1;
        Step(10);
        Assert.Equal(1, calls);
        GameTime.FrameFreeze = 0;
        Step(6);
        Assert.Equal(11, calls);
    }

    /// <summary>
    /// Has one field for each kind that is described in its own way: bytes, a list with a null, a
    /// dictionary, and an object.
    /// </summary>
    private sealed class Parcel
    {
        public byte[] seal = [10, 255];
        public List<string?> notes = ["a", null];
        public Dictionary<int, bool> flags = new() { [1] = true };
        public Parcel? inner;
    }

    [Fact]
    public void An_object_is_described_by_its_fields_even_if_it_references_itself()
    {
        var parcel = new Parcel();
        Assert.Equal("HelperTests+Parcel{seal:{0AFF},notes:{[a],[null]},flags:{[1=True]},inner:null}", ZuzOzidi.ObjTool.ToString(parcel));
        // The inner object is the parcel itself, so the description has to stop there instead of
        // going round for ever.
        parcel.inner = parcel;
        Assert.EndsWith("inner:…", ZuzOzidi.ObjTool.Obj2Str(parcel));
    }

    [Fact]
    public void A_timer_reports_its_calls_once_and_is_removed()
    {
        var lines = new List<string>();
        Log.Listener listener = (text, _, type) => lines.Add(text);
        // The event is static and would go on filling the list after this test, so the same
        // delegate is removed at the end.
        Log.MessageAnyThread += listener;
        try
        {
            for (var i = 0; i < 2; i++)
            {
                Profile.StartProfile("maps");
                Profile.EndProfile("maps");
            }
            Profile.EndProfile("never begun");
            // The report of all timers keeps them. The first report by name removes its timer, and
            // the second finds none, which makes two lines from three calls.
            Profile.PrintResults();
            Profile.PrintResults("maps");
            Profile.PrintResults("maps");
        }
        finally
        {
            Log.MessageAnyThread -= listener;
        }
        Assert.Equal(2, lines.Count);
        Assert.All(lines, text => Assert.Matches(@"Profile maps took 0\.\d{9} seconds to complete over 2 iterations", text));
        Assert.Contains("Total runtime", lines[0]);
    }
}
