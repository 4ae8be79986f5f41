using Common;
using Mirad.Engine;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class BasePanelTests : MapScreenTest
{
    private const string Base = "BattleBasePanel/Panel/";
    private const int PvPLesson = 6, BossLesson = 9;

    public BasePanelTests() => Script("""
        told = ""
        local function note(word) return function() told = told .. word .. ";" end end
        TheOmenManager = { ShowTheOmenBossState = note "omen" }
        FBProg = { OpenAssistInspirePanel = note "assist", OpenInspirePanel_LocalMode = note "courage" }
        YanMoGuideManager = { OpenGuardPushItemPanel = note "guard", OpenBattlePanel = note "battle" }
        LocalModeInspireManager = { SetAlreadyShowGuwuBtn = note "shown" }
        """);

    private static BattleBasePanel Panel => (BattleBasePanel)UIManager.Instance.FindUISceneByName("BattleBasePanel")!;

    [Theory]
    [InlineData(EMapAI.TranslateTheOmen, 0)]
    [InlineData(EMapAI.NormalMain, PvPLesson)]
    public void The_omen_button_asks_the_scripts_for_the_bosses(EMapAI kind, int variant)
    {
        Kind(kind, variant: variant);
        Arrive();
        Assert.False(Shows(Base + "Rank"));
        Tap(Base + "TheOmenBoss");
        Assert.Equal("omen;", Global("told"));
    }

    [Fact]
    public void The_rank_button_opens_the_ranking_of_the_league()
    {
        Write("Scripts/ui/GuildPanel/CopyMapRankPanel.lua", "told = 'rank'\nreturn {}");
        Write("resources/CopyMapRankPanel.ui.xml", """<Node a="fill"/>""");
        PackagedResources.Refresh();
        Kind(EMapAI.ImmortalLeague);
        Arrive();
        Assert.False(Shows(Base + "TheOmenBoss"));
        Tap(Base + "Rank");
        Assert.Equal("rank", Global("told"));
    }

    [Theory]
    [InlineData(true, "assist;")]
    [InlineData(false, "")]
    public void Only_the_leader_buys_courage_for_the_helpers(bool leads, string told)
    {
        Script($"DemonSquareManager = {{ CheckIsLeader = function() return {(leads ? "true" : "false")} end }}");
        Kind(EMapAI.Team, "InspireConsume", "1 1 1 1 5");
        Arrive();
        Assert.False(Shows(Base + "Btn_AssistInspire"));
        Scene.mirrorPlayers.Add(Stranger(70, 12, 10));
        Manager.Uninitialize();
        Pass(0.2);
        Manager.Initialize();
        Pass(4);
        Scene.mirrorPlayers.Clear();
        Tap(Base + "Btn_AssistInspire");
        Assert.Equal(told, Global("told"));
    }

    [Fact]
    public void The_lesson_of_the_world_boss_brings_out_courage_last()
    {
        Kind(EMapAI.NormalMain, "InspireConsume", "1 1 1 1 5", BossLesson);
        Arrive();
        Pass(10);
        Assert.Equal(("guard;", false), (Global("told"), Shows(Base + "GuWuBtn")));
        Pass(22);
        Tap(Base + "GuWuBtn");
        Assert.Equal("guard;battle;shown;courage;", Global("told"));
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
        Assert.Equal(string.Format(text, Say("AutoExport799")), cell.Find("Count")!.Get<Text>()!.Value);
        Assert.NotNull(cell.Find("Image2")!.Get<RawImage>()!.Picture);
        Assert.False(cell.Find("LockImage")!.GameObject.ActiveSelf);
    }

    [Fact]
    public void The_icon_of_a_buff_counts_down_and_goes_with_it()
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
        Assert.Equal("3s", Line("BattleBasePanel/Grid"));

        Pass(1);
        buff.m_layoutNum = 2;
        Panel.UpdateBuffItem(5001);
        Panel.UpdateBuff();
        Assert.Equal("2s | x2", Line("BattleBasePanel/Grid"));
        BuffManager.Instance.DeleteLocalBuff(Me.code, 5001);
        Pass(0.2);
        Panel.UpdateBuff();
        Assert.Equal(0, grid.ChildCount);
    }

    private static GameObject Widget(string name, Transform parent)
    {
        var widget = new GameObject(name);
        widget.Add<RectTransform>().SetParent(parent, false);
        return widget;
    }
}
