/*
 * Checks the `cs` functions that find, copy, order, place, measure and destroy objects, mostly by
 * running a Lua row through Check and comparing what it tells. The rows share the widget tree of
 * the base class, in which Row holds A, B and C in that order and B starts hidden; several results
 * depend on this. A bar in a script parts steps, and what was destroyed before it may be gone only
 * after it. The tests for the pointer and the character widths drive Lua from C#. The last test
 * calls the LuaCallCS functions by reflection with null or destroyed objects, which Missing makes
 * for it.
 */
using System.Reflection;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions that find, create, place and destroy objects.</summary>
public sealed class ScriptObjectTests : ScriptWidgetTest
{
    /// <summary>
    /// The getters also switch what they find: GetRawImage shows the icon unless its last argument
    /// is false, which hides it, and GetChild hides 'Row/C' in the same way. GetChildObject leaves
    /// B hidden. A material has no transform and gives nil, yet CheckEmpty calls it not empty, as
    /// it does the number 0. GetAllLv1Child gives nil for an object without children, and its
    /// result is counted from 0, so [2] is C.
    /// </summary>
    [Theory]
    [InlineData("local row = at 'Row'; tell(cs.GetTranformType(row.GameObject) == row, cs.GetTranformType(panel), "
        + "cs.GetGameObjectType(part('Go', 'Button')))", "true:Test:Go")]
    [InlineData("local m = cs.GetUITextVertexColorChangeMat(1, 1, 1, 0, 0, 0, 1, 1, 1, 1); "
        + "tell(cs.GetTranformType(m), cs.GetChild(m, 'A'), cs.CheckEmpty(m))", "nil:nil:false")]
    [InlineData("tell(cs.GetComponentUiScene(at 'Row/B') == panel, cs.FindChildInUIScene(panel, 'Row/C'), cs.CheckEmpty(nil), cs.CheckEmpty(0))",
        "true:C:true:false")]
    [InlineData("cs.GetChildObject(panel, 'Row/B'); cs.GetChild(panel, 'Row/A/Deep'); cs.GetChild(panel, 'Row/C', false); "
        + "shown('Row/B', 'Row/A/Deep', 'Row/C')", "false true false")]
    [InlineData("tell(cs.GetChild(panel, 'Lost'), cs.GetChild(panel, nil), cs.GetAllLv1Child(at 'Row/C'), cs.GetAllLv1Child(at 'Row')[2])",
        "nil:nil:nil:C")]
    [InlineData("tell(cs.GetRawImage(at 'Icon', '', false), cs.IsActive(at 'Icon'), cs.GetRawImage(at 'Icon'), cs.IsActive(at 'Icon'), "
        + "cs.GetScrollView(panel, 'List'))", "Icon:false:Icon:true:List")]
    [InlineData("say(select(2, pcall(cs.GetChild, panel, 'A', true, 1)):match 'no overload.*')",
        "no overload for method LuaCallCS.GetChild takes '4' arguments")]
    public void Children_are_found_by_their_paths(string script, string expected) => Check(script, expected);

