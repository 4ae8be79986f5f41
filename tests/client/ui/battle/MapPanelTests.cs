/*
 * Drives the small map, the large map, the chart of the world, the tower's map and the list of
 * lines with simulated taps. A test first sets its tables and the kind of map, then arrives, taps,
 * lets time pass and checks where the player stands, which requests were sent or which text floats
 * up. OnMap turns a place of the field into a point of the screen, so that a tap on a map can be
 * compared with the walk it causes.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class MapPanelTests : MapScreenTest
{
    private const string Large = "WorldMapPanel/Panel", Box = Large + "/Panel/", WorldTab = Box + "ComUI_tabBarGroup_left/btn2";
    private const string Lines = "MapNamePanel/HuanXian";

    /// <summary>Where a place of the field, which is 20 metres wide, is on a map.</summary>
    private static Vector2 OnMap(string panel, float x, float z)
    {
        var picture = (RectTransform)At(panel + "/Panel/Panel/Map");
        // The place (15, 4) becomes the fractions 0.75 and 0.2 of the picture, counted from its
        // minimum corner. The camera of the panel's canvas then gives the screen point that Tap
        // expects.
        var place = picture.Rect.Min + picture.Rect.Size * new Vector2(x / 20, z / 20);
        return Canvas.Above(picture)!.ViewCamera!.WorldToScreen(picture.TransformPoint(place));
    }

    private static void StandsAt(float x, float z) => Assert.InRange(Vector2.Distance(Me.position2d, new(x, z)), 0, 0.6f);

    private void OpenLarge(int level = 5)
    {
        // The walk from the start at (10, 10) to (15, 4) is about 7.8 metres long and has to end
        // within the 4 seconds that the test waits.
        Arrive(level).SetBattleProp(CharacterBattleAttribute.Speed, 500L);
        Tap("MiniMapPanel/Panel", 1);
    }

    [Fact]
    public void A_tap_on_the_large_map_walks_there()
    {
        OpenLarge();
        Tap(OnMap("WorldMapPanel", 15, 4), 0.4);
        Assert.NotEmpty(Seen<Image>(Box + "Map/Point"));
        Pass(4);
        StandsAt(15, 4);
        Assert.Empty(Seen<Image>(Box + "Map/Point"));
        Assert.InRange(Vector2.Distance(OnScreen(At(Box + "Map/Self/Self")), OnMap("WorldMapPanel", 15, 4)), 0, 20);

        Tap(Box + "Close");
        Assert.False(Shows(Large));
    }

    [Fact]
    public void A_choice_in_the_list_walks_there()
    {
        // With two dollar signs only doubled braces are filled in, so {damaged} stays in the table
        // as an unreadable second entry. The list must still show the first one, which leads to x
        // 4 and z 16.
        Table("MapAutoMove", $$"""
            ID,BaseOpen,MapAutoLv,MapAutoMove
            {{Field}},1,1 1 4,"{1,31,4,16,1,1}|{damaged}"
            """);
        OpenLarge(level: 11);
        var entry = Assert.Single(Seen<Text>(Box + "CharacterType/0/View"));
        Assert.EndsWith(" Lv.8", entry.Value);
        Tap(OnScreen(entry.Transform), 4);
        StandsAt(4, 16);
    }

    [Fact]
    public void Marks_come_and_go_with_their_owners()
    {
        OpenLarge();
        // A mark moved to x 5000 or beyond counts as gone, even if its image is still active.
        int Marks() => Seen<Image>("MiniMapPanel/Panel/Panel/Map").Count(mark => mark.RectTransform.AnchoredPosition.x < 5000);
        var before = Marks();
        var wolf = Wolf(1, 5, 5);
        Assert.Equal(before + 1, Marks());
        Receive(new GS2U_ObjectHP { m_code = wolf.code, m_value = 0 });
        Receive(new GS2U_Dead { m_deadActorCode = wolf.code });
        Pass(3);
        Assert.Equal(before, Marks());
    }

    [Theory]
    [InlineData(1, 5, null)]
    [InlineData(0, 5, "cantJionThisMap")]
    [InlineData(1, 6, "joinMapLevelLimet")]
    public void The_chart_of_the_world_offers_the_way_to_another_map(int isOpen, int level, string? refusal)
    {
        // The player has level 5. A Level_min of 6 refuses the town by level, an EnterLimit of 0
        // refuses it whatever the level.
        Table("Mapsetting", $"""
            ID,Name,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,MiniMap,Level_min
            {Field},MapField,1,field,105,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,Textures/png/Maps/Field|0|0|65,
            {Town},MapCity,0,town,999,,,,,{level}
            """);
        Table("WorldMap", $"ID,Name,MapType,EnterLimit,ImagePosition\n{Town},MapCity,2,{isOpen},-120 10");
        OpenLarge();
        Tap(WorldTab);
        Tap(Box + $"World/Grid/{Town}");
        // The level is passed for both refusals, since string.Format ignores a value that the text
        // has no place for.
        Assert.Equal(refusal == null ? "" : Say(refusal, level), Floating);
        Assert.Equal(refusal == null, Shows("ExitBattlePanel/Panel/NormalExit"));
        if (refusal != null) return;

        Tap("ExitBattlePanel/Panel/NormalExit/Panel/bgBox/btnSite/Sure", 1);
        Assert.Equal((uint)Town, Assert.Single(Requests<U2GS_RequestEnterMap>()).m_mapDataID);
        Assert.False(Shows(Large));
    }

    [Fact]
    public void The_chart_of_the_world_is_closed_to_newcomers()
    {
        Settings("globalSetup", "WorldMap_Open,6");
        OpenLarge();
        Tap(WorldTab);
        Assert.Equal((Say("WorldMap_OpenDesc1", 6), false), (Floating, Shows(Box + "World")));
    }

    [Fact]
    public void The_map_of_the_tower_takes_a_double_tap()
    {
        Kind(EMapAI.Tower);
        Write("Scripts/ui/DemonicHuntingPanel/GhostBuildPanel.lua", "return {}");
        OpenLarge();
        var place = OnMap("GhostMapPanel", 15, 4);
        // Two seconds pass after this tap, too long for the next one to complete a double tap, so
        // the player has to stay at the start. The following two taps are 0.2 seconds apart.
        Tap(place, 2);
        StandsAt(10, 10);
        Tap(place, 0.2);
        Tap(place, 4);
        StandsAt(15, 4);
    }

    [Fact]
    public void The_name_of_the_map_lists_its_other_lines()
    {
        Arrive();
        Manager.SetLine(1);
        foreach (var chosen in (int[])[1, 0])
        {
            Tap(Lines);
            Assert.NotEmpty(Requests<U2GS_GetMapLineInfo>());
            Receive(new GS2U_GetMapLineInfoRet { m_line_list = [new() { m_line = 1 }, new() { m_line = 2 }, new() { m_line = 3, m_player_num = 50 }] });
            Pass(0.2);
            var entries = Seen<Text>(Lines + "/List");
            Assert.Equal(2, entries.Count);
            Tap(OnScreen(entries[chosen].Transform));
            if (chosen == 1) Assert.Equal(Say("SwitchingLine6"), Floating);
        }
        Assert.Equal(2, Assert.Single(Requests<U2GS_ChangeMapLine>()).m_line);
    }
}
