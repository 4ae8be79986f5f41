/*
 * Puts faulty Lua scripts among the client's assets and checks that the log names the mistake and
 * that the game can still be played. A script is written first and then run, either by the game's
 * start or through LuaScriptManager.RunIns, and what it logs is looked up in Errors. Errors is
 * emptied between cases, so that a message can only come from the slip at hand.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Slips of somebody who writes scripts for the sample.</summary>
public sealed class ScriptMistakeTests : EndToEndTest
{
    // What is written in which line of "slip.lua", and what the log says first.
    private static readonly (string Script, string Error)[] Slips =
    [
        ("LuaCallCS.TryOpenUIScene('SettingsPanel', 200, 'ui/Settings.lua')", "没发现lua文件：ui/Settings.lua (slip.lua:1)"),
        ("LuaCallCS.TryOpenUIScene('HeroPane', 200, '')", "There is no panel \"HeroPane\": HeroPane.prefab is missing. (slip.lua:1)"),
        ("LuaCallCS.TryAsyncOpenUIScene('HeroPane', '')", "There is no panel \"HeroPane\" in the table of panels. (slip.lua:1)"),
        ("require('core.Panels').open('HeroPane')", "slip.lua:1: \"HeroPane\" is not among the panels of core/Panels.lua"),
        ("local Widgets, panel = require 'core.Widgets', UIManager.Instance:FindUISceneByName('LoginPanel') " +
            "local button = Widgets.find(panel, 'Box/Entre', 'Button')", "slip.lua:1: LoginPanel has no Button \"Box/Entre\""),
        ("require('core.Widgets').set_text(UIManager.Instance:FindUISceneByName('LoginPanel'), 'Titel', '')",
            "slip.lua:1: LoginPanel has no widget \"Titel\""),
        ("LuaCallCS.SetText(UIManager.Instance:FindUISceneByName('LoginPanel'), 'Title', {})",
            "Exception:invalid arguments to method: LuaCallCS.SetText (slip.lua:1)"),
        ("message.send('U2GS_Logn')", "slip.lua:1: there is no message \"U2GS_Logn\""),
        ("message.on('GS2U_Login', print)", "slip.lua:1: there is no message \"GS2U_Login\""),
        ("message.on('GS2U_SendTipMsg', print)", "slip.lua:1: \"GS2U_SendTipMsg\" no longer reaches game/World.lua:"),
    ];

    [Fact]
    public async Task A_mistake_in_a_script_is_logged_with_its_file_and_line()
    {
        await using var servers = await StartServers();
        var session = File.ReadAllText($"{Folder}/assets/Scripts/game/Session.lua");
        // Has to happen before the game starts, since this script is run on the way to the login
        // panel. The login panel must appear all the same.
        Write("Scripts/game/Session.lua", session.Replace("\"LS2U_LoginResult\"", "\"LS2U_LoginReslt\""));
        GameStart.Start();
        Until("LoginPanel");
        // Only the file and the message are compared; the line number between them may change with
        // the script.
        Assert.Contains(Errors, error => error.StartsWith("game/Session.lua:") && error.EndsWith(": there is no message \"LS2U_LoginReslt\""));
        foreach (var (script, line) in Slips)
        {
            Errors.Clear();
            Write("Scripts/slip.lua", $"return {{ make = function() {script} end }}");
            // Some slips throw and others are only logged. Either way the message must be in
            // Errors, so the exception itself is of no interest.
            try { LuaScriptManager.Instance!.RunIns("slip.lua")!.RawGetFunction("make")!.CallV_V(); }
            catch (LuaException) { }
            Assert.Contains(Errors, error => error.StartsWith(line));
        }
        // The file still holds the last slip of the list, as the loop wrote it last.
        Errors.Clear();
        // Its own handler, which the last slip has set, a script may replace.
        LuaScriptManager.Instance!.RunIns("slip.lua")!.RawGetFunction("make")!.CallV_V();
    }

    [Fact]
    public async Task A_panel_whose_script_fails_does_not_hold_the_player()
    {
        const string Script = "Scripts/ui/SettingsPanel/SettingsPanel.lua";
        await using var servers = await StartServers();
        // Kept from before the slips overwrite it, because the last case needs a working script
        // with one wrong name.
        var script = File.ReadAllText($"{Folder}/assets/{Script}");
        Write("Scripts/open.lua", "require('core.Panels').open('SettingsPanel') return {}");
        GameStart.Start();
        Until("LoginPanel");
        (string, string)[] slips = [("local Panel = = {}", "ui/SettingsPanel/SettingsPanel.lua:1: "), ("", "SettingsPanel stays closed: ")];
        // The first script does not compile; the second compiles but returns no panel. Both must
        // leave the panel closed.
        foreach (var (slip, error) in slips)
        {
            Write(Script, slip);
            // Each run has to read the rewritten panel script, so a failed load must not be
            // remembered.
            LuaScriptManager.Instance!.RunIns("open.lua");
            Assert.False(LuaCallCS.UIIsOpenByName("SettingsPanel"));
            Assert.Contains(Errors, line => line.StartsWith(error));
            Errors.Clear();
        }
        // Here the script loads and only a widget is missing. The panel does open, and the player
        // must be able to close it again.
        Write(Script, script.Replace("Box/Title", "Box/Titel"));
        LuaScriptManager.Instance!.RunIns("open.lua");
        Until("SettingsPanel");
        Tap("SettingsPanel", "Box/Close");
        Until(() => !LuaCallCS.UIIsOpenByName("SettingsPanel"));
        ExpectError("SettingsPanel has no widget \"Box/Titel\"");
    }

    // Each is told something while a player enters, walks, talks and travels.
    private const string FailingListeners = """
        local function slip() error "slip" end
        PlayerInfo.RefreshPlayerHP = slip
        BaseTeamManager = { GetPlayerTeamId = slip }
        AutohostManager = { EnterStateAutoHost = slip, BreakStateAutoHost = slip }
        FBManager = { CloseDragon3DScene = slip }
        TheOmenManager = { CloseTheOmenPanel = slip }
        GetItemWayManger = { clear = slip }
        CSInfoToLua = { OnBattleUIInited = slip, OnPlayerEntityInited = slip, OnCharacterHpUpdate = slip }

        """;

    [Fact]
    public async Task A_player_plays_on_while_scripts_fail_that_are_only_told_something()
    {
        await using var servers = await StartServers();
        // The failing functions are set at the head of main.lua's own code, before the game has a
        // chance to call them.
        Insert("main.lua", "local known", FailingListeners);
        // Placed just before the return, the function takes the place of one that the script may
        // have defined further up.
        Insert("ui/MainMenu/NewMainMenuPanel.lua", "return NewMainMenuPanel",
            "function NewMainMenuPanel.ResetUpdateSecondCDTime() error 'slip' end\n");
        // A number is put where the client's panels have a bool. This must be logged, yet the
        // panel has to open.
        Insert("ui/ChatPanel/ChatPanel.lua", "return ChatPanel", "ChatPanel.active = 2\n");
        GameStart.Start();
        Create("Ilka");
        Tap("NewMainMenuPanel", "Chat");
        Until("ChatPanel");
        Walk(3, -3);
        Until("TaskDialoguePanel");
        while (LuaCallCS.UIIsOpenByName("TaskDialoguePanel")) Tap("TaskDialoguePanel", "Next");
        // Travelling reaches the listeners that are told of a change of scene.
        NetSender.Instance.SendRequestEnterMap(1002, 0);
        Until(() => Scenes.ActiveName == "Field");
        Until("NewMainMenuPanel");
        // The wrong field is reported a single time, however long the panel stays in use.
        Assert.Single(Errors, error => error.StartsWith("ui/ChatPanel/ChatPanel.lua: the panel's field \"active\""));
        // Takes out the messages that were provoked, so that any other error remains in the list.
        Errors.RemoveAll(error => error.Contains(": slip\n") || error.Contains("\"active\""));

        // Puts text in front of a line that starts with the given words: "return ChatPanel"
        // becomes "ChatPanel.active = 2", a line break, then "return ChatPanel". The text must
        // therefore end with a line break, which the empty last line of FailingListeners provides.
        void Insert(string script, string before, string text)
        {
            var source = File.ReadAllText($"{Folder}/assets/Scripts/{script}");
            // Without this check a script that no longer has such a line would be written back
            // unchanged, and the test would pass without a failing listener.
            Assert.Contains("\n" + before, source);
            Write("Scripts/" + script, source.Replace("\n" + before, "\n" + text + before));
        }
    }
}
