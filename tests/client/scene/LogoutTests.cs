/*
 * Takes a character from a map back to the login and checks what is left of it. The table s_news
 * pairs an action that tells the client something with a question that shows whether it knows;
 * News hands out the names, and one theory runs a pair through telling, logging out and asking
 * again. The other cases look at the login itself, so they write its script and scene and refresh
 * the packaged resources before the character arrives.
 */
using Mirad.Engine;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The next character knows nothing of what the server and the scripts have told the last one.</summary>
public sealed class LogoutTests : MapScreenTest
{
    // How the game hears of it, and how it shows that it knows.
    private static readonly Dictionary<string, (Action Tell, Func<object?> Ask)> s_news = new()
    {
        ["people of its tasks"] = (static () => Receive(new GS2U_TaskNpcList { m_taskNpcList = [new() { m_npcID = 5, m_showState = 1 }] }),
            static () => Scene.GetTaskNpcState(5)),
        ["borders of its server"] = (static () => Receive(new GS2U_dragon_city_info { m_border_list = [new() { m_server_id = 7 }] }),
            static () => (Scene.GetStormDCAllBorder().Count, Scene.GetStormDCTransferCanGoCount(0))),
        ["stations of its escort"] = (static () => Receive(new GS2U_sendConvoyNpcInfo { m_npcDataID = 3 }),
            static () => ConvoyManager.Instance.convoyNpcInfos.Count),
        ["its wedding"] = (static () =>
        {
            MarryManager.Instance.SetLoversCode(31, 32);
            MarryManager.Instance.SetBaseInfo("Ilka", "Annika", MarryManager.Parading, 2);
        }, static () => (MarryManager.Instance.isMarryCharacters(31), MarryManager.Instance.ManName, MarryManager.Instance.GetCurWeddingState())),
        ["feast of its guild"] = (static () => GuildCampAiManager.Instance.SetBonfireTime(1, 86400), static () =>
        {
            // isTime is brought up to date by Update, so the clock is set and Update run before it
            // is read. The time is the same whenever the question is asked, which leaves
            // SetBonfireTime as the cause of a different answer.
            LuaScriptManager.GetInstance().SetLuaServerTime(86400 + 1000);
            GuildCampAiManager.Instance.Update(0);
            return GuildCampAiManager.Instance.isTime;
        }
        ),
        ["whether tasks go on"] = (static () => TaskManager.Instance.SetAutoTaskFlag(false), static () => TaskManager.Instance.m_AutoTaskFlag),
        ["its dungeon"] = (static () => Scene.m_TriggerMainDungeonID = 77, static () => Scene.m_TriggerMainDungeonID),
        ["notices that still wait"] = (static () =>
        {
            // Eight at once, so that some are still waiting when the character leaves. If they
            // were kept, they would float up at the login and change the answer.
            for (var notice = 1; notice < 9; notice++) LuaCallCS.ShowFloatText($"notice {notice}");
        }, static () => Floating),
        ["marks that it hides"] = (static () => GameSettingManager.Instance.SetServerSetting(0, 1, 1),
            static () => GameSettingManager.Instance.HideSetting),
        ["that servers meet"] = (static () => Scene.isWorldServerState = true, static () => Scene.isWorldServerState),
    };

    /// <summary>
    /// The rows carry names because delegates can't be stored as test data; the theory looks the
    /// pair up again.
    /// </summary>
    public static IEnumerable<TheoryDataRow<string>> News() => s_news.Keys.Select(static name => new TheoryDataRow<string>(name));

    [Fact]
    public void The_login_is_seen_from_where_its_scene_says_and_has_its_music_again()
    {
        const string Music = "Default/Sound/Music/logo", MapMusic = "Sounds/Music/field";
        foreach (var music in (string[])[Music, MapMusic]) Write($"resources/{music}.wav", BattleSpeechTests.Silence(seconds: 1));
        // The map has music of its own, so hearing the logo afterwards shows that the login has
        // really changed it back.
        Kind(EMapAI.WildMap, "Music", MapMusic);
        Write("Scripts/gamestate/LoginState.lua", "return {}");
        Write($"resources/Scenes/{ClientProxy.LoginScene}.scene.xml", """<Scene><Node name="Main Camera" pos="7 8 9"><c.Camera/></Node></Scene>""");
        PackagedResources.Refresh();
        Arrive();
        Scene.HeartBeater!.BackToLogin();
        Pass(1);
        // As the login's script may do.
        GameSettingManager.Instance.SetMusic(1);
        Pass(1);
        Assert.Equal(new(7, 8, 9), CameraManager.Instance.mainCamera!.Transform.Position);
        Assert.True(SFXManager.Instance.IsPlayMusic(Music));
        Assert.Equal(0, LuaCallCS.GetCurrentSceneMapAI());

        // The next login ends before its character is created.
        Receive(new GS2U_sendConvoyNpcInfo { m_npcDataID = 3 });
        // There is no Pass after this call, so the list has to be empty when BackToLogin returns,
        // even though no character has arrived since the last logout.
        Scene.HeartBeater.BackToLogin();
        Assert.Empty(ConvoyManager.Instance.convoyNpcInfos);
    }

    [Fact]
    public void A_wait_at_the_login_is_seen()
    {
        Write("Scripts/gamestate/LoginState.lua", "return {}");
        Write($"resources/Scenes/{ClientProxy.LoginScene}.scene.xml", """<Scene><Node name="Main Camera"><c.Camera/></Node></Scene>""");
        PackagedResources.Refresh();
        Arrive();
        // This panel is open when the map goes. The next call must not write into a panel whose
        // canvas went with the map, which is why the canvas is checked along with the text.
        LuaCallCS.ShowWaitMsgPanel("on the map");
        Scene.HeartBeater!.BackToLogin();
        Pass(1);
        LuaCallCS.ShowWaitMsgPanel("at the login");
        Pass(1);
        var text = Assert.Single(Seen<Text>("WaitForMsg"));
        Assert.Equal(("at the login", true), (text.Value, text.Canvas!.IsActiveAndEnabled));
    }

    [Theory, MemberData(nameof(News))]
    public void What_one_character_was_told_the_next_does_not_know(string news)
    {
        Arrive();
        var (tell, ask) = s_news[news];
        // Asked after the arrival, so the yardstick is what a fresh character sees and not a fixed
        // value that an entry of the table would have to state.
        var before = ask();
        tell();
        Pass(0.2);
        // Shows that the telling had an effect. Without this, a pair that does nothing would pass
        // the last comparison.
        Assert.NotEqual(before, ask());
        Me.BackToLogin();
        Pass(0.2);
        Assert.Equal(before, ask());
    }
}