    /// <summary>
    /// Instantiate with an index reuses the child in that place. With A, B and C present, indices 1
    /// and 2 take B and C, 3 adds a copy and the call without an index another, which makes 5.
    /// Children waiting to be destroyed must not be reused, or the two new copies would vanish with
    /// them after the bar. DestroyAllChild still leaves a count of 3 until then, while ClearGroup
    /// removes the active children at once and keeps the hidden B. ClearChild hides from the given
    /// index on: 2 leaves A and hides C. Copies of the hidden B come out active.
    /// </summary>
    [Theory]
    [InlineData("local c = cs.Clone(at 'Row/A', 'Twin', at 'Go'); tell(c, c.Parent, c.ChildCount, c.LocalScale.x, "
        + "cs.IsActive(cs.Clone(at 'Row/B', 'b', at 'Go')))", "Twin:Go:1:1:true")]
    [InlineData("for _, b in ipairs { at 'Row/B', at('Row/B').GameObject } do local c = cs.CreateGameObject(at 'Go', b); "
        + "tell(c.Transform.Parent, c.ActiveSelf) end", "Go:true Go:true")]
    [InlineData("local c = cs.CloneGameObject(at 'Row/A'); tell(c.Parent, c.LocalScale.x); tell3(c.Position)", "Row:1 0:0:0")]
    [InlineData("local c = cs.CreatePrefabObj('', at 'Row/C', at 'Go'); tell(c.Parent, c.LocalPosition.x, cs.CreatePrefabObj('', nil, at 'Go'))",
        "Go:0:nil")]
    [InlineData("tell(cs.CreatePrefabObj('RedPoint', nil, at 'Row').Parent, cs.CreatePrefabObj('RedPoint', nil, nil))", "Row:nil")]
    [InlineData("for i = 1, 3 do cs.Instantiate(at 'Row', at 'Row/A', i) end; cs.Instantiate(at 'Row', at 'Row/A'); tell(at('Row').ChildCount); "
        + "shown 'Row/B'", "5 true")]
    [InlineData("cs.ClearChild(at 'Row', 2); shown('Row/A', 'Row/C'); cs.ClearAllChild(at 'Row'); tell(cs.IsHavaActiveChild(at 'Row'))",
        "true false false")]
    [InlineData("cs.DestroyAllChild(at 'Row'); for i = 0, 1 do cs.Instantiate(at 'Row', at 'Go/Text', i) end; cs.ClearChild(at 'Row', 2) |"
        + " tell(at('Row').ChildCount, cs.IsActiveSelf(at('Row'):Child(1)))", "2:true")]
    [InlineData("cs.ClearGroup(at 'Row'); tell(at('Row').ChildCount, at('Row'):Child(0))", "1:B")]
    [InlineData("cs.DestroyAllChild(panel, 'Row'); tell(at('Row').ChildCount) | tell(at('Row').ChildCount)", "3 0")]
    [InlineData("cs.DestoryAllActiveChild(at 'Row'); cs.DestoryAllChild(at 'Go') | tell(at('Row').ChildCount, at('Go').ChildCount)", "1:0")]
    [InlineData("cs.DestroyChild(at 'Row', ''); cs.DestroyObj(part('Go', 'Button')); cs.DestroyComponent(part('Bar', 'Slider')) |"
        + " tell(at 'Row', at 'Go', at 'Bar', cs.GetSlider(at 'Bar'))", "nil:nil:Bar:nil")]
    [InlineData("cs.RemoveAllChidrenComponents(at 'Go'); tell(part('Go/Text', 'Text'), part('Go/Text', 'Outline'), at 'Go/Text', "
        + "part('Go', 'Button'))", "nil:nil:Text:Go")]
    public void Objects_are_copied_hidden_and_destroyed(string script, string expected) => Check(script, expected);

    /// <summary>
    /// A second AddComponent returns the component already there, and an unknown type or a missing
    /// child gives nil. `shown` tells an object's own switch and IsActive also counts its parents,
    /// so B under the hidden Row is true for the one and false for the other. A nil state counts as
    /// false. SetEnable leaves the toggle's Enabled at true but clears the button's, while
    /// SetEnabled clears the toggle's as well.
    /// </summary>
    [Theory]
    [InlineData("local a = cs.AddComponent(at 'Row', 'UITimer'); "
        + "tell(a == cs.AddComponent(at 'Row', 'UITimer'), a == cs.RequireChildComponent(panel, 'Row', 'UITimer'))", "true:true")]
    [InlineData("tell(cs.AddComponent(at 'Row', 'Nonsense'), cs.AddChildComponent(panel, 'Lost', 'UITimer'), cs.RequireComponent(at 'Row', 'Image'))",
        "nil:nil:Row")]
    [InlineData("tell(cs.GetChildComponent(at 'Go', 'Text', 'Outline'), cs.GetChildComponent(at('Go').GameObject, 'Text', 'Image'))", "Text:nil")]
    [InlineData("cs.SetActive(at 'Row', false); cs.SetActive(panel, 'Row/B', true); cs.SetChildActive(panel, 'Go', nil); "
        + "shown('Row/B', 'Go'); tell(cs.IsActive(at 'Row/B'))", "true false false")]
    [InlineData("local t, b = part('Check', 'Toggle'), part('Go', 'Button'); cs.SetEnable(t, false); cs.SetEnable(b, false); "
        + "tell(t.Enabled, b.Enabled); cs.SetEnabled(t, false); tell(t.Enabled)", "true:false false")]
    [InlineData("local e = cs.AddComponent(at 'Row', 'LayoutElement'); cs.SetIgnoreLayout(at 'Row', true); cs.SetName(e, 'Line'); tell(e, e.Ignore)",
        "Line:true")]
    [InlineData("local b = part('Go', 'Button'); for _, kind in ipairs { 2, 4 } do cs.SetTransition(b, kind) end; say(tostring(b.Transition))",
        "Sprite")]
    public void Components_are_found_added_and_switched(string script, string expected) => Check(script, expected);

