/*
 * Runs short Lua texts against the client's script functions and compares what they report through
 * tell, say and note with one expected string. In that string the values of one tell are joined by
 * colons and separate reports by spaces. Most tests first write the tables, scripts or resources
 * that the Lua text will ask for, then run it and compare. The last two tests open the widgets
 * themselves and collect the reports with Heard, while the theories leave that to Check.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions for the edition, the device, sounds, stored values, and helpers of the interface.</summary>
public sealed class ScriptUtilityTests : ScriptWidgetTest
{
    /// <summary>
    /// The cases that change the area or the language put the old value back at the end, because
    /// they set it on the shared GameLocalVersion.Instance. In the first case each area reports the
    /// names of the functions that hold for it, without a leading Is: the area 2 gives
    /// KRArea:KoreanVersion:UseKoreanPrefab. The texture case expects the second request for 64 to
    /// return the very texture that was released before it. A key that was never stored gives 0,
    /// the passed default or an empty text.
    /// </summary>
    [Theory]
    [InlineData("""
        local version = GameLocalVersion.Instance
        local area = version.CurArea
        for number = 0, 4 do
          version.CurArea = enum("AreaType", number)
          local said = {}
          for _, name in ipairs { "IsCHArea", "IsTWArea", "IsKRArea", "IsKoreanVersion", "IsGlobalArea", "IsSouthAsia", "UseKoreanPrefab" } do
            if cs[name]() then said[#said + 1] = name:gsub("^Is", "") end
          end
          tell(table.unpack(said))
        end
        version.CurArea = area
        """, "CHArea TWArea:UseKoreanPrefab KRArea:KoreanVersion:UseKoreanPrefab GlobalArea SouthAsia:UseKoreanPrefab")]
    [InlineData("""
        local version = GameLocalVersion.Instance
        local language = version.CurLanguage
        for _, name in ipairs { "EU_RU", "IN_ID", "TH_TH", "EN_US" } do
          version.CurLanguage = enum("LanguageType", name)
          tell(cs.IsEU_RU(), cs.IsIN_ID(), cs.IsTH_TH())
        end
        version.CurLanguage = language
        """, "true:false:false false:true:false false:false:true false:false:false")]
    [InlineData("tell(cs.IsIphoneX(), cs.ShowDownloadReward(), cs.Is4G(), cs.GetDownloadAssetsSpeed(), cs.IsShouldDisplayInsufficientTip())",
        "false:false:false:0:false")]
    [InlineData("cs.StoredSetInt('a', 3); cs.StoredSetFloat('b', 0.5); cs.StoredSetString('c', 'x'); "
        + "tell(cs.StoredGetInt 'a', cs.StoredGetFloat 'b', cs.StoredGetString 'c');"
        + "tell(cs.StoredGetInt 'd', cs.StoredGetFloat('d', 1.5), '<' .. cs.StoredGetString 'd' .. '>')", "3:0.5:x 0:1.5:<>")]
    [InlineData("""
        local texture = cs.CreateRenderTexture(64)
        cs.ReleaseRenderTexture(texture)
        local again = cs.CreateRenderTexture(64)
        tell(texture.Width, texture.Height, texture.DepthBits, again == texture)
        cs.ReleaseRenderTexture(again)
        """, "64:64:16:true")]
    [InlineData("""
        SFXManager.Create()
        local function heard(name) tell(SFXManager.Instance:IsPlayingSound(name)) end
        cs.Play2DWavSound "Sounds/UI/ui_lunpan"; heard "ui_lunpan"
        cs.StopAllSound(); heard "ui_lunpan"
        cs.RandomPlay2DWavSound ""; cs.RandomPlay2DWavSound "Sounds/UI/shibai|Sounds/UI/shibai"; heard "shibai"
        cs.PlayUISoundByCareer(99); cs.PlayUISoundByCareer(7); heard "shengli"
        """, "true false true true")]
    public void Script_functions_return_their_results(string script, string expected)
    {
        // Both sounds of career 7 are the same, so a random choice between them still has one
        // expected name. Career 99 has no row, and asking for its sound must not disturb the
        // script.
        Table("CharacterSwitch", "ID,UiShowSound\n7,Sounds/UI/shengli|Sounds/UI/shengli");
        Check(script, expected);
    }

    [Fact]
    public void A_message_is_sent_to_the_publisher()
    {
        using var host = new ScriptedHost { Answers = { ["DealMessage"] = "" } };
        Check("cs.DealMessage(3, 'hello')", "");
        // The host notes the arguments of a call joined by a bar, here the number 3 and the text.
        Assert.Equal(["3|hello"], host.CallsOf("DealMessage"));
    }

    /// <summary>
    /// A bar with spaces around it divides a script into steps, between which animations move on:
    /// the slider going from 0 to 1 reads 0.5 in the second step and 1 in the third. The text's
    /// value is compared with '9' as a string, so the first character decides. In the grid case the
    /// cells are 30 wide without spacing, which puts the second copy 30 to the right of the first.
    /// </summary>
    [Theory]
    [InlineData("anim = UIComponentAnim.Instance; tell(anim:AddGimped(part('Go/Text', 'Text'), 0, 100)) | tell(part('Go/Text', 'Text').Value < '9') "
        + "| tell(part('Go/Text', 'Text').Value)", "true true 100")]
    [InlineData("tell(UIComponentAnim.Instance:AddSliderAnim(0, 1, part('Bar', 'Slider'))) | tell(part('Bar', 'Slider').Value) | "
        + "tell(part('Bar', 'Slider').Value)", "true 0.5 1")]
    [InlineData("UIManager.Instance:InitUIObjectsPool(); at('Row/C'):SetParent(UIManager.uiPoolObjectTransofrm); "
        + "tell(at 'Row/C', UIManager.uiPoolObjectTransofrm:Find 'C')", "nil:C")]
    [InlineData("cs.Instantiate(at 'Grid', at 'Row/C'); cs.Instantiate(at 'Grid', at 'Row/C'); part('Grid', 'GridLayoutGroup'):Place(); "
        + "tell(at('Grid'):Child(1).AnchoredPosition.x - at('Grid'):Child(0).AnchoredPosition.x)", "30")]
    [InlineData("tell(cs.LoadSpriteMaterial('Plain/lock', '') ~= nil, cs.LoadSpriteMaterial('Nowhere', ''))", "true:nil")]
    [InlineData("cs.TryAsyncOpenUIScene('ShowPlayerRank', 'late.lua', 120, note 'there') | "
        + "tell(cs.OnlyFindActiveUIScene('ShowPlayerRank').canvas.SortingOrder)", "awake there:ShowPlayerRank 120")]
    public void Helpers_of_the_interface_accept_their_shortest_form(string script, string expected)
    {
        // An atlas that no table lists.
        Write("resources/UI/Atlas/Plain/Plain.png", BuiltSample.Files.Files.First(file => file.Key.EndsWith(".png")).Value);
        // The script says awake when it is loaded with the panel, and the expected text has this
        // before the callback's there. The 120 passed on opening must come back as the sorting
        // order of the panel's canvas.
        Write("Scripts/late.lua", "return { awake = function() say 'awake' end }");
        Check(script, expected, """<Node name="Grid" wh="200 100"><c.GridLayoutGroup cellSize="30 20"/></Node>""");
    }

    [Fact]
    public void A_script_plays_an_effect()
    {
        // The effect is later loaded by the bare name sparks, so the file has to lie in this
        // folder under that name before the script runs.
        Write("resources/Prefabs/VFX/sparks.tree.xml", """<Node><ParticleSystem name="Sparks"/></Node>""");
        OpenWidgets();
        StartScene();
        Run("VFXManager.Create(); effect = VFXManager.Instance:LoadUIVFX 'sparks'; tell(effect:Play(), effect.State)");
        Assert.Equal("true:Playing", Heard());
    }

    [Fact]
    public void A_panel_s_script_receives_taps_on_plain_objects_and_the_ends_of_transitions()
    {
        // The panel's script offers one function that is called with a result, twice(4) giving 8,
        // and one that is called when a transition ends.
        Write("Scripts/own.lua", "return { animationCall = function() say 'moved' end, twice = function(number) return 2 * number end }");
        OpenWidgets();
        Run("""
            own = cs.TryOpenUIScene("PhotoPanel", 1, "own.lua", 0, false)
            tell(own:CallLuaFunction("twice", 4)[0])
            LuaUIBaseExecutor.AddPointerClick(at "Picture", note "tap")
            """);
        Seconds(0.5f);
        Tap("Picture");
        // After the handler is removed the second tap must stay silent, so tap appears just once
        // in the expected text.
        Run("LuaUIBaseExecutor.DisAddPointerClick(at 'Picture')");
        Seconds(0.5f);
        Tap("Picture");
        var panel = UIManager.Instance.FindUISceneByNameInLua("PhotoPanel")!;
        // Goes through each kind of transition with true and then repeats TransTo with false;
        // together these calls may report moved three times, no more and no less.
        foreach (var kind in Enum.GetValues<UIScene.TransType>()) panel.OnTransition(kind, true);
        panel.OnTransition(UIScene.TransType.TransTo, false);
        Assert.Equal("8 tap moved moved moved", Heard());
    }
}
