/*
 * Checks the script functions that open, hide, find and close panels by name, the shared panels
 * for messages and waiting, and the playing of clips. The constructor writes small panels and
 * scripts for the rows to open, and each script says its name when it awakes, which shows whether
 * it ran. Most behaviour is read from what the Lua rows tell; the texts of shared panels are read
 * from C# after some frames. Bars part the steps of a row, for changes that take effect later.
 */
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions that open and find panels, and the shared panels.</summary>
public sealed class ScriptPanelCallTests : ScriptWidgetTest
{
    /// <summary>
    /// xUnit creates the class anew for each row, so these files are in place before any script
    /// runs.
    /// </summary>
    public ScriptPanelCallTests()
    {
        Write("resources/Other.ui.xml", """<Node scale="2"/>""");
        Write("resources/Chat_MiniPanel.ui.xml", "<Node/>");
        // With two dollar signs only {{name}} is filled in, and the single braces stay as the Lua
        // table.
        foreach (var name in (string[])["a", "b"])
            Write($"Scripts/{name}.lua", $$"""return { awake = function() say "{{name}}" end }""");
    }

    /// <summary>
    /// A script that is already on the panel does not awake twice, so a, a, '' and b say only "a
    /// b". Opening the open panel again with 9 leaves its order at 7. With false, hiding, showing
    /// and closing act at once; with true, or nothing for closing, the result is read after a bar.
    /// GetUiLocalScale gives 1 while Other is not open, although its file says 2.
    /// </summary>
    [Theory]
    [InlineData("for _, script in ipairs { 'a.lua', 'a.lua', '', 'b.lua' } do cs.TryOpenUIScene('Other', 1, script) end", "a b")]
    [InlineData("tell(cs.TryOpenUIScene('Test', 1, 'a.lua'), cs.ActiveUIScene('Test', 1, 'a.lua') == panel, cs.ActiveUIScene('Other', 1, 'b.lua'))",
        "b nil:true:Other")]
    [InlineData("tell(cs.TryOpenUIScene('Other', 7, '', 2).canvas.SortingOrder, cs.TryOpenUIScene('Other', 9, '').canvas.SortingOrder)", "7:7")]
    [InlineData("other(); for _, act in ipairs { 'Hide', 'Show', 'Close' } do cs['Try' .. act .. 'UIScene']('Other', false); open() end",
        "false true false")]
    [InlineData("other(); cs.TryHideUIScene('Other', true) | open(); cs.TryShowUIScene('Other', true) | open(); cs.TryCloseUIScene 'Other' | open()",
        "false true false")]
    [InlineData("other(); cs.TryHideUIScene 'Other'; tell(cs.OnlyFindActiveUIScene 'Other', cs.ShowUISceneByName('Other', false)); open();"
        + "cs.ShowUISceneByName('Other', true); tell(cs.OnlyFindActiveUIScene 'Other')", "nil:Other false Other")]
    [InlineData("other(); local found = cs.FindUISceneByName('Other', false, panel); "
        + "tell(found.Transform.Parent, cs.FindUISceneByName('Test', true)); open()", "Test:nil false")]
    [InlineData("tell(cs.GetUiLocalScale 'Other'); cs.SetLocalScale(other(), 3, 1, 1); tell(cs.GetUiLocalScale 'Other')", "1 3")]
    [InlineData("other(); cs.TryAsyncOpenUIScene('Other', '', 100, note 'there')",
        "there:Other")]
    [InlineData("local chat = cs.TryOpenUIScene('Chat_MiniPanel', 1, ''); cs.ModifyChatPanelCanvasChain(2);"
        + "tell(chat.Transform.Parent == cs.TryOpenUIScene('Other', 1, '', 2).Transform.Parent)", "true")]
    [InlineData("for _, on in ipairs { false, true } do cs.SetCanvasChain0CameraUIActive(on); tell(cs.GetCanvasChain0CameraUIActive()) end",
        "false true")]
    public void Panels_are_opened_and_found_by_name(string script, string expected)
    {
        // Both helpers are global functions, so the steps after a bar can call them too.
        Check("""
            function other() return cs.TryOpenUIScene("Other", 1, "", 0, false) end
            function open() tell(cs.UIIsOpenByName "Other") end
            """ + "\n" + script, expected);
        if (script.Contains("Unlisted")) ExpectError("There is no panel \"Unlisted\"");
    }

    [Fact]
    public void A_panel_missing_in_the_table_is_not_opened()
    {
        // The empty expectation covers both the script and the callback: neither a nor never may
        // be heard.
        Check("cs.TryAsyncOpenUIScene('Unlisted', 'a.lua', 100, note 'never')", "");
        ExpectError("There is no panel \"Unlisted\"");
    }

