/*
 * Checks the base panel of a battle map, together with the reward lists, item cells and buff icons
 * around it. Most tests fill data tables and the map kind first, let the player arrive, and then
 * send server messages, tap buttons or let time pass before reading what is shown. The constructor
 * replaces Lua managers with stubs that append a word to the global calls, so one string proves
 * which scripts ran and in what order. The reward and cell tests call static methods of
 * BattleUIManager and BattleUIScene directly.
 */
using Common;
using Mirad.Engine;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class BasePanelTests : MapScreenTest
{
    private const string Base = "BattleBasePanel/Panel/";
    private const int PvPGuide = 6, SquareGuide = 7, BossGuide = 9;

    /// <summary>
    /// xUnit builds a new instance for each test case, so calls is empty again at the start of
    /// every case. A test that needs another manager adds it with a further Script that appends to
    /// the same string.
    /// </summary>
    public BasePanelTests() => Script("""
        calls = ""
        local function note(word) return function() calls = calls .. word .. ";" end end
        TheOmenManager = { ShowTheOmenBossState = note "omen" }
        FBProg = { OpenAssistInspirePanel = note "assist", OpenInspirePanel_LocalMode = note "courage" }
        YanMoGuideManager = { OpenGuardPushItemPanel = note "guard", OpenBattlePanel = note "battle" }
        LocalModeInspireManager = { SetAlreadyShowGuwuBtn = note "shown" }
        """);

    /// <summary>
    /// Looked up at each use; the result is only usable once Arrive has opened the panel.
    /// </summary>
    private static BattleBasePanel Panel => (BattleBasePanel)UIManager.Instance.FindUISceneByName("BattleBasePanel")!;

    [Theory]
    [InlineData(EMapAI.TranslateTheOmen, 0)]
    [InlineData(EMapAI.NormalMain, PvPGuide)]
    public void The_omen_button_calls_the_scripts(EMapAI kind, int variant)
    {
        Kind(kind, variant: variant);
        Arrive();
        Assert.False(Shows(Base + "Rank"));
        Tap(Base + "TheOmenBoss");
        Assert.Equal("omen;", Global("calls"));
    }

    [Fact]
    public void The_magnifier_lists_the_characters_nearby()
    {
        Table("MapAISetting", $"Index,ID,Mirror\n{(int)EMapAI.WildMap}_0,{(int)EMapAI.WildMap},1");
        Table("Model", "ID,Model\n21,PlaceHolder/PlaceHolder_Character");
        Table("Collection", "ID,Model,Scale,Col_Maxnum\n6,21,10000,10");
        Arrive();
        Stranger(70, 12, 10).Name = "Bran";
        // The generated code ties the steps together: it is the id in the message, the name of the
        // row in the list and the key for the removal.
        var table = CharacterUtils.GenerateCode(1, ObjectType.Collection);
        Receive(new GS2U_MultiCollectionList { m_mCollectionList = [new() { m_id = table, m_dataID = 6, m_x = 12, m_y = 12 }] });
        Tap(Base + "BaseButton/layout/Magnifier");
        Assert.Contains("Bran", Line("MagnifierPanel"));
        var tables = At("MagnifierPanel/Panel/Magnifier/ContextPanel/NPC/ScrollView/Panel");
        Assert.NotNull(tables.Find($"{table}"));
        Scene.PostRemove(table);
        // The row is looked up again only after a moment, because the removal need not reach the
        // list at once.
        Pass(0.1);
        Assert.Null(tables.Find($"{table}"));
    }

    [Fact]
    public void The_rank_button_opens_the_ranking_of_the_league()
    {
        // Unlike the stubs, these are complete sample scripts, so the rows checked below are built
        // by Lua.
        UseSampleScripts("ui/GuildPanel/CopyMapRankPanel.lua", "core/Text.lua", "core/Widgets.lua");
        Kind(EMapAI.ImmortalLeague);
        Arrive();
        Assert.False(Shows(Base + "TheOmenBoss"));
        var rival = Stranger(70, 12, 10);
        (rival.Name, rival.Level) = ("Bran", 9);
        Tap(Base + "Rank");
        Assert.Equal("1 | Bran | Lv.9 | 2 | Ilka | Lv.5", Line("CopyMapRankPanel/Box/Rows"));
    }

    [Theory]
    [InlineData(true, "assist;")]
    [InlineData(false, "")]
    public void Only_the_leader_buys_courage_for_the_helpers(bool leads, string calls)
    {
        // C# would write a bool as True, which Lua reads as an undefined variable and so as nil;
        // hence the lower-case words.
        Script($"DemonSquareManager = {{ CheckIsLeader = function() return {(leads ? "true" : "false")} end }}");
        Kind(EMapAI.Team, "InspireConsume", "1 1 1 1 5");
        Arrive();
        Assert.False(Shows(Base + "Btn_AssistInspire"));
        // The button was hidden without anyone in mirrorPlayers. The player added here is noticed
        // when the panel is built again, which is why Uninitialize and Initialize follow.
        Scene.mirrorPlayers.Add(Stranger(70, 12, 10));
        Manager.Uninitialize();
        Pass(0.2);
        Manager.Initialize();
        Pass(4);
        // The list is emptied before the tap, so the button has to work from what was found during
        // initialization.
        Scene.mirrorPlayers.Clear();
        Tap(Base + "Btn_AssistInspire");
        Assert.Equal(calls, Global("calls"));
    }

    [Fact]
    public void Courage_shows_the_purchases_and_is_advertised_up_to_the_limit()
    {
        Table("BuffBase", "ID,AttrPara\n7001,0 3 1250 0\n7002,0 3 2000 0");
        // Commas separate the two columns and semicolons the entries within one, so way 1 belongs
        // to buff 7001 and way 2 to buff 7002.
        Kind(EMapAI.Team, "InspireConsume,InspireAttribute", "1 1 1 1 1; 2 1 1 1 1,7001; 7002");
        Arrive();
        // After the first purchase 1250 is shown as 12 percent; after the second, 1250 + 2000 =
        // 3250 is shown as 32. With both ways bought the tip disappears.
        foreach (var (way, percent, isAdvertised) in ((byte, int, bool)[])[(1, 12, true), (2, 32, false)])
        {
            Receive(new GS2U_dungeons_inspire_buy { m_objectId = Me.code, m_index = way });
            Assert.Equal($"{Say("BuffAttributeName3")}<color=#00ba09>+{percent}%</color>", Line(Base + "GuWuBtn/Text"));
            Assert.Equal(isAdvertised, Shows(Base + "GuWuBtn/Ts_Tips"));
        }
    }

    [Fact]
    public void The_guide_map_of_the_world_boss_shows_courage_last()
    {
        Kind(EMapAI.NormalMain, "InspireConsume", "1 1 1 1 5", BossGuide);
        Arrive();
        Pass(10);
        // After 10 seconds only the guard panel has been requested. The battle panel follows
        // within the next 22 seconds, and courage is noted last because only the tap requests it.
        Assert.Equal(("guard;", false), (Global("calls"), Shows(Base + "GuWuBtn")));
        Pass(22);
        Tap(Base + "GuWuBtn");
        Assert.Equal("guard;battle;shown;courage;", Global("calls"));
    }

    [Fact]
    public void The_guide_map_of_the_square_shows_the_potion_and_then_courage()
    {
        // On this map the guard panel is requested from another manager than on the boss map, so
        // the test adds its own stub.
        Script("DemonSquareManager = { OpenGuardPushItemPanel = function() calls = calls .. 'guard;' end }");
        ListenToGuides();
        Table("Task", "ID,type\n1,0");
        Kind(EMapAI.DemonSquare, "InspireConsume,UseExpWater", "1 1 1 1 5,1", SquareGuide);
        TaskManager.Create();
        // The accepted task has to be known before the player arrives, and TaskManager must exist
        // before it can receive the message.
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = 1 }] });
        Arrive();
        // The seconds add up to checks at 5, 20, 35 and 50. The first brings nothing, the second
        // the potion guide 1670, the third the guard panel and the last the courage guide 1680.
        foreach (var (seconds, guides, calls) in ((int, string, string)[])[(5, "", ""), (15, "1670;", ""), (15, "1670;", "guard;"),
            (15, "1670;1680;", "guard;")])
        {
            Pass(seconds);
            Assert.Equal((guides, calls), (Global("guides"), Global("calls")));
            // Which buttons are expected follows from the guides so far: the potion button comes
            // with the first guide, the courage button only with 1680.
            Assert.Equal((guides != "", guides.Contains("1680")), (Shows(Base + "Btn_AddExp"), Shows(Base + "GuWuBtn")));
            Assert.False(Shows(Base + "BaseButton"));
        }
        Assert.Equal(Say("BranchAuto3000"), Line(Base + "Btn_AddExp/btnName"));
    }

    [Theory]
    [InlineData(1, "101x2 118x30")]
    [InlineData(5, "1003x50 118x30")]
    [InlineData(11, "")]
    public void A_rank_in_heaven_has_the_rewards_of_all_its_rows(int rank, string expected)
    {
        Table("DungeonBaseNew", $"ID,MapID\n{Field},{Field}");
        // A rank row holds the first and last rank, a kind and its values. Kind 1 is an item with
        // its count, kind 2 turns currency 3 into item 1003, and kind 3 gives 30 of item 118. Rank
        // 5 lies outside 1 to 1 but inside 2 to 10 and 1 to 10, so it gets 1003x50 and 118x30;
        // rank 11 matches no row and gets an empty list. The kill award has no ranks and starts
        // with the kind.
        Table("HeavenBase", $"ID,BossKillAward,BossRankAward\n{Field},1 102 1,1 1 1 101 2; 2 10 2 3 50; 1 10 3 30");
        Arrive();
        Assert.Equal(expected, string.Join(' ', BattleUIManager.GetHeavenRankItem(rank)!.Select(cell => $"{cell.m_id}x{cell.m_count}")));
        Assert.Equal(102, Assert.Single(BattleUIManager.GetHeavenKillItem()!).m_id);
    }

    [Fact]
    public void A_panel_shows_the_player_s_model_with_its_equipment()
    {
        Arrive();
        (Me.EquipmentWeaponId, Me.EquipmentWeaponLevel) = (7, 3);
        // The weapon is set on the player beforehand, so equal values show that the figure takes
        // over the equipment worn when it is created.
        var figure = Panel.CreateLocalPatternPlayer(2, Panel.Transform)!;
        Assert.Equal((Me.dataId, Me.QualityId, 7, 3, LayerUtils.UI3D),
            (figure.dataId, figure.QualityId, (int)figure.EquipmentWeaponId, (int)figure.EquipmentWeaponLevel, figure.Layer));
        Assert.Same(Panel.Transform, figure.gameObject!.Transform.Parent);
    }

    [Fact]
    public void Rewards_list_money_before_items()
    {
        // Money of type 3 becomes item 1003 without a database id, while a demonItem keeps its
        // own. The second call shows that the money list may be null and that an itemInfo ends up
        // with database id 0.
        var cells = BattleUIScene.GetUIItem([new() { m_type = 3, m_amount = 50 }], [new demonItem { m_itemID = 101, m_num = 2, m_itemDBID = 77 }]);
        cells.AddRange(BattleUIScene.GetUIItem(null, [new itemInfo { m_itemID = 102, m_count = 4 }]));
        Assert.Equal([(1003, 50, 0ul), (101, 2, 77ul), (102, 4, 0ul)], cells.Select(cell => (cell.m_id, cell.m_count, cell.m_dbID)));
    }

    [Theory]
    [InlineData(3, "TY_level02")]
    [InlineData(4, "TY_level03")]
    [InlineData(15, "TY_level04")]
    [InlineData(16, "TY_level05")]
    [InlineData(5, null)]
    public void Items_for_pets_and_mounts_show_their_rarity(int type, string? mark)
    {
        // The type decides which id leads to the rarity. Type 3 finds pet 8 through UseParam3,
        // rarity 1; type 4 finds pet 7 through UseParam1, rarity 2; type 15 finds the mount with
        // the item's own id 101, rarity 3; type 16 finds mount 7 through UseParam1, rarity 4. The
        // number in the sprite's name is one higher than the rarity.
        Table("Item", $"ID,ItemType,Character,IconPath,UseParam1,UseParam3\n101,{type},1,sword,7,8");
        Table("PetBase", "ID,RareType\n8,1\n7,2");
        Table("MountBaseNew", "ID,RareType\n101,3\n7,4");
        Arrive();
        var cell = Widget("Cell", Panel.Transform);
        var piece = Widget("Piece", cell.Transform).Add<Image>();
        // Starts hidden, so that a visible mark can only come from FillItem and type 5 is seen to
        // leave it off.
        piece.GameObject.SetActive(false);
        BattleUIScene.FillItem(cell, 1, ItemData.Get(101)!);
        Assert.Equal(mark, piece.IsActiveAndEnabled ? piece.Sprite!.Name.Split('/')[^1] : null);
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(99999, "x99999")]
    [InlineData(123456, "x12{0}")]
    public void A_cell_shows_its_item_and_how_many(int count, string text)
    {
        Table("Item", "ID,Name,ItemType,Character,IconPath\n101,ItemSword,5,1,sword");
        Arrive();
        var template = Widget("Cell", Panel.Transform);
        Widget("Image2", template.Transform).Add<RawImage>();
        Widget("Count", template.Transform).Add<Text>();
        Widget("LockImage", template.Transform);
        var cell = BattleUIScene.FillGridList(template, Panel.Transform, count, ItemData.Get(101)!).Transform;
        // From the third case on the number is shortened: 123456 / 10000 gives 12, followed by the
        // localized unit that replaces the placeholder. The other texts have no placeholder and
        // pass through Format unchanged.
        Assert.Equal(string.Format(text, Say("AutoExport799")), cell.Find("Count")!.Get<Text>()!.Value);
        Assert.NotNull(cell.Find("Image2")!.Get<RawImage>()!.Picture);
        Assert.False(cell.Find("LockImage")!.GameObject.ActiveSelf);
    }

    [Fact]
    public void The_icon_of_a_buff_counts_down_and_disappears_with_it()
    {
        Table("BuffBase", """
            ID,BUFF_ICON,BuffType,EffectType,TimePara,type,groupID,level,BodyScale,Transparency
            5001,blessing,0 0 0,0 0,3500 3500 1 3,1,1,1,10000,10000
            """);
        Arrive();
        var (template, grid) = (Widget("Buff", Panel.Transform), Widget("Grid", Panel.Transform).Transform);
        template.Add<Image>();
        Widget("Text", template.Transform).Add<Text>();
        Widget("Layout", template.Transform).Add<Text>();
        BuffManager.Instance.AddLocalBuff(Me.code, Me.code, 5001);
        var buff = Assert.Single(Me.BuffList);
        Panel.AddBuffItem(buff.m_instanceID, Me.code, 5001, BuffBaseData.Get(5001)!, template, grid);
        // 3500 milliseconds are shown as whole seconds, 3s; one second later 2.5 are left and the
        // icon shows 2s.
        Assert.Equal("3s", Line("BattleBasePanel/Grid"));

        Pass(1);
        buff.m_layoutNum = 2;
        // Changing the number of layers does not touch the icon by itself: UpdateBuffItem is
        // called for the layers, UpdateBuff for the remaining time.
        Panel.UpdateBuffItem(5001);
        Panel.UpdateBuff();
        Assert.Equal("2s | x2", Line("BattleBasePanel/Grid"));
        BuffManager.Instance.DeleteLocalBuff(Me.code, 5001);
        Pass(0.2);
        // The icon of a deleted buff is taken away by this update.
        Panel.UpdateBuff();
        Assert.Equal(0, grid.ChildCount);

        // There is room for six.
        for (var i = 0; i < 6; i++)
            Panel.AddBuffItem(buff.m_instanceID, Me.code, 5001, BuffBaseData.Get(5001)!, template, grid);
        // The six calls above name an instance that is already deleted and must not use up the
        // room, so the icon of this new buff still appears, and alone.
        BuffManager.Instance.AddLocalBuff(Me.code, Me.code, 5001);
        Panel.AddBuffItem(Assert.Single(Me.BuffList).m_instanceID, Me.code, 5001, BuffBaseData.Get(5001)!, template, grid);
        Assert.Equal("3s", Line("BattleBasePanel/Grid"));
    }

    /// <summary>
    /// Builds the smallest template a cell needs. The parent is set without keeping the world
    /// position, so the widget lies relative to its parent.
    /// </summary>
    private static GameObject Widget(string name, Transform parent)
    {
        var widget = new GameObject(name);
        widget.Add<RectTransform>().SetParent(parent, false);
        return widget;
    }
}
