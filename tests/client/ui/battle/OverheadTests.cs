/*
 * Checks what floats above characters, cars and dropped things: names, guilds, titles, health
 * bars, signs, faces and the numbers of a fight. The constructor writes the tables that the tests
 * draw on, and a test that needs another kind of map sets it before Arrive enters the map. Changes
 * are made on the entity or through HUDHelper, HUDManager and HUDSys; Pass then lets the displays
 * catch up before the visible graphics below the anchor are read.
 */
using HUD;
using HUD.NHUD;
using Mirad.Engine;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class OverheadTests : MapScreenTest
{
    private const string Anchor = "TextFollowPanel/Anchor", Words = Anchor + "/TextCanvas", Flying = Anchor + "/CombatValueCanvas";
    /// <summary>
    /// The types are combined from bits: Crit with 0x10 added is still a critical hit, but its text
    /// becomes "Heavy Critical".
    /// </summary>
    private const byte Hit = 1, Crit = 5, Cure = 0x40;

    public OverheadTests()
    {
        // Title 2 names 105 under NeverShow and title 1 names nothing there; the test of the
        // titles rests on this difference.
        Table("title", "ID,Name,Icon,MustShow,NeverShow\n1,MapCity,badge,0,\n2,MapTrial,badge,0,105");
        Table("Emoji", "ID,Effect,EffectTime\n1,UI/Fx_UI_AutoAttack,2000");
        Table("CarBase", "ID,Type,ModelBase,Scale,NameString\n1,1,11,100,MapCity");
        Table("Model", "ID,Model,ModelLow,Semidiameter\n11,Cars/Cart,Cars/Cart,1");
        Write("resources/Prefabs/Cars/Cart.tree.xml", "<Node/>");
    }

    /// <summary>
    /// Sorted by height from the bottom up, so the guild comes before the name that stands above
    /// it. Hidden and empty texts are left out by Seen.
    /// </summary>
    private static string[] Rows => [.. Seen<Text>(Words).OrderBy(text => text.Transform.LocalPosition.y).Select(text => text.Value)];

    private static bool HasSign(string unit) => Seen<Image>(Anchor).Exists(image => image.Name.StartsWith(unit));

    [Fact]
    public void A_player_shows_what_it_is_now()
    {
        Arrive();
        Assert.Equal(["Ilka"], Rows);
        Me.SetBaseProp(CharacterBaseAttribute.GuildTitle, 5u);
        Me.SetBaseProp(CharacterBaseAttribute.GuildName, "Owls");
        Me.SetBaseProp(CharacterBaseAttribute.DropOwn, 1u);
        // The bar is expected at 0.4, so these 400 points are measured against a maximum of 1000.
        Me.SetBattleHP(400, HPUpdateType.Normal);
        Pass(0.2);
        Assert.Equal(["<Owls>" + Say("GuildRank_Chairman"), "Ilka"], Rows);
        Assert.True(HasSign("DropOwnUnit"));
        Assert.Equal(0.4f, Seen<Image>(Anchor).Single(image => image.Name == "Bar").FillAmount);
    }

    [Fact]
    public void Showing_a_display_again_brings_back_nothing_that_is_not_there()
    {
        Arrive();
        var before = Seen<Graphic>(Anchor);
        HUDManager.Instance.EnableHUD(Me, false);
        Pass(0.1);
        Assert.Empty(Seen<Graphic>(Anchor));
        HUDManager.Instance.EnableHUD(Me, true);
        Pass(0.1);
        // The lists are compared element by element, so a part that was hidden before, such as an
        // empty row or an unused sign, would make them differ if it came back.
        Assert.Equal(before, Seen<Graphic>(Anchor));
    }

    [Theory]
    [InlineData(true, Hit, 120, "120")]
    [InlineData(false, Hit, 120, "-120")]
    [InlineData(true, Crit | 0x10, 7, "Heavy Critical 7")]
    [InlineData(true, Hit, 0, "")]
    [InlineData(true, Cure, 50, "")]        // it lacks nothing
    public void A_hit_flies_up_and_is_gone(bool own, byte type, uint amount, string expected)
    {
        Arrive();
        var wolf = Wolf(1, 11, 10);
        // The wolf has no display of its own yet, so the number has to appear without one.
        Assert.False(HUDSys.HasHUD(wolf));
        HUDHelper.SetCombatMsg(own ? Me : Wolf(2, 9, 10), wolf, type, amount);
        Pass(0.2);
        Assert.Equal(expected, Line(Flying));
        Pass(1.6);
        Assert.Equal("", Line(Flying));
    }

    [Fact]
    public void Numbers_that_come_together_make_room_for_each_other()
    {
        Arrive();
        var wolf = Wolf(1, 11, 10);
        // A wait of 0 runs no step, so the first three hits fall into the same one. The waits add
        // up to 0.4 seconds, short enough for the first number to be still in the air when the
        // heights are read.
        foreach (var (type, wait) in ((byte, double)[])[(Hit, 0), (Hit, 0), (Crit, 0.1), (Hit, 0.2), (Hit, 0.1)])
        {
            HUDHelper.SetCombatMsg(Me, wolf, type, 100);
            Pass(wait);
        }
        var heights = Seen<Text>(Flying).Select(text => text.Transform.LocalPosition.y).Order().ToList();
        Assert.Equal(5, heights.Count);
        // Neighbours in the sorted heights are paired, which gives four gaps for five numbers.
        Assert.All(heights.Zip(heights.Skip(1)), pair => Assert.True(pair.Second - pair.First > 25));
    }

    [Fact]
    public void A_film_of_a_skill_leaves_only_the_numbers()
    {
        Arrive();
        var wolf = Wolf(1, 11, 10);
        HUDHelper.EnableReforceCameraHUD([wolf.code], true);
        HUDHelper.SetCombatMsg(Me, wolf, Hit, 9);
        Pass(0.1);
        // The whole anchor is read here, not just the numbers, so a name that was still visible
        // would show up next to the 9.
        Assert.Equal("9", Line(Anchor));
        HUDHelper.EnableReforceCameraHUD([wolf.code], false);
        Pass(0.1);
        Assert.Contains("Ilka", Rows);
    }

    [Theory]
    [InlineData(EMapAI.Melee, 1u)]
    [InlineData(EMapAI.WildMap, 0u)]    // nobody makes faces here
    public void A_face_is_made_for_its_time(EMapAI kind, uint meanwhile)
    {
        Kind(kind);
        Arrive();
        Me.EmojiID = 1;
        // The face lasts 2000 milliseconds. It is looked at after 1.5 seconds and again after 2.5,
        // once before and once after its end.
        Pass(1.5);
        Assert.Equal(meanwhile, Me.EmojiID);
        Pass(1);
        Assert.Equal((0u, false), (Me.EmojiID, HasSign("DropOwnUnit")));
    }

    [Theory]
    [InlineData(1u, true)]
    [InlineData(2u, false)]
    public void A_title_is_left_out_on_maps_that_it_is_not_for(uint title, bool shown)
    {
        Arrive().SetBaseProp(CharacterBaseAttribute.AchiTitle, title);
        // The title is given after the player's display was built, so the display is reset before
        // it is read.
        HUDManager.Instance.ResetHUD(Me);
        Pass(0.1);
        Assert.Equal(shown, Line(Anchor).Contains(Say(shown ? "MapCity" : "MapTrial")));
    }

    private ConvoyCar CarOf(ulong host)
    {
        // The code serves as the id in the message and finds the finished car after a second. If
        // no car was built, the result is null despite the exclamation mark, and the caller fails
        // on it.
        var code = CharacterUtils.GenerateCode(1, ObjectType.Carrier);
        Receive(new GS2U_VehicleList
        {
            m_info_list = [new() { m_id = code, m_dataID = 1, m_x = 11, m_y = 10, m_owern_id = host, m_hp = 700, m_maxHp = 1000, m_move_speed = 100 }],
        });
        Pass(1);
        return (ConvoyCar)Scene.FindEntity(code)!;
    }

    [Fact]
    public void A_car_shows_its_name_and_health()
    {
        Arrive();
        // The car arrives with 700 of 1000 points. A bar of 0.3 shows that it follows the change
        // and does not keep the first value of 0.7.
        CarOf(77).SetBattleHP(300, HPUpdateType.Normal);
        Pass(0.2);
        Assert.Contains(Say("MapCity"), Line(Words));
        Assert.Contains(Seen<Image>(Anchor), image => image is { Name: "Bar", FillAmount: 0.3f });
    }

    [Theory]
    [InlineData(EMapAI.Arena3v3, true)]
    [InlineData(EMapAI.WildMap, false)]
    public void The_side_of_a_player_is_marked_where_sides_fight(EMapAI kind, bool marked)
    {
        Kind(kind);
        Arrive();
        // The mark is set on both kinds of map, so the kind alone decides whether it is shown.
        Stranger(42, 11, 10).SetBaseProp(CharacterBaseAttribute.CampMark, 1u);
        Pass(0.3);
        Assert.Equal(marked, HasSign("CampMarkUnit"));
    }

    [Fact]
    public void The_label_of_a_dropped_thing_goes_with_it()
    {
        Table("Item", "ID,Name\n9,MapCity");
        Arrive();
        var thing = new GameObject("Thing");
        thing.Transform.Position = Me.position;
        HUDSys.AddHUDItem(thing.Transform, 9, 5, 6);
        Pass(0.1);
        Assert.Contains(Say("MapCity") + "x5", Rows);
        // Only the thing is destroyed and HUDSys is not told, so the label has to notice by itself
        // that its owner is gone.
        EngineObject.Destroy(thing);
        Pass(0.2);
        Assert.Equal(["Ilka"], Rows);
    }
}