    /// <summary>
    /// In the first row A goes last (B C A), C goes first (C B A) and A moves to 1 (C A B). An
    /// unknown layer name must leave the layers alone. SetDepth without a canvas skips the hidden
    /// B, whose order stays 0. Rotation turns about the object's own axes unless 0 is passed: after
    /// a turn of 90 about z, 90 about its own y points forward along 0:1:0, and 90 about the
    /// world's y along 1:0:0.
    /// </summary>
    [Theory]
    [InlineData("cs.SetAsLastSibling(at 'Row/A'); cs.SetAsFirstSibling(at('Row/C').GameObject); cs.SetSiblingIndex(at('Row/A').GameObject, 1);"
        + "for i = 0, 2 do tell(at('Row'):Child(i)) end", "C A B")]
    [InlineData("cs.SetAsLastSibling(at('Row/A').GameObject); cs.SetAsLastSibling(at 'Row/B'); "
        + "for i = 0, 2 do tell(at('Row'):Child(i)) end", "C A B")]
    [InlineData("cs.SetLayer(at 'Row/A', 'Default'); cs.SetLayer(at 'Row', 'Default', true); cs.SetLayer(at 'Row', 'Nonsense', true);"
        + "for _, path in ipairs { 'Row', 'Row/C', 'Row/A/Deep' } do tell(at(path).GameObject.Layer == 0) end", "true true false")]
    [InlineData("KivoUtils.SetLayer(at 'Row', 0); tell(at('Row').GameObject.Layer, at('Row/A').GameObject.Layer == 0)", "0:false")]
    [InlineData("cs.SetDepth(at('Row').GameObject, true, 7); local c = part('Row', 'Canvas'); "
        + "tell(c.SortingOrder, c.OverrideSorting, part('Row', 'HitTester'))", "7:true:nil")]
    [InlineData("for _, path in ipairs { 'Row/A', 'Row/B' } do cs.AddComponent(at(path), 'MeshRenderer') end; "
        + "cs.SetDepth(at('Row').GameObject, false, 7);"
        + "tell(part('Row/A', 'MeshRenderer').SortingOrder, part('Row/B', 'MeshRenderer').SortingOrder)", "7:0")]
    [InlineData("cs.SetUIAsCanvas(at('Row').GameObject, 7, 'Default'); tell(at('Row').GameObject.Layer, at('Row/A').GameObject.Layer == 0)",
        "0:false")]
    [InlineData("local c = at 'Row/C'; cs.SetPosition(c, 1, 2, 3); cs.SetLocalPosX(c, 4); tell3(c.LocalPosition); cs.SetLocalPosY(c, 5); "
        + "tell3(c.LocalPosition)", "4:2:3 4:5:3")]
    [InlineData("cs.SetPositionWithObject(at 'Go', at 'Row/C'); tell(cs.GetLocalPosX(at 'Go'), cs.GetLocalPosY(at 'Go'))", "-395:207")]
    [InlineData("cs.SetWorldPosition(at 'Go', 1, 2, 3); tell(cs.GetPositonX(at 'Go'), cs.GetPositonY(at 'Go')); "
        + "tell3(cs.GetWorldPosition(at 'Go', new.GetVector3(0, 0, 0)))", "1:2 1:2:3")]
    [InlineData("cs.SetLocalScale(at 'Go', 1, 2, 3); cs.SetLocalRotation(at 'Go', 10, 20, 30); cs.AddLocalEulerAnglesY(at 'Go', 5);"
        + "tell3(at('Go').LocalScale); tell3(at('Go').LocalEulerAngles)", "1:2:3 10:25:30")]
    [InlineData("cs.SetLocalRotation(at 'Go', 0, 0, 90); cs.Rotation(at 'Go', new.GetVector3(0, 90, 0)); tell3(at('Go').Forward)", "0:1:0")]
    [InlineData("cs.SetLocalRotation(at 'Go', 0, 0, 90); cs.Rotation(at 'Go', new.GetVector3(0, 90, 0), 0); tell3(at('Go').Forward)", "1:0:0")]
    [InlineData("tell2(cs.GetLocakUIPosition(at 'Row/C', at 'Row')); tell3(cs.WorldToLocalUIPosition(at 'Go', at 'Go'))", "5:7 0:0:0")]
    [InlineData("local w = cs.GetCharWidthFromText(part('Go/Text', 'Text')); "
        + "tell(w.Count, w[0] > 0, w[55] > w[73], cs.GetSpaceWidth(at 'Go/Text') > 0)", "95:true:true:true")]
    public void Objects_are_ordered_placed_and_measured(string script, string expected) => Check(script, expected);

