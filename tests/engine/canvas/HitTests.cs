/*
 * Checks which button receives a tap when graphics overlap, move, vanish or change between press
 * and release or between two taps. AddButton makes buttons of 100 x 100 units in the centre of the
 * canvas, so they lie exactly on top of each other unless a test moves them, and each adds its
 * name to the shared list _clicked. A test changes the scene, plays its touches or keys, and
 * compares that list with the clicks it expects.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class HitTests : InterfaceTest
{
    private readonly List<string> _clicked = [];

    /// <summary>Two overlapping buttons; "upper" is the later sibling.</summary>
    [Theory]
    [InlineData("as they are", "upper")]
    [InlineData("upper is switched off", "lower")]
    [InlineData("upper lets fingers through", "lower")]
    [InlineData("a group above upper lets fingers through", "lower")]
    [InlineData("upper goes to the back", "lower")]
    [InlineData("upper is cut off by a mask", "lower")]
    [InlineData("lower has a canvas with a higher order", "lower")]
    [InlineData("lower has a canvas without a hit tester", "upper")]
    [InlineData("lower stands before a later camera", "lower")]
    [InlineData("upper has a canvas on a hidden layer", "lower")]
    [InlineData("upper is covered by a text", "upper")]
    public void A_tap_hits_the_topmost_graphic(string change, string expected)
    {
        // The siblings are lower and then group, which holds upper, so upper is on top at first.
        // The tap at (20, 20) lies within both buttons.
        var lower = AddButton("lower");
        var group = Put<CanvasGroup>("group", Vector2.Zero, new Vector2(400, 400));
        var upper = AddButton("upper", group);
        switch (change)
        {
            case "upper is switched off":
                upper.GameObject.SetActive(false);
                break;
            case "upper lets fingers through":
                upper.Get<Image>()!.TakesHits = false;
                break;
            case "a group above upper lets fingers through":
                group.BlocksHits = false;
                break;
            case "upper goes to the back":
                group.Transform.SetAsFirstSibling();
                break;
            // The mask then spans -5 to 5, so the point of the tap is cut off although the button
            // itself still reaches it.
            case "upper is cut off by a mask":
                ((RectTransform)group.Transform).SizeDelta = new Vector2(10, 10);
                group.GameObject.Add<RectMask>();
                break;
            case "lower has a canvas with a higher order":
                AddInnerCanvas(lower).GameObject.Add<HitTester>();
                break;
            case "lower has a canvas without a hit tester":
                // The graphics of a canvas of its own are found through its own hit tester.
                // Without one, lower is drawn above upper but gets no taps.
                AddInnerCanvas(lower);
                break;
            case "lower stands before a later camera":
                // This camera has depth 5 against 0 for the first one, so it draws later. Its mask
                // 2 shows layer 1 alone, hence the change of layer for both the canvas and the
                // button.
                var front = AddCanvas("front", AddCamera("front camera", 5, 2));
                (front.GameObject.Layer, lower.GameObject.Layer) = (1, 1);
                front.GameObject.Add<HitTester>();
                lower.Transform.SetParent(front.Transform, false);
                break;
            case "upper has a canvas on a hidden layer":
                AddInnerCanvas(upper).GameObject.Add<HitTester>();
                // The camera has the mask 1, which shows layer 0, so nothing on layer 7 can be
                // seen or hit.
                upper.GameObject.Layer = 7;
                break;
            case "upper is covered by a text":
                // The text is the last sibling and lies above upper, yet the tap must go through
                // it to the button.
                Put<Text>("label", Vector2.Zero, new Vector2(100, 100)).Value = "text";
                break;
        }
        Step();

        Tap(20, 20);

        Assert.Equal([expected], _clicked);
    }

    [Theory]
    [InlineData("stays", 0, 2, 0)]
    [InlineData("closes", 0, 1, 0)]
    [InlineData("closes", 0.5f, 1, 1)]
    [InlineData("is covered", 0, 1, 0)]
    [InlineData("stands for something else", 0, 1, 0)]
    [InlineData("is made anew", 0, 2, 0)]
    [InlineData("is made anew for something else", 0, 1, 0)]
    [InlineData("goes, and the next one moves up", 0, 1, 0)]
    [InlineData("is a panel that another one follows", 0, 1, 0)]
    [InlineData("is pooled, and stands on another panel", 0, 1, 0)]
    [InlineData("gets its own canvas", 0, 2, 0)]
    public void The_second_tap_of_a_double_tap_hits_nothing_new(string upper, float pause, int clicked, int below)
    {
        AddButton("below");
        var next = AddButton("next");
        next.GameObject.SetActive(false);
        var panel = AddCanvas("panel", Canvas.ViewCamera!);
        panel.GameObject.Add<HitTester>();
        var button = AddButton("upper");
        // Runs inside the first click, so the scene is already different when the second tap
        // comes. A fast second tap may reach the same button, or one made anew with the same name
        // in the same place, but nothing that has just appeared or stands for something else.
        button.Clicked.Add(() =>
        {
            if (upper == "closes") button.GameObject.SetActive(false);
            if (upper == "is covered") AddButton("cover");
            if (upper == "stands for something else") EventSystem.ForgetClicks(button.Transform);
            if (upper == "goes, and the next one moves up") next.GameObject.SetActive(true);
            if (upper == "is a panel that another one follows") AddInnerCanvas(AddButton("next")).GameObject.Add<HitTester>();
            if (upper == "is pooled, and stands on another panel") button.Transform.SetParent(panel.Transform, false);
            // The second click runs this listener again, so the check keeps it from adding a
            // second canvas.
            if (upper == "gets its own canvas" && button.Get<Canvas>() == null) AddInnerCanvas(button).GameObject.Add<HitTester>();
            // The new button exists before the old one is destroyed. It records clicks but has no
            // listener that changes the scene.
            if (upper.StartsWith("is made anew")) AddButton("upper");
            if (upper.StartsWith("is made anew") || upper.Contains("next")) EngineObject.DestroyNow(button.GameObject);
            // Comes last so that the new button, which is under this canvas, is covered as well.
            if (upper == "is made anew for something else") EventSystem.ForgetClicks(Canvas.Transform);
        });
        Step();
        Tap(20, 20);
        // With no pause the second tap counts as part of a double tap. After a pause of 0.5 it is
        // a tap of its own, and the button below gets it.
        Step(1, pause);
        Press(25, 20);
        // Even a tap that clicks nothing must count as being on the interface while the finger is
        // down.
        Assert.True(EventSystem.Current!.IsOverInterface(0));
        Release(25, 20);
        Assert.Equal((clicked, below), (_clicked.Count(name => name == "upper"), _clicked.Count(name => name == "below")));
        Assert.DoesNotContain(_clicked, name => name is "cover" or "next");
    }

    [Fact]
    public void Releasing_outside_of_a_button_does_not_click()
    {
        AddButton("button");
        Step();

        Press(20, 20);
        // The button ends at 50 units, far from the point of release.
        Release(300, 20);

        Assert.Empty(_clicked);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_button_that_shrinks_under_the_finger_is_clicked_unless_it_is_covered(bool covered)
    {
        Put<Image>("panel", Vector2.Zero, new Vector2(300, 300));
        var button = AddButton("button");
        Step();

        // The button shrinks from 50 to 45 units on each side, so a finger resting at 48 ends up
        // outside it, on the panel behind. The click must still count, unless something new has
        // come between.
        Press(48, 0);
        button.Transform.LocalScale *= 0.9f;
        if (covered) Put<Image>("cover", Vector2.Zero, new Vector2(300, 300));
        Step();
        Release(48, 0);

        Assert.Equal(covered ? 0 : 1, _clicked.Count);
    }

    [Fact]
    public void The_return_key_presses_the_last_button_unless_it_is_covered()
    {
        AddButton("button");
        Step();
        Tap(0, 0);
        // The key repeats the last tapped button, which makes two clicks. Once the button is
        // covered, the key must do as little as a finger would, so the count stays at 2.
        Return();
        Assert.Equal(2, _clicked.Count);

        Put<Image>("cover", Vector2.Zero, new Vector2(300, 300));
        Step();
        Return();
        Assert.Equal(2, _clicked.Count);

        void Return()
        {
            Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Return });
            Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Return });
            Step();
        }
    }

    [Fact]
    public void A_disabled_button_plays_its_sound_but_does_not_fire()
    {
        var sounds = 0;
        // The callback is static and outlives this test, so it is cleared before the checks: a
        // failing one would otherwise leave it set for other tests.
        Button.ClickAudioCall = () => sounds++;
        AddButton("button").Interactable = false;
        Step();

        Tap(0, 0);

        Button.ClickAudioCall = null;
        Assert.Empty(_clicked);
        Assert.Equal(1, sounds);
    }

    private Button AddButton(string name, Component? parent = null)
    {
        var image = Put<Image>(name, Vector2.Zero, new Vector2(100, 100), parent);
        var button = image.GameObject.Add<Button>();
        button.Clicked.Add(() => _clicked.Add(name));
        return button;
    }

    /// <summary>
    /// Order 5 with its own sorting lifts the target above the surrounding canvas. There is no hit
    /// tester here; callers add one where the target should still take taps.
    /// </summary>
    private static Canvas AddInnerCanvas(Component target)
    {
        var canvas = target.GameObject.Add<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, 5);
        return canvas;
    }
}