    /// <summary>
    /// A null expectation means that the panel was never opened, and an empty one that it exists
    /// but shows no text. Clearing or closing must not open a panel, and neither may the error 0 or
    /// an empty text. The last row makes sure that a reopened panel does not bring back its old
    /// message.
    /// </summary>
    [Theory]
    [InlineData("UpFloatText", "cs.ShowFloatText 'Hello'", "Hello")]
    [InlineData("UpFloatText", "cs.ShowFloatText('Hello', 1, 2, 0)", "Hello")]
    [InlineData("UpFloatText", "cs.ShowFloatTextByName 'Name'", "Lantern")]
    [InlineData("UpFloatText", "cs.ShowFloatErrorMessage(5)", "Too far")]
    [InlineData("UpFloatText", "cs.ShowFloatErrorMessage(6)", "Error 6")]
    [InlineData("UpFloatText", "cs.ShowFloatErrorMessage(0); cs.ShowFloatText ''", null)]
    [InlineData("UpFloatText", "cs.ShowFloatText 'Hello'; cs.ClearFloatText()", "")]
    [InlineData("FloatTextExPanel", "cs.ShowFrepText('Hello', at 'Go', 0)", "Hello")]
    [InlineData("Marquee", "cs.ShowMarquee 'Hello'", "Hello")]
    [InlineData("Marquee", "cs.ClearMarquee()", null)]
    [InlineData("WaitForMsg", "cs.ShowWaitMsgPanel 'Hello'", "Hello")]
    [InlineData("WaitForMsg", "cs.ShowWaitMsgPanel 'Hello'; cs.CloseWaitMsgPanel()", "")]
    [InlineData("WaitForMsg", "cs.CloseWaitMsgPanel(); cs.CloseSampleWait(); cs.CloseWaitPanel()", null)]
    [InlineData("WaitForMsg", "cs.ShowWaitMsgPanel 'Old'; cs.TryCloseUIScene('WaitForMsg', false); cs.ShowWaitMsgPanel 'New'", "New")]
    public void A_shared_panel_opens_with_its_text(string name, string script, string? read)
    {
        // The quotes keep the space after Error. Number 6 is not in the table below, so this text
        // and the number make "Error 6", while 5 finds its own message.
        Texts("Name,Lantern", "BranchAuto2342,\"Error \"");
        Table("ErrorMessage", "ID,ErrorString\n5,Too far");
        OpenWidgets();
        Run(script);
        // The test drives the manager itself and lets frames pass, so that messages shown or
        // cleared over time have settled before the texts are read.
        for (var i = 0; i < 24; i++)
        {
            UIManager.Instance.Update(Frame);
            Frames(1);
        }
        var shared = UIManager.Instance.FindUISceneByName(name);
        // Only visible texts count, and they are joined below, so a second visible message would
        // fail the test too.
        var shown = shared == null ? null : shared.GetAllInChildren<Engine.Text>().Where(text => text.IsActiveAndEnabled);
        Assert.Equal(read, shown is null ? null : string.Concat(shown.Select(text => text.Value)));
    }

    /// <summary>
    /// Grow scales from 1 to 2 in one second, and `scale` rounds to quarters. The numbers fit half
    /// a second per bar: after three, ByOnce rests at 2 and ByLoop is at 1.5 in its second pass.
    /// Played backwards at 0.5, the clip reads 1.75, 1.5 and 1.25, yet its callback comes after one
    /// second, the unslowed length. PanelAnimation calls back at once for an unknown clip and not
    /// at all for an object without a player. GetAnimationEndSec gives 1 when the clip or player is
    /// missing.
    /// </summary>
    [Theory]
    [InlineData("cs.ShowWait4Click(); tell(cs.UIIsOpenByName 'SampleWait'); cs.CloseSampleWait(); tell(cs.UIIsOpenByName 'SampleWait')",
        "true false")]
    [InlineData("tell(cs.GetPopTwoSidePanel() == cs.GetPopTwoSidePanel(), cs.GetUpFloatTextPanel().canvas.SortingOrder)", "true:2000")]
    [InlineData("cs.PanelAnimation(clips, 'Lost', note 'at once'); cs.PanelAnimation(at 'Go', 'Grow', note 'never'); tell 'then'", "at once then")]
    [InlineData("cs.PlayAnimation(clips, 'Grow', true, note 'end', 0.5) | scale() | scale() | scale()", "1.75 end 1.5 1.25")]
    [InlineData("cs.PlayAnimation(clips, 'Grow', false, function() cs.PlayAnimation(clips, 'Grow', true, note 'back') end) | "
        + "local _ | local _ | scale() | local _ | scale()",
        "1.5 back 1")]
    [InlineData("cs.PanelAnimation(clips, 'Grow', nil) | cs.PlayAnimation(clips, 'Grow', false, nil, 1, true) | scale()", "1.5")]
    [InlineData("tell(cs.PlayAnimationByLoop(clips, 'Grow'), cs.PlayAnimationByLoop(clips, 'Lost')) | local _ | local _ | scale()", "true:false 1.5")]
    [InlineData("cs.PlayAnimationByOnce(clips, 'Grow') | local _ | local _ | scale()", "2")]
    [InlineData("tell(cs.GetAnimationEndSec(clips, 'Short'), cs.GetAnimationEndSec(clips, 'Lost'), cs.GetAnimationEndSec(nil, 'Short'))", "0.25:1:1")]
    public void Waiting_and_clips_are_shown(string script, string expected) => Check(
        "clips = part('Box', 'ClipPlayer'); function scale() tell(math.floor(at('Box').LocalScale.x * 4 + 0.5) / 4) end " + script, expected,
        """
        <Animation name="Box" playsAutomatically="0">
          <Clip name="Grow"><K v="scale" k="0:1 1:2"/></Clip><Clip name="Short"><K v="scale" k="0:1 0.25:2"/></Clip>
        </Animation>
        """);
}