    /// <summary>
    /// Anchors from 0 to 1 across and 0 to 0.5 up give the text the full width and half the height
    /// of its 80 by 60 picture. On a LayoutElement, SetSizeDelta sets the preferred height to 9 and
    /// leaves the object's own 60. GetSizeDeltaY still reads 50 after the node has grown to 70,
    /// because the fitter has not run yet; the Immediate form lays out first. After the alignment
    /// to all four edges, nothing may overstep on the side that is asked for.
    /// </summary>
    [Theory]
    [InlineData("cs.SetAnchoredPosition3D(at 'Go', 1, 2, 3); cs.SetAnchoredPosition(at 'Go', 4, 5); tell(cs.GetAnchoredPositionX(at 'Go'), "
        + "cs.GetAnchoredPositionY(at 'Go'))", "4:5")]
    [InlineData("local t = at 'Picture/Text'; cs.SetAnchorMin(t, 0, 0); cs.SetAnchorsMax(t, 1, 0.5); cs.SetLayoutParent(t); "
        + "tell(cs.GetRectWidth(t), cs.GetRectHeight(t))", "80:30")]
    [InlineData("cs.SetRectAnchors(at 'Go', 1, 0); tell2(at('Go').Pivot); cs.SetSizeDelta(at 'Go', 'Text', 3, 0); "
        + "tell(cs.GetSizeDeltaWidth(part('Go/Text', 'Text')))", "1:0 3")]
    [InlineData("cs.SetSizeDelta(cs.AddComponent(at 'Go', 'LayoutElement'), 0, 9); "
        + "tell(cs.GetLayoutElementPreferredHeight(at 'Go'), cs.GetSizeDeltaY(at 'Go'))", "9:60")]
    [InlineData("tell(cs.GetGridLayoutSpacingY(at 'Rows'), cs.GetVLGSpacing(panel, 'Rows'), cs.GetGridLayoutSpacingX(at 'Grid'), "
        + "cs.GetGLGCellSizeY(panel, 'Grid'))", "8:8:3:50")]
    [InlineData("cs.SetSizeDelta(at 'Rows/Node', 0, 70); tell(cs.GetSizeDeltaY(at 'Rows'), cs.GetSizeDeltaYImmediate(at 'Rows'))", "50:70")]
    [InlineData("cs.SetAlignPos(at 'Go', at 'Picture', 5); tell2(at('Go').AnchoredPosition)", "20:60")]
    [InlineData("for x = -900, 900, 1800 do cs.SetLocalPosX(at 'Go', x); tell(cs.OverstepCanvas(at 'Go'));"
        + "for edge = 0, 3 do cs.SetOverstepCanvasAline(at 'Go', edge) end; tell(cs.GetOverstepCanvasValue(at 'Go', x < 0 and 0 or 2), "
        + "cs.GetLocalPosY(at 'Go')) end", "false 0:0 true 0:0")]
    public void Rectangles_are_laid_out(string script, string expected) => Check(script, expected, """
        <Rows name="Rows" spacing="8"><c.ContentFitter height="1"/><Node wh="100 50"/></Rows><Grid name="Grid" cell="100 50" spacing="3 4"/>
        """);

    [Fact]
    public void The_pointer_picks_what_is_near_and_not_on_the_default_layer()
    {
        OpenWidgets();
        var camera = new GameObject("Camera").Add<Camera>();
        var box = new GameObject("Box").Add<BoxCollider>();
        // The box is set on the ray through the pointer, so only distance and layer decide. It is
        // found at 20 on the UI layer, but neither at 20 on layer 0 nor at 120, which puts the
        // reach between 20 and 120.
        foreach (var (distance, layer, picked) in new[] { (20, LayerUtils.UI, "Box"), (20, 0, "nil"), (120, LayerUtils.UI, "nil") })
        {
            (box.Transform.Position, box.GameObject.Layer) = (camera.ScreenToRay(Input.MousePosition).GetPoint(distance), layer);
            // The camera's object reaches the script as its `...` argument.
            Run("tell(cs.GetRaycastHitGameObject(...))", camera.GameObject);
            // Each round expects only its own word, so Heard must not give back what earlier
            // rounds told.
            Assert.Equal(picked, Heard());
        }
    }

