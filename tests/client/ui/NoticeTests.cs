/*
 * Steps a world frame by frame and checks when the marquee, two-line notices, floating texts and
 * system messages appear, move and vanish. The constructor starts the world with a Bag panel that
 * serves as a target. Dispose resets the static state that the tests change. The numbers of steps
 * are tied to the durations of the animations, so changing a duration means adjusting them.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class NoticeTests : IDisposable
{
    private readonly PanelWorld _world = new(("Bag", """<Image xy="200 -100" wh="80 80"/>"""));

    public NoticeTests() => _world.Start();

    public void Dispose()
    {
        SystemMessageManager.Destroy();
        PopTwoSideNotice.bDynamic = false;
        _world.Dispose();
    }

    [Fact]
    public void The_marquee_repeats_a_text_and_finishes_it_when_cleared()
    {
        LuaCallCS.ShowMarquee("Lanterns tonight", int.MaxValue);
        var marquee = UIManager.Instance.FindUISceneByName("Marquee")!;
        var line = marquee.Transform.Find("Image/text_1")!.Get<Text>()!;

        _world.Step(66);
        Assert.InRange(line.Transform.LocalPosition.x, 150, 260);
        // One pass takes at most these 128 steps, after which the line is empty until the text
        // comes round again.
        _world.Step(62);
        Assert.Equal("", line.Value);
        _world.Step(20);
        LuaCallCS.ClearMarquee();
        LuaCallCS.ShowMarquee("", 5);
        // Only 110 steps of the new pass are over, so the old text is still running although it
        // was cleared; after 30 more it is gone and the panel is moved away.
        _world.Step(90);
        Assert.Equal(("Lanterns tonight", Vector3.Zero), (line.Value, marquee.Transform.LocalPosition));
        _world.Step(30);
        Assert.Equal(("", UIScene.ImpossiblePosition), (line.Value, marquee.Transform.LocalPosition));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_notice_of_two_lines_moves_the_previous_one_up_and_both_fade(bool makesLines)
    {
        PopTwoSideNotice.bDynamic = makesLines;
        var panel = UIManager.Instance.OpenScene<PopTwoSideNotice>("PopTwoSideUI")!;
        foreach (var text in new[] { "one", "two", "three" })
        {
            panel.ShowText(text);
            _world.Step(30, 0.03f);
        }

        var lines = panel.GameObject.GetAllInChildren<Text>(false).OrderBy(line => line.Transform.Position.y);
        // Sorted from the bottom up: the newest text is lowest, the one before it has moved above,
        // and the first has already faded.
        Assert.Equal(["three", "two"], lines.Select(line => line.Value));
        _world.Step(70);
        Assert.Empty(panel.GameObject.GetAllInChildren<Text>(false));
    }

    [Fact]
    public void A_floating_text_plays_over_its_target_after_its_delay_and_closes_the_panel()
    {
        var bag = UIManager.Instance.OpenScene<UIScene>("Bag")!;
        LuaCallCS.ShowFrepText("+5", bag.Transform, delay: 0.5f);
        var panel = UIManager.Instance.FindUISceneByName("FloatTextExPanel")!;

        _world.Step(4);
        // The delay of 0.5 seconds is not over after four steps, but it is after eight.
        Assert.Empty(Shown(panel));
        _world.Step(4);
        var text = Assert.Single(Shown(panel));
        // The text's parent sits on the target, while the text itself rises from there.
        Assert.Equal(("+5", bag.Transform.Position), (text.Value, text.Transform.Parent!.Position));
        Assert.True(text.Transform.LocalPosition.y > 0);
        _world.Step(10);
        Assert.False(panel.active);
        Assert.Equal(2, panel.Transform.ChildCount);

        // A cleared screen takes the texts away for good.
        LuaCallCS.ShowFrepText("+6", bag.Transform, delay: 0.5f);
        // Hides the panel while +6 is still waiting; eight steps later +7 must be the only text,
        // so the waiting one was dropped.
        UIManager.Instance.HideAllUIScene(null, "");
        LuaCallCS.ShowFrepText("+7", bag.Transform, delay: 0.5f);
        _world.Step(8);
        Assert.Equal("+7", Assert.Single(Shown(panel)).Value);
    }

    [Fact]
    public void System_messages_scroll_one_after_the_other()
    {
        SystemMessageManager.Create();
        SystemMessageManager.Instance.ShowMessage("first", Color.Red);
        SystemMessageManager.Instance.ShowMessage("second", Color.White);
        var panel = EngineObject.FindOfType<SystemMessagePanel>()!;

        var seen = new List<string>();
        for (var frame = 0; frame < 100; frame++)
        {
            _world.Step();
            // SingleOrDefault throws if two lines are visible at once, so the loop also proves
            // that the messages do not overlap.
            if (Shown(panel).SingleOrDefault() is { } line && !seen.Contains(line.Value)) seen.Add(line.Value);
        }
        Assert.Equal(["first", "second"], seen);
        Assert.Empty(Shown(panel));
    }

    private static IEnumerable<Text> Shown(UIScene panel) => panel.GameObject.GetAllInChildren<Text>(false);
}
