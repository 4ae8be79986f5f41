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
    ];

    [Fact]
    public async Task A_mistake_in_a_script_is_logged_with_its_file_and_line()
    {
        await using var servers = await StartServers();
        var session = File.ReadAllText($"{Folder}/assets/Scripts/game/Session.lua");
        Write("Scripts/game/Session.lua", session.Replace("\"LS2U_LoginResult\"", "\"LS2U_LoginReslt\""));
        GameStart.Start();
        Until("LoginPanel");
        Assert.Contains(Errors, error => error.StartsWith("game/Session.lua:") && error.EndsWith(": there is no message \"LS2U_LoginReslt\""));
        foreach (var (script, line) in Slips)
        {
            Errors.Clear();
            Write("Scripts/slip.lua", $"return {{ make = function() {script} end }}");
            try { LuaScriptManager.Instance!.RunIns("slip.lua")!.RawGetFunction("make")!.CallV_V(); }
            catch (LuaException) { }
            Assert.Contains(line, Errors.Select(error => error.Split('\n')[0]));
        }
        Errors.Clear();
    }
}
