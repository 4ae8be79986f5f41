/*
 * Checks which panels BattleUIManager opens for a map and what they tell the player: questions,
 * countdowns, buffs, targets, hits and rewards. A test usually writes its tables and the kind of
 * map, enters with Arrive, causes an event through the manager, a server message or a Lua script,
 * lets time pass and reads the text of a panel. Tests of early events uninitialize and initialize
 * the manager again, which leaves them in the phase where the interface is starting but its panels
 * do not exist yet.
 */
using System.Runtime.CompilerServices;
using Mirad.Engine;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>The panels of a map, their notices and questions.</summary>
public sealed class MapNoticeTests : MapScreenTest
{
    /// <summary>
    /// Never is the toggle that keeps a question from being asked again, provided the question is
    /// then confirmed.
    /// </summary>
    private const string Box = "StandardMessageBox/BG", Buttons = Box + "/bgBox/btnSite/", Never = Box + "/bgBox/PanelSite/ToggleText";

    /// <summary>
    /// The order within each string counts, since it is compared with the order in which the panels
    /// were first seen open.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.WildMap,
        "BeatBackPanel UseSkillPanel DeadPanel WorldMapPanel MapNamePanel ComboNumPanel TargetUIPanel BattleBasePanel PopTipsPanel")]
    [InlineData(EMapAI.MainCity, "BeatBackPanel UseSkillPanel DeadPanel WorldMapPanel MapNamePanel ComboNumPanel")]
    [InlineData(EMapAI.Dating, "BeatBackPanel UseSkillPanel DeadPanel ComboNumPanel")]
    [InlineData(EMapAI.Tower,
        "BeatBackPanel UseSkillPanel DeadPanel GhostMapPanel MapNamePanel ComboNumPanel TargetUIPanel BattleBasePanel PopTipsPanel")]
    [InlineData(EMapAI.Bloody, "BeatBackPanel UseSkillPanel MapNamePanel TargetUIPanel BattleBasePanel PopTipsPanel")]
    public void A_map_opens_the_panels_of_its_kind_one_after_another(EMapAI kind, string expected)
    {
        string[] watched =
        [
            "BattleBasePanel", "BeatBackPanel", "ComboNumPanel", "DeadPanel", "GhostMapPanel", "MapNamePanel", "PopTipsPanel", "TargetUIPanel",
            "UseSkillPanel", "WorldMapPanel",
        ];
        Kind(kind, "ReviveID", "1");
        Arrive();
        Manager.Uninitialize();
        // A panel still open after Uninitialize would be counted in the first frame and spoil the
        // order, so the rest are closed by hand.
        foreach (var name in watched.Where(IsOpen))
            UIManager.Instance.CloseScene(UIManager.Instance.FindUISceneByName(name));
        Pass(0.2);
        Manager.Initialize();
        var opened = new List<string>();
        for (var frame = 0; frame < 60; frame++)
        {
            Manager.UpdateUI(0.01f);
            // Adds only panels not seen before. Those that open in the same frame are added in the
            // alphabetical order of the watched list, so an expected order that differs from it
            // also shows that the panels came in separate frames.
            opened.AddRange([.. watched.Where(IsOpen).Except(opened)]);
        }
        Assert.Equal(expected, string.Join(' ', opened));
    }

    [Fact]
    public void Only_a_confirmed_question_can_be_skipped()
    {
        Arrive();
        // A fresh name for each run keeps a remembered answer to another question from skipping
        // this one.
        var (answers, name) = ("", Guid.NewGuid().ToString());
        void Ask()
        {
            Manager.OpenMessageBox("Sure?", "Yes", "No", () => answers += "yes ", () => answers += "no ", true, name);
            Pass(0.5);
        }

        // Ticking the toggle and then cancelling must not be remembered: the box comes back, with
        // the toggle off again.
        Ask();
        Tap(Never);
        Tap(Buttons + "Cancel");
        Ask();
        Assert.False(At(Never).Get<Toggle>()!.On);
        Tap(Never);
        Tap(Buttons + "OK");
        Assert.Equal("no yes ", answers);

        // Now the question was confirmed with the toggle on, so asking runs the "yes" action at
        // once and opens no box.
        Ask();
        Assert.Equal(("no yes yes ", false), (answers, Shows(Box)));
    }

    [Fact]
    public void The_offer_to_restart_for_newer_resources_comes_with_the_map()
    {
        using var host = new ScriptedHost();
        MapId = 2000003;
        Kind(EMapAI.MainCity);
        // The newer version is reported before the map is entered, so the offer has to be kept
        // until there is an interface to show it.
        Scene.HeartBeater!.OnGS2U_KeepAlive(new GS2U_KeepAlive { m_resVersion = 999 });
        Arrive();
        Assert.Contains(Say("ForceUpdateResTip"), Line(Box));
        Tap(Buttons + "OK");
        // The name is spelled this way in the call to the host and has to match letter for letter.
        Assert.Single(host.CallsOf("restarAPP"));
    }

    [Fact]
    public void The_server_s_farewell_stays_on_the_next_map()
    {
        Arrive();
        Scene.HeartBeater!.ExitGame(143002);
        Scene.LoadScene(MapId, false, 4, 4);
        // Both waiting loops give up after 10 seconds of play, so a failure ends in the assertion
        // and not in a hanging test. Between them the test itself plays the server's reply to
        // entering.
        for (var tenths = 0; tenths < 100 && Requests<U2GS_EnterMap>().Count == 0; tenths++) Pass(0.1);
        Scene.EnterMapResult(4, 4, 1);
        for (var tenths = 0; tenths < 100 && !Manager.isInitFinished(); tenths++) Pass(0.1);
        Assert.Equal((true, true), (Scene.HeartBeater.IsPaused(), SinglePanelManger.Instance.messageBoxPanel!.IsOpening()));
    }

    /// <summary>
    /// Both countdowns share one panel. The script's call may remove only the notice a script
    /// opened, so the text of the map remains and "Gate" disappears.
    /// </summary>
    [Fact]
    public void Scripts_stop_their_own_countdown_and_not_that_of_the_map()
    {
        Arrive();
        Script("BattleUIManager.Instance:PopCountDownTip('Gate {0}', 50)");
        BattleManager.Instance.CountDown = 40;
        Manager.RefreshLeaveTime();
        Script("BattleUIManager.Instance:DestroyPopTips()");
        Pass(1);
        Assert.Matches(Say("DemonSquare_Desc44", "\\d+"), Line("PopTipsPanel"));
        Assert.DoesNotContain("Gate", Line("PopTipsPanel"));
    }

    [Fact]
    public void A_countdown_of_a_script_calls_back_at_its_end()
    {
        Arrive();
        Script("""
            local ui = BattleUIManager.Instance
            tip = ui:PopCountDownTip("Gate {0}", 30) ~= nil
            ui:PopCountDownTip("Boss {0}", 2, function() ended = true end)
            ui:ShowLocalInfoText("Three coins")
            """);
        Pass(0.6);
        Assert.Equal(true, Global("tip"));
        // The notices stand in the order of their creation, and after 0.6 seconds they still show
        // the full 30 and 2.
        Assert.Matches("^Gate .*30 \\| Boss .*2$", Line("PopTipsPanel"));
        Assert.Equal("Three coins", Line("LocalInfoPanel"));

        LuaScriptManager.GetInstance().SetLuaServerTime(86400 + 10);
        Pass(3);
        Assert.Equal(true, Global("ended"));
        Script("BattleUIManager.Instance:DestroyPopTips()");
        Pass(1);
        Assert.Equal("", Line("PopTipsPanel"));
    }

    /// <summary>
    /// With 1 second the notice runs out by itself during the test; with 30 it is still open when
    /// the interface is taken down. Both ways must let go of the function and the panel.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(30)]   // the map is left before
    public void A_closed_notice_releases_the_script_function_and_the_panel(int seconds)
    {
        Arrive();
        // The function refers to the tip and is handed to it, so the references form a circle
        // across Lua and .NET. The table has weak keys: it shows whether the function still exists
        // without keeping it alive.
        Script($$"""
            held = setmetatable({}, { __mode = "k" })
            local tip
            local f = function() return tip end
            held[f] = true
            tip = BattleUIManager.Instance:PopCountDownTipForLua("Gate {0}", {{seconds}}, f)
            """);
        var panel = Panel();
        Pass(3);
        Manager.Uninitialize();
        // Several rounds, because each garbage collector (.NET's and Lua's) frees objects that the other one referenced.
        for (var i = 0; i < 4; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Pass(0.1);
            LuaScriptManager.GetInstance().collect();
        }
        // An empty table has no next key, so held becomes false once the function was collected.
        Script("held = next(held) ~= nil");
        Assert.Equal((false, false), (Global("held"), panel.IsAlive));

        // Kept out of line so that no local variable or register of the test still refers to the
        // panel, which would keep it alive during the collections.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Panel() => new(UIManager.Instance.FindUISceneByName("PopTipsPanel"));
    }

    [Fact]
    public void The_remaining_time_of_a_dungeon_has_a_single_notice()
    {
        Kind(EMapAI.DemonSquare);
        Arrive();
        // The second message replaces the first. The pattern is anchored at both ends, so a
        // leftover notice of 30 seconds would fail it; 49 is allowed because a second passes.
        foreach (var seconds in (uint[])[30, 50]) Receive(new GS2U_CopyMapLeftTime { m_leftTime = seconds });
        Pass(1);
        Assert.Matches($"^{Say("DemonSquare_Desc44", "(49|50)")}$", Line("PopTipsPanel"));
        Script("BattleUIManager.Instance:ClearLeaveTime()");
        Pass(1);
        Assert.Equal("", Line("PopTipsPanel"));
    }

    [Fact]
    public void A_buff_received_before_the_panels_exist_is_announced_unless_it_has_ended()
    {
        Table("BuffBase", """
            ID,BUFF_ICON3,BuffType,EffectType,TimePara,type,groupID,level,BodyScale,Transparency
            5001,MapCity,0 0 0,0 0,9000 9000 1 1,1,1,1,10000,10000
            5002,MapTrial,0 0 0,0 0,9000 9000 1 1,1,2,1,10000,10000
            """);
        Arrive();
        Manager.Uninitialize();
        Pass(0.5);
        Manager.Initialize();
        // Both buffs arrive while the panels are missing, so their announcements must wait. 5002
        // is deleted in the meantime and must be left out, although it came first.
        foreach (var buff in (int[])[5002, 5001]) BuffManager.Instance.AddLocalBuff(Me.code, Me.code, buff);
        BuffManager.Instance.DeleteLocalBuff(Me.code, 5002);
        while (!Manager.isInitFinished()) Pass(0.1);
        Pass(0.2);
        Assert.Equal(Say("MapCity"), Line("BattleTipPanel"));
    }

    [Fact]
    public void Hidden_panels_ignore_taps_until_they_are_shown_again()
    {
        Arrive();
        // The place is measured while the minimap is visible, so the same point can be tapped when
        // it is hidden.
        var place = OnScreen(At("MiniMapPanel/Panel"));
        foreach (var isShown in (bool[])[false, true])
        {
            Manager.ShowBattleUI(isShown);
            // Another holder clears the screen and gives it back. This must not reveal panels that
            // ShowBattleUI has hidden for a different reason.
            UIManager.Instance.ClearScreen(Holder.Entrance, 20);
            UIManager.Instance.GiveScreenBack(Holder.Entrance);
            Pass(0.1);
            Tap(place);
            Assert.Equal(isShown, Shows("WorldMapPanel/Panel"));
        }
    }

    /// <summary>
    /// Both countdowns last 50 seconds. If 5 pass before the panels exist, they appear with
    /// forty-odd left; if 55 pass, they never appear, but the callback still runs. Taking back
    /// removes "Gate" and leaves "Boss", the one with a callback.
    /// </summary>
    [Theory]
    [InlineData(5, false, "^Gate 4\\d \\| Boss 4\\d$")]
    [InlineData(55, false, "^$")]
    [InlineData(5, true, "^Boss 4\\d$")]
    public void A_script_s_countdown_goes_on_until_the_panels_exist(int seconds, bool isTakenBack, string shown)
    {
        Arrive();
        Manager.Uninitialize();
        Pass(0.5);
        Manager.Initialize();
        Script("""
            BattleUIManager.Instance:PopCountDownTip('Gate {0}', 50)
            BattleUIManager.Instance:PopCountDownTip('Boss {0}', 50, function() ended = true end)
            """);
        LuaScriptManager.GetInstance().SetLuaServerTime(BattleUIScene.GetServerTime() + seconds);
        if (isTakenBack) Script("BattleUIManager.Instance:DestroyPopTips()");
        while (!Manager.isInitFinished()) Pass(0.1);
        Pass(0.6);
        Assert.Matches(shown, Line("PopTipsPanel"));
        // The global stays nil, here null, as long as the callback has not run.
        Assert.Equal(seconds > 50 ? true : null, Global("ended"));
    }

    [Fact]
    public void A_countdown_received_while_the_map_loads_is_shown_afterwards()
    {
        LoadPlayer();
        Scene.LoadScene(Field, true, 2, 2);
        Play(3);
        // Makes sure that the countdown really arrives during loading; otherwise the test would
        // prove nothing about keeping it.
        Assert.False(Scene.IsLoadingAllOk);
        Manager.ShowStartCountDown(20);
        Play(60);
        Scene.EnterMapResult(2, 2, 1);
        Pass(6);
        Assert.True(Shows("BattleTipPanel/Panel/StartCountDown"));
    }

    [Fact]
    public void The_bar_of_a_boss_shows_its_health()
    {
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,Model,ModelScal,Camp
            32,MapTrial,0 0,3,1,1,2
            """);
        Arrive();
        var boss = Scene.LoadMonster(new()
        {
            m_id = MonsterCode(1), m_dataId = 32, m_x = 12, m_z = 10, m_camp = 2, m_hp = 1000, m_maxHP = 1000,
            m_fold = 4
        })!;
        Pass(0.2);
        Manager.OnPlayerTargetChanged(boss.code);
        boss.SetBattleHP(600, HPUpdateType.Normal);
        Pass(6);
        Assert.Contains(Say("MapTrial"), Line("TargetUIPanel"));
        // The 1000 health is split into four folds of 250. 600 fills two of them and leaves 100 in
        // the third, and 100 / 250 is 0.4.
        Assert.Equal(0.4f, Fill("TargetUIPanel/Panel/bossUI/bossHp/ImageAnim/Image"));
        Tap("TargetUIPanel/Panel/bossUI/BuffShow_Btn");
        Assert.Equal(Say("CheckBUFF_Desc1"), Floating);
    }

    [Fact]
    public void Tapping_an_attacker_targets_it_and_the_close_button_removes_it()
    {
        Table("PHeadBase", "ID,Character,Icon\n1,1,swordsman");
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Arrive();
        var attacker = Stranger(1, 14, 10);
        attacker.Name = "Bran";
        attacker.MaxHP = 1000;
        Me.FightBackShowList.Add(attacker.code);
        Manager.RefeshBeatBackPanel();
        Pass(0.2);
        // The row is found through its only slider. It stays the same object for the whole test,
        // so the later checks show that it is updated in place.
        var row = At("BeatBackPanel/Ts_Parent").GetAllInChildren<Slider>().Single().Transform.Parent!;
        attacker.SetBattleHP(250, HPUpdateType.Normal);
        Assert.Equal(0.25f, row.Find("BloodSlider")!.Get<Slider>()!.Value);
        Assert.EndsWith("swordsman", row.Find("Ts_HeadItemParent/HeadItem(Clone)/Icon")!.Get<Image>()!.Sprite!.Name);

        Tap(OnScreen(row.Find("Ts_HeadItemParent/HeadItem(Clone)")!));
        Assert.Equal(((int)EAutoBattle.Auto, true), (Me.AI!.Level, row.Find("Image_Select")!.GameObject.ActiveSelf));
        Tap(OnScreen(row.Find("quitBtn")!));
        Assert.Empty(Me.FightBackShowList);
        // Closing hides the row instead of destroying it, which is why it can still be asked for
        // its state.
        Assert.False(row.GameObject.ActiveSelf);
    }

    [Theory]
    [InlineData("GuWuBtn", "courage")]
    [InlineData("Btn_AddExp", "experience")]
    public void What_can_be_bought_is_advertised_until_it_is_tapped(string button, string opened)
    {
        Script("""
            FBProg = { OpenInspirePanel = function() opened = "courage" end }
            CommonNotice = { OpenQuickUseExpBuffPanel = function() opened = "experience" end }
            """);
        Kind(EMapAI.Team, "InspireConsume,UseExpWater", "1 1 1 1 5,1");
        Arrive();
        Assert.True(Shows($"BattleBasePanel/Panel/{button}/Ts_Tips"));
        Tap($"BattleBasePanel/Panel/{button}");
        Assert.Equal((opened, false), (Global("opened"), Shows($"BattleBasePanel/Panel/{button}/Ts_Tips")));
    }

    /// <summary>
    /// A single hit shows nothing, and the counter stops at 9999, so 12345 hits still need four
    /// digits.
    /// </summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(207, "207")]
    [InlineData(12345, "9999")]
    public void Hits_in_a_row_are_counted_from_the_second(int hits, string digits)
    {
        Arrive();
        Manager.UpdateComboNum(hits);
        // Each digit is a separate element, and Line joins elements with a bar, which is removed
        // to get the number.
        Assert.Equal(digits, Line("ComboNumPanel/Panel/Combo_Num").Replace(" | ", ""));
    }

    [Fact]
    public void The_hit_counter_never_blocks_a_tap()
    {
        Arrive();
        var panel = (BattleUIScene)UIManager.Instance.FindUISceneByName("ComboNumPanel")!;
        Assert.False(panel.graphicRaycaster!.Enabled);
        // Showing a panel again could switch its raycaster back on, and the counter would then
        // swallow taps meant for what lies beneath.
        panel.Hide();
        panel.Show();
        Assert.False(panel.graphicRaycaster.Enabled);
    }

    [Fact]
    public void A_banquet_lists_the_rewards_of_its_guests()
    {
        const int Feast = 6;
        // The guest table needs a model that can be loaded, so an empty prefab is written first
        // and then the list of resources is refreshed.
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n21,Something,Something");
        Table("Collection", $"ID,Model,Scale,Col_Range,Col_Time,Col_Maxnum\n{Feast},21,10000,3,1000,10");
        Table("Item", "ID,Name,Character\n1002,ItemSword,1\n1005,ItemSword,1");
        // A kind, an id and how many; the second kind counts its ids from 1000.
        Table("LoveBanquet", $"ID,Col_Id,Award\n1,{Feast},1 1002 3; 2 5 7; 9 5 1\n2,99,1 1002 9");
        Arrive();
        var code = CharacterUtils.GenerateCode(1, ObjectType.Collection);
        Receive(new GS2U_MultiCollectionList
        {
            m_mCollectionList = [new LookInfoMultiCollection { m_id = code, m_dataID = Feast, m_x = 12,
            m_y = 10 }]
        });
        Pass(0.3);
        Receive(new GS2U_CollectMultiCollectionSuccess { m_collectionID = code });
        var shown = "";
        // The rewards float up one after another, so the text is gathered over 2 seconds. ×3 and
        // ×7 belong to this banquet, the latter for item 1005 from the entry "2 5 7"; ×9 belongs
        // to a row for another collection and must not appear.
        for (var i = 0; i < 20; i++)
        {
            Pass(0.1);
            shown += Floating;
        }
        Assert.Equal((true, true, false), (shown.Contains("×3"), shown.Contains("×7"), shown.Contains("×9")));
    }

    /// <summary>
    /// The package has 5 GB and a tenth is added, which makes 5.5; 1 GB fits already, so 4.5 are
    /// missing. Without a package file the box names 0.1.
    /// </summary>
    [Theory]
    [InlineData(0, "0.1")]
    [InlineData(5L << 30, "4.5")]   // a tenth more than the package has, without what fits already
    public void The_warning_of_a_full_disk_names_the_missing_space(long packageSize, string gigabytes)
    {
        if (packageSize > 0)
            Write("File.bin", [.. new[] { 0, packageSize, 0, 1L << 30 }.SelectMany(BitConverter.GetBytes)]);
        Arrive();
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        ResourcesManager.sharedInstance.ShowDiskInsufficientTip(1);
        // The box does not open within the call but only after a delay, so time has to pass before
        // its text can be read.
        Assert.False(box.IsOpening());
        Pass(1.2);
        Assert.True(box.IsOpening());
        string[] texts = [.. box.GameObject.GetAllInChildren<Text>().Select(text => text.Value)];
        Assert.Contains(texts, text => text.Contains(gigabytes));
        Assert.Contains(Say("QuitClear"), texts);
    }
}