    [Theory]
    [InlineData(720)]
    [InlineData(1080)]
    public void The_character_widths_of_a_font_match_those_of_a_label(int screenHeight)
    {
        // Multiplying first keeps the whole-number division exact: 720 * 16 / 9 is 1280 and 1080 *
        // 16 / 9 is 1920, whereas 16 / 9 alone would be 1. The window is resized before the panel
        // opens, so that the panel is built for this height.
        Device.Window.Resize(screenHeight * 16 / 9, screenHeight);
        OpenWidgets();
        // One table is made from the font and size alone and the other from the label, so they are
        // compared with a tolerance of 1.5 and not for equality.
        Run("""
            local t = part('Go/Text', 'Text'); local w = cs.GetCharWidth(t.Font, t.Size)
            tell(w.Count, math.abs(w[55] - cs.GetCharWidthFromText(t)[55]) < 1.5)
            """);
        Assert.Equal("95:true", Heard());
        // The measurement also logs an error that starts with this text, which the test counts as
        // part of the behaviour.
        ExpectError("canvas.scaleFactor ");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_function_accepts_a_missing_object(bool wasDestroyed)
    {
        // These functions are left out because they need a real object. `nameof` makes the build
        // fail if one is renamed.
        string[] insist = [nameof(LuaCallCS.GetSizeDeltaWidth), nameof(LuaCallCS.GetSizeDeltaHeight), nameof(LuaCallCS.SetRawImageIconByObject),
            nameof(LuaCallCS.SetUITextVertexColorChangeMat)];
        OpenWidgets();
        var failures = new List<string>();
        // Overloads come back as separate methods, so each is tried by itself, and a new function
        // is covered without any change here.
        foreach (var function in typeof(LuaCallCS).GetMethods(BindingFlags.Public | BindingFlags.Static))
        {
            var parameters = function.GetParameters();
            // Functions without parameters, or whose first one is not an engine object, are
            // skipped.
            if (parameters is not [var first, ..] || !first.ParameterType.IsAssignableTo(typeof(EngineObject)) || insist.Contains(function.Name))
                continue;
            var arguments = parameters.Select(parameter => Missing(parameter.ParameterType, wasDestroyed)).ToArray();
            // Invoke wraps what the function throws, so the useful message is in the inner
            // exception. Failures are gathered rather than asserted here, and one run then names
            // all functions that need care.
            if (Record.Exception(() => function.Invoke(null, arguments)) is { } failure)
                failures.Add($"{function.Name}: {failure.InnerException?.Message}");
        }
        Assert.True(failures.Count == 0, string.Join('\n', failures));
    }

    /// <summary>
    /// Makes one argument for a parameter of the given type: a plain value for strings and numbers,
    /// and null or an already destroyed object for engine types.
    /// </summary>
    private static object? Missing(Type type, bool wasDestroyed)
    {
        if (type == typeof(string)) return "Child";
        // Simple values become 1, so a bool is true. Other structs get null, which Invoke turns
        // into the default value of the struct.
        if (type.IsValueType)
            return Convert.GetTypeCode(Activator.CreateInstance(type)) == TypeCode.Object ? null : Convert.ChangeType(1, type);
        // Types outside the engine, such as callbacks, get null in both runs.
        if (!wasDestroyed || !type.IsAssignableTo(typeof(EngineObject))) return null;
        // The RectTransform lets the same object serve parameters that ask for a Transform or a
        // RectTransform.
        var thing = new GameObject("Gone", typeof(RectTransform));
        // The object itself is tried first, then its transform, and only then is a component
        // added. Abstract components cannot be created, and engine objects that are no components
        // cannot be added, so both end as null.
        EngineObject? missing = type.IsInstanceOfType(thing) ? thing : type.IsInstanceOfType(thing.Transform) ? thing.Transform
            : type.IsAssignableTo(typeof(Component)) && !type.IsAbstract ? thing.Add(type) : null;
        // Destroying has to come last, since a component can only be added to a living object. The
        // reference returned is not null for C#, so a function that only tests for a null
        // reference would go on to use a dead object.
        EngineObject.DestroyNow(thing);
        return missing;
    }
}
