/*
 * Checks how XML node trees become template game objects and what their clones look like. Tests
 * register the XML as a packaged resource, mostly through Load, and then either inspect the loaded
 * object or expect null together with a reported error. The nested Guard behaviour supplies
 * members of many types, so that attributes have something to fill and elements have a component
 * name to refer to. The helpers for resources and errors come from the AssetTest base class.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class TemplateTests : AssetTest
{
    public enum Mood { Calm, Angry }

    /// <summary>
    /// The XML names it as an element, and its members are matched without regard to case: id fills
    /// Id, mood="angry" gives Mood.Angry.
    /// </summary>
    public sealed class Guard : Behaviour
    {
        public int Id;
        public Mood Mood { get; set; }
        public Transform? Post;
        public GameObject[] Friends = [];
        public List<float> Hours = [];
        public Color Cloak;
        public Curve? Path;
        public TextAsset? Orders;
        public TextAsset[] Letters = [];
        /// <summary>
        /// NotData keeps a public field out of reach of templates: secret="1" must be reported as
        /// an unknown attribute.
        /// </summary>
        [NotData] public int Secret;
        public bool SawFriends;

        /// <summary>
        /// Records what the hook could see when it ran. The value is true only if Friends had
        /// already been filled with both references by then.
        /// </summary>
        protected override void OnCreated() => SawFriends = Friends.Length == 2;
    }

    private GameObject Load(string text)
    {
        // The file is registered with its .tree.xml ending but loaded without it. The result is
        // null when the template has an error, which the error tests rely on; the ! merely quiets
        // the compiler.
        Resource("Things/thing.tree.xml", text);
        return PackagedResources.Load<GameObject>("Things/thing")!;
    }

    [Fact]
    public void A_template_sets_members_and_its_instances_have_their_own_references()
    {
        Resource("Texts/orders.txt", "stand still");
        // An element named after a component makes a node that carries it, while the c. prefix
        // adds a component to the enclosing node, so Top itself gets the Guard with id 8 and the
        // collider. Lists are split at semicolons, and a path starting with @ is looked up from
        // the root of the template.
        var template = Load("""
            <Node layer="3">
              <Guard name="Bob" tag="man" pos="1 2 3" rot="0 90 0" scale="2" id="7" mood="angry" post="@Tower/Top" friends="@; @Tower"
                     hours="8;17.5" cloak="#FF0000" path="0:0 2:4" orders="Texts/orders" letters="Texts/orders;Texts/orders"/>
              <Node name="Tower"><Node name="Top" active="0"><c.Guard id="8"/><c.BoxCollider size="1 2 3"/></Node></Node>
            </Node>
            """);
        // Loading must not put the template itself into the scene.
        Assert.Null(GameObject.Find("thing"));

        var thing = EngineObject.Clone(template);

        var bob = thing.Transform.Find("Bob")!.Get<Guard>()!;
        Assert.Equal(("thing(Clone)", 3, "man"), (thing.Name, thing.Layer, bob.Tag));
        // A turn of 90 degrees about the y axis takes the forward direction to the right.
        Assert.True(bob.Transform.LocalPosition == new Vector3(1f, 2f, 3f) && bob.Transform.Forward == Vector3.Right);
        Assert.Equal((7, Mood.Angry, "stand still", true), (bob.Id, bob.Mood, bob.Orders!.Text, bob.SawFriends));
        Assert.Equal([bob.Orders, bob.Orders], bob.Letters);
        Assert.Equal([8f, 17.5f], bob.Hours);
        // The curve has the keys 0:0 and 2:4, as time and value, so halfway at time 1 it gives 2.
        Assert.Equal(2f, bob.Path!.Evaluate(1f), 0.001f);
        // References must lead into the clone and not back to the template, hence the checks for
        // the same object here and for Post below.
        Assert.Same(thing, bob.Friends[0]);
        var top = thing.Transform.Find("Tower/Top")!;
        Assert.Same(top, bob.Post);
        Assert.False(top.GameObject.ActiveSelf);
        Assert.Equal(8, top.Get<Guard>()!.Id);
        Assert.True(top.Get<BoxCollider>()!.Size == new Vector3(1f, 2f, 3f));
    }

    [Theory]
    [InlineData("fill", 0f, 0f, 800f, 600f)]
    [InlineData("tl", -400f, 300f, 100f, 100f)]
    [InlineData("top", 0f, 300f, 800f, 100f)]
    [InlineData("0 0 0.5 1", -200f, 0f, 400f, 600f)]
    public void Anchors_have_short_names(string anchor, float x, float y, float width, float height)
    {
        // The parent is 800 by 600 with its centre at 0, so "tl" lands at (-400, 300). An axis
        // that isn't stretched keeps a size of 100, and "0 0 0.5 1" covers the left half: 400
        // wide, centred at -200.
        var thing = Load($"""<Node wh="800 600"><Node name="a" a="{anchor}"/></Node>""");
        var place = (RectTransform)thing.Transform.Child(0);
        Assert.Equal((x, y), (place.LocalPosition.x, place.LocalPosition.y));
        Assert.Equal((width, height), (place.Rect.Width, place.Rect.Height));
    }

    [Fact]
    public void One_template_may_use_another()
    {
        Resource("Common/lamp.tree.xml", """<Guard id="3"><Node name="light"/></Guard>""");
        var thing = Load("""
            <Node>
              <Use src="Common/lamp" name="left" pos="1 0 0" post="@right"/>
              <Use src="Common/lamp" name="right"><Node name="more"/></Use>
            </Node>
            """);
        Assert.Equal(3, thing.Transform.Find("left")!.Get<Guard>()!.Id);
        Assert.Same(thing.Transform.Find("right"), thing.Transform.Find("left")!.Get<Guard>()!.Post);
        Assert.NotNull(thing.Transform.Find("right/light"));
        Assert.NotNull(thing.Transform.Find("right/more"));
    }

    [Theory]
    [InlineData("<Node>\n<Gard/></Node>", "thing.tree.xml:2: unknown element \"Gard\". Did you mean Guard?")]
    [InlineData("<Guard moood=\"calm\"/>", "thing.tree.xml:1: unknown attribute \"moood\" of Guard; it has: a, active, Cloak, Enabled,")]
    [InlineData("<Guard secret=\"1\"/>", "unknown attribute \"secret\"")]
    [InlineData("<Guard mood=\"sad\"/>", "mood: \"sad\" is none of Calm, Angry.")]
    [InlineData("<Guard id=\"seven\"/>", "id: \"seven\" is not an integer, or too large.")]
    [InlineData("<Node pos=\"1\"/>", "pos: \"1\" should be 2 to 3 numbers.")]
    [InlineData("<Node><Guard\n post=\"@Tower\"/></Node>", "thing.tree.xml:2: there is nothing at \"@Tower\" in this template.")]
    [InlineData("<Guard orders=\"none\"/>", "there is no TextAsset \"none\". Known are: ")]
    [InlineData("<Use src=\"Things/thing\"/>", "thing.tree.xml contains itself.")]
    [InlineData("<Node layer=\"Attic\"/>", "no layer is called \"Attic\".")]
    [InlineData("<!DOCTYPE a [<!ENTITY b \"c\">]><Node/>", "DTD")]
    [InlineData("<Node><Guard></Node>", "thing.tree.xml:1:")]
    public void A_template_error_names_its_line(string text, string message)
    {
        Assert.Null(Load(text));
        ExpectError(message);
    }

    [Fact]
    public void A_template_with_too_many_levels_is_refused()
    {
        // The depth has to be limited by the reader, because a stack overflow in .NET cannot be
        // caught and would end the whole test run.
        Assert.Null(Load(string.Concat(Enumerable.Repeat("<Node>", 100_000)) + string.Concat(Enumerable.Repeat("</Node>", 100_000))));
        ExpectError("levels");
    }

    [Fact]
    public void Templates_that_use_each_other_are_refused()
    {
        // The circle goes through two templates, a to b and back to a, so comparing a template
        // with its direct parent would not find it.
        Resource("a.tree.xml", """<Node><Use src="b"/></Node>""");
        Resource("b.tree.xml", """<Node><Use src="a"/></Node>""");
        Assert.Null(PackagedResources.Load<GameObject>("a"));
        Assert.Contains("contains itself", Errors[0]);
        Errors.Clear();
    }
}
