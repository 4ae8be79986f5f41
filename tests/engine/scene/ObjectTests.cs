/*
 * Checks the object model: how objects die, are found by path or type, are parented, cloned and
 * sent messages. The tests build small hierarchies, by hand or with Tree, act on them and compare
 * the resulting references or positions. Those about Destroy call Step, because a destroyed object
 * goes away only when frames advance, while DestroyNow needs no step. Pointer and Listener are
 * components whose data can be inspected after a clone or a message.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ObjectTests : GameTest
{
    /// <summary>
    /// Children are attached in argument order, which the tests rely on when they index children or
    /// expect the first match. SetParent runs with its default, so a child keeps its world
    /// position.
    /// </summary>
    private static GameObject Tree(string name, params GameObject[] children)
    {
        var thing = new GameObject(name);
        foreach (var child in children) child.Transform.SetParent(thing.Transform);
        return thing;
    }

    [Fact]
    public void A_destroyed_object_equals_null_but_is_still_found_in_a_dictionary()
    {
        var thing = new GameObject("a");
        var part = thing.Add<Recorder>();
        var cache = new Dictionary<GameObject, int> { [thing] = 1 };

        EngineObject.Destroy(thing);
        // Destroy only marks the object: until the next step it still differs from null and can be
        // found by name.
        Assert.True(thing != null && GameObject.Find("a") == thing);
        Step();

        // The engine's == treats a destroyed object as null, although the C# reference still
        // exists. The dictionary entry can still be removed, so the hash code and Equals must keep
        // working after destruction.
        Assert.True(thing == null && part == null && null == thing);
        Assert.False(ReferenceEquals(thing, null));
        Assert.True(cache.Remove(thing!));
        // Destroying a dead object again, by either call, must do nothing and not throw.
        EngineObject.Destroy(thing);
        EngineObject.DestroyNow(thing);
        Step();
    }

    [Fact]
    public void Destroying_can_be_delayed()
    {
        var thing = new GameObject("a");
        EngineObject.Destroy(thing, 0.25f);
        // With the default step of 0.1 second, two steps reach 0.2, short of the delay of 0.25;
        // the third reaches 0.3 and destroys the object.
        Step(2);
        Assert.True(thing != null);
        Step();
        Assert.True(thing == null);
    }

    [Fact]
    public void DestroyNow_works_in_a_loop_over_children_from_last_to_first()
    {
        var place = Tree("a", new("b"), new("c"), new("d")).Transform;
        // DestroyNow detaches the child at once, so the later children move down one index.
        // Counting down keeps the indexes still to be visited valid; counting up would skip
        // children.
        for (var i = place.ChildCount - 1; i >= 0; i--) EngineObject.DestroyNow(place.Child(i).GameObject);
        Assert.Equal(0, place.ChildCount);
    }

    [Theory]
    [InlineData("root", "root")]
    [InlineData("leaf", "leaf of on")]
    [InlineData("root/on/leaf", "leaf of on")]
    [InlineData("on/leaf", "leaf of on")]
    [InlineData("off", null)]
    [InlineData("root/off/leaf", null)]
    [InlineData("nobody", null)]
    public void Find_ignores_inactive_objects(string path, string? tag)
    {
        var off = Tree("off", new GameObject("leaf") { Tag = "leaf of off" });
        var on = Tree("on", new GameObject("leaf") { Tag = "leaf of on" });
        Tree("root", off, on).Tag = "root";
        // "off" comes before "on" among the children, so a search for "leaf" has to pass over the
        // inactive tree to reach "leaf of on".
        off.SetActive(false);
        Assert.Equal(tag, GameObject.Find(path) is { } found ? found.Tag : null);
        // Finding from a transform, unlike GameObject.Find, also returns inactive objects.
        Assert.Equal("leaf of off", off.Transform.Parent!.Find("off/leaf")!.Tag);
    }

    [Fact]
    public void A_child_path_uses_the_first_child_of_a_name()
    {
        // The first "b" has no child and the second has "c". The path settles on the first "b" and
        // does not go back to try the second, so "b/c" gives null.
        var place = Tree("a", Tree("b"), Tree("b", new GameObject("c"))).Transform;
        Assert.Null(place.Find("b/c"));
        Assert.Same(place.Child(0), place.Find("b"));
    }

    [Fact]
    public void Components_are_found_by_type_name_and_interface_depth_first()
    {
        var deep = new GameObject("deep");
        var first = deep.Add<Recorder>();
        var second = new GameObject("second").Add<Recorder>();
        var hidden = new GameObject("hidden").Add<Recorder>();
        hidden.GameObject.SetActive(false);
        // The search order is hidden, middle, deep, second. Depth first, "first" comes before
        // "second" although it lies one level deeper; breadth first would give the opposite order.
        var root = Tree("root", hidden.GameObject, Tree("middle", deep), second.GameObject);

        Assert.Same(first, root.GetInChildren<Recorder>());
        Assert.Same(hidden, root.GetInChildren<Recorder>(inactiveToo: true));
        Assert.Equal([first, second], root.GetAllInChildren<Behaviour>());
        Assert.Same(root, deep.GetInParent<Transform>()!.Root.GameObject);
        Assert.Same(first, deep.Get("Recorder"));
        // A lookup by text also accepts the name of a base class, here Behaviour for a Recorder.
        Assert.Same(first, deep.Get("Behaviour"));
        Assert.Null(deep.Get("Camera"));
        Assert.Equal(typeof(Recorder), ComponentTypes.Find("Recorder"));
    }

    [Fact]
    public void SetParent_keeps_the_world_position_by_default()
    {
        var parent = new GameObject("parent").Transform;
        (parent.Position, parent.EulerAngles, parent.LocalScale) = (new(1f, 2f, 3f), new(0f, 90f, 0f), new(2f, 2f, 2f));
        var child = new GameObject("child").Transform;
        (child.Position, child.EulerAngles) = (new(5f, 0f, 0f), new(0f, 30f, 0f));

        child.SetParent(parent);
        Assert.Equal(new Vector3(5f, 0f, 0f), child.Position, (a, b) => a == b);
        Assert.Equal(30f, child.EulerAngles.y, 0.01f);
        Assert.Equal(new Vector3(0.5f, 0.5f, 0.5f), child.LocalScale, (a, b) => a == b);
        // The offset from the parent is (4, -2, -3). Undoing the parent's turn of 90 degrees gives
        // (3, -2, 4), and dividing by its scale of 2 gives (1.5, -1, 2).
        Assert.Equal(new Vector3(1.5f, -1f, 2f), child.LocalPosition, (a, b) => (a - b).Length < 0.0001f);

        child.SetParent(null);
        // Without keepWorld the local values stay as they are, so the old world position (5, 0, 0)
        // becomes the local one.
        child.SetParent(parent, keepWorld: false);
        Assert.Equal(new Vector3(5f, 0f, 0f), child.LocalPosition, (a, b) => (a - b).Length < 0.0001f);
        // The child is already below the parent, so this would close a loop in the hierarchy and
        // must throw.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child));
    }

    [Fact]
    public void Moving_a_parent_moves_its_children()
    {
        var leaf = new GameObject("leaf").Transform;
        leaf.LocalPosition = Vector3.Forward;
        var root = Tree("root", Tree("middle", leaf.GameObject)).Transform;
        Assert.True(leaf.Position == Vector3.Forward);
        root.Rotate(0f, 90f, 0f);
        Assert.True(leaf.Position == Vector3.Right);
        root.Position = Vector3.Up;
        Assert.True(leaf.Position == Vector3.Right + Vector3.Up);
        Assert.True(leaf.InverseTransformPoint(leaf.Position) == Vector3.Zero);
    }

    /// <summary>
    /// Holds one member for each case that cloning must handle: references inside and outside the
    /// cloned tree, an array of components, a list, a property and a field excluded by NotData.
    /// </summary>
    private sealed class Pointer : Behaviour
    {
        public GameObject? Inside;
        public Transform? Outside;
        public Component[] Parts = [];
        public List<int> Numbers = [];
        public int Number { get; set; }
        [NotData] public int Computed;
        public int Seen;

        /// <summary>
        /// Seen stays 0 in the source, where Number is set only after creation. A 5 in the clone
        /// therefore proves that the data was copied before this hook ran.
        /// </summary>
        protected override void OnCreated() => Seen = Number;
    }

    [Fact]
    public void A_clone_copies_data_and_redirects_references_into_itself()
    {
        var outside = new GameObject("outside").Transform;
        var leaf = new GameObject("leaf");
        var source = Tree("thing", leaf).Add<Pointer>();
        source.GameObject.Layer = 7;
        source.Enabled = false;
        (source.Inside, source.Outside, source.Parts, source.Number, source.Computed) = (leaf, outside, [source, leaf.Transform], 5, 6);
        source.Numbers.Add(1);
        source.Transform.LocalPosition = Vector3.Up;

        // Cloning a component clones its whole object with the children and returns the matching
        // component of the copy.
        var copy = EngineObject.Clone(source);

        Assert.Equal("thing(Clone)", copy.Name);
        Assert.Equal(7, copy.GameObject.Layer);
        Assert.False(copy.Enabled);
        Assert.Equal((5, 0), (copy.Number, copy.Computed));
        Assert.Equal(5, copy.Seen);
        // A reference into the cloned tree now points to the counterpart in the copy, while one to
        // an outside object stays the same.
        Assert.Same(copy.Transform.Child(0).GameObject, copy.Inside);
        Assert.Same(outside, copy.Outside);
        Assert.Equal<Component>([copy, copy.Transform.Child(0)], copy.Parts);
        Assert.NotSame(source.Numbers, copy.Numbers);
        Assert.Equal([1], copy.Numbers);
        Assert.True(copy.Transform.Position == Vector3.Up);

        var placed = EngineObject.Clone(source.GameObject, new(1f, 2f, 3f), Quaternion.Identity, outside);
        Assert.Same(outside, placed.Transform.Parent);
        Assert.True(placed.Transform.Position == new Vector3(1f, 2f, 3f));
    }

    [Fact]
    public void SendMessage_calls_every_component_that_has_the_method()
    {
        var thing = new GameObject("host");
        // Heard is appended to, so a second delivery to the same listener would show up as
        // "hellohello".
        var listeners = new[] { thing.Add<Listener>(), thing.Add<Listener>() };
        thing.Add<Recorder>();
        thing.SendMessage("Receive", "hello");
        // A message that no component handles must pass without an error.
        thing.SendMessage("Nobody", "hello");
        Assert.All(listeners, l => Assert.Equal("hello", l.Heard));
    }

    private sealed class Listener : Behaviour
    {
        public string Heard = "";
        internal void Receive(string text) => Heard += text;
    }
}
