/*
 * Sends messages about manor wars, ranks, lent strength and rescues, and checks what reaches the
 * battle manager, the Lua scripts and the panels; two more tests cover a map trigger and the
 * loading font. Tables, resources and map objects are written before Enter loads the map, and Pass
 * lets time go by before panels are read.
 */
using MapElement;
using Network.Messages;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>What the server says of wars and contests, and the scene asks of the panels of a map.</summary>
public sealed class ContestMessageTests : ActivityTest
{
    [Fact]
    public void The_war_for_a_manor_knows_its_sides_and_counts_down_to_its_monster()
    {
        Enter(EMapAI.WildMap);
        Receive(new GS2U_ManorWarPlayerRelation { m_manorWarID = 1, m_fightManorWarID = 2, m_defenceManorWarID = 3 });
        Receive(new GS2U_ManorGuildScore());
        Receive(new GS2U_enterDemonAreaResult { m_bossID = 33 });
        var battle = BattleManager.Instance;
        Assert.Equal((1u, 2u, 3u, true, 33), (battle.m_curManorID, battle.m_attackID, battle.m_defenceID, battle.IsFighting,
            battle.CurBossAreaIDServer));

        // The message carries a point in time, not a duration: Now + 42 is shown as 42 while the
        // first second still runs. A message without a time takes the notice away.
        Receive(new GS2U_ManorWarMonsterRefresh { m_refreshTime = Now + 42 });
        Pass(0.2);
        Assert.Contains("42", Assert.Single(Notices));
        Receive(new GS2U_ManorWarMonsterRefresh());
        Pass(1);
        Assert.Empty(Notices);
    }

    [Fact]
    public void The_scripts_hear_of_a_new_rank_and_of_the_strength_that_a_map_lends()
    {
        Write("resources/FPChangeShow.ui.xml", "<Node/>");
        Engine.PackagedResources.Refresh();
        Write("Scripts/ui/MainMenuPanel/FPChangeShow.lua", "return { ShowValue = function(rise, now) calls = calls .. ' rise' .. rise end }");
        Enter(EMapAI.WildMap);
        // PlayerInfo must already exist, since this replaces one of its functions. Conversion to
        // integers makes a float 1.0 print as 1, which gives "office14" for type 1 and office 4.
        Script("""
            function PlayerInfo.LoverFightOfficeChange(kind, office)
              calls = calls .. 'office' .. math.tointeger(kind) .. math.tointeger(office)
            end
            """);
        // The rise is the old value minus the one in the message, 900 - 700 = 200, so the 900 has
        // to be set first.
        Me.SetBaseProp(CharacterBaseAttribute.BattleValue, 900ul);
        Receive(new GS2U_CoupleFightOfficeChange { m_officeType = 1, m_office = 4 });
        Receive(new GS2U_MapBattleValue { m_battleValue = 700 });
        Assert.StartsWith("office14 rise200", Calls);
    }

    /// <summary>
    /// Result 0 starts the rescue; with 5 neither the bar nor the helper's state may change. State
    /// 2 then ends both.
    /// </summary>
    [Theory, InlineData(0, true), InlineData(5, false)]
    public void Who_is_helped_up_sees_how_long_it_takes(int result, bool helped)
    {
        Table("globalSetup", "Index,Param\nOpenTomb,5");
        Enter(EMapAI.WildMap);
        var helper = Stranger(8, "Bo", Blue);
        Receive(new GS2U_ThreeHeavenRescueEventRet { m_result = (ushort)result, m_objectId = helper.code, m_targetId = Me.code, m_state = 1 });
        Pass(0.3);
        Assert.Equal((helped, helped), (Shows("CollectionProcess/Panel"), IsHelping()));
        Receive(new GS2U_ThreeHeavenRescueEventRet { m_objectId = helper.code, m_targetId = Me.code, m_state = 2 });
        Pass(0.3);
        Assert.False(Shows("CollectionProcess/Panel") || IsHelping());

        bool IsHelping() => helper.stateAutomat!.currentState!.stateID() == (uint)EntityState.MoveBreak;
    }

    /// <summary>
    /// In the first row the bar belongs to the player's own work, and the end of somebody else's
    /// rescue must not close it. In the others it belongs to the rescue and has to go.
    /// </summary>
    [Theory]
    [InlineData(true, "others", true)]
    [InlineData(false, "", false)]
    [InlineData(false, "leaves", false)]
    [InlineData(false, "falls silent", false)]
    public void The_bar_of_a_rescue_goes_with_it_alone(bool works, string happens, bool stays)
    {
        Table("globalSetup", "Index,Param\nOpenTomb,5");
        Enter(EMapAI.WildMap);
        var (helper, other) = (Stranger(8, "Bo", Blue).code, Stranger(9, "Ida", Blue).code);
        if (works) BattleUIManager.Instance.ShowCollectionProcess(9, true);
        else Receive(new GS2U_ThreeHeavenRescueEventRet { m_objectId = helper, m_targetId = Me.code, m_state = 1 });
        Pass(0.3);
        Assert.True(Shows("CollectionProcess/Panel"));
        if (happens == "leaves") Receive(new GS2U_ActorDisapearList { m_info_list = [helper] });
        Pass(0.3);
        // The silent helper sends no end, so only time can close the bar: 0.3 + 0.3 + 5 exceeds
        // the 5 of OpenTomb. In the row "leaves" the end still arrives, from a helper already
        // gone.
        if (happens == "falls silent") Pass(5);
        else Receive(new GS2U_ThreeHeavenRescueEventRet { m_objectId = helper, m_targetId = works ? other : Me.code, m_state = 3 });
        Pass(0.3);
        Assert.Equal(stays, Shows("CollectionProcess/Panel"));
    }

    [Fact]
    public void A_trigger_lets_the_player_say_a_line()
    {
        Table("Cutsence", "ID,Message\n5,MonWolf");
        // The trigger has id 1, by which it is found below, and its argument 5 picks the row in
        // Cutsence whose message the player says.
        Map("field", MapText.Sender(1, 10, 10, "Bubble", "5"));
        SinglePanelManger.Create();
        SinglePanelManger.Instance.CreateSinglePanels();
        PopDialogManager.Create();
        Enter(EMapAI.WildMap);
        ((Trigger)Scene.FindSceneObject(1)!).DoTriggerIn();
        Pass(0.3);
        Assert.Contains(LuaCallCS.String0("MonWolf"), Texts("PopDialogPanel"));
    }

    [Fact]
    public void The_letters_of_the_chinese_texts_are_drawn_before_the_first_map_shows()
    {
        GameLocalVersion.Instance.CurLanguage = LanguageType.ZH_CN;
        Write("Texts/texts_loading.lang", "加载中");
        // The label starts with "x", so finding it empty later proves that it was used and
        // cleared, not merely left alone.
        Write("resources/FontLoading.ui.xml", """<Text name="FontLoading" size="18">x</Text>""");
        Engine.PackagedResources.Refresh();
        Enter(EMapAI.WildMap);
        var label = Common.Root.ProgramRoot!.Find("FontLoading(Clone)")!.Get<Engine.Text>()!;
        Assert.Equal(("", false), (label.Value, label.Enabled));
    }
}
