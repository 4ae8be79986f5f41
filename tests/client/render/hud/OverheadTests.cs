/*
 * Checks what is drawn over the heads of players, monsters, cars, tombs and dropped things: names,
 * titles, bars, badges, faces and flying combat numbers. The constructor writes tables that the
 * tests share; a test may add tables or map settings, which it does before it calls Arrive to
 * enter the map. It then changes an entity or hands in a server message, lets time run with Pass,
 * and reads back the texts and images under the follow panel. A few tests skip the entities and
 * drive a display, badge or number directly. The helpers Rows, Sign, HasSign, Row and LiesOn query
 * the live screen at each call, so a result kept from before a Pass does not follow later changes.
 */
using HUD;
using HUD.NHUD;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using UniCinematic;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class OverheadTests : MapScreenTest
{
    /// <summary>
    /// Words holds the standing rows and Flying the combat numbers. Both lie under Anchor, so a
    /// query on Anchor alone finds texts of either kind.
    /// </summary>
    private const string Anchor = "TextFollowPanel/Anchor", Words = Anchor + "/TextCanvas", Flying = Anchor + "/CombatValueCanvas";
    /// <summary>
    /// These are passed as the type byte of SetCombatMsg. Bits can be joined: Crit | 0x10 is 0x15
    /// and is expected to read "Heavy Critical".
    /// </summary>
    private const byte Hit = 1, Crit = 5, Cure = 0x40;

    /// <summary>
    /// xUnit builds a new instance for each test case, so these tables are written again before
    /// every one of them.
    /// </summary>
    public OverheadTests()
    {
        // The two titles differ in name and in NeverShow. The title tests count on the 105 there
        // to have title 2 left out on the sample map while title 1 is shown.
        Table("title", "ID,Name,Icon,MustShow,NeverShow\n1,MapCity,badge,0,\n2,MapTrial,badge,0,105");
        // EffectTime is in milliseconds: the face tests find the face still there after 1.5
        // seconds and gone after 2.5.
        Table("Emoji", "ID,Effect,EffectTime\n1,UI/Fx_UI_AutoAttack,2000");
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        // ModelBase 11 leads to row 11 of Model, whose path Cars/Cart is the prefab written
        // further down. The three must stay in step.
        Table("CarBase", "ID,Type,ModelBase,Scale,NameString\n1,1,11,100,MapCity");
        Table("Model", "ID,Model,ModelLow,Semidiameter\n11,Cars/Cart,Cars/Cart,1");
        Table("Dungeon_machine", "ID,Name,Type,Model,Scale,Hp\n1,MapCity,13,Cars/Cart,10000,1");
        Write("resources/Prefabs/Cars/Cart.tree.xml", "<Node/>");
        // Has to follow the write, so that the cart is already on disk when the resources are
        // looked through again.
        PackagedResources.Refresh();
    }

    /// <summary>
    /// Sorted by height, lowest first, so the expected arrays read from bottom to top: a guild line
    /// listed before "Ilka" stands beneath the name.
    /// </summary>
    private static string[] Rows => [.. Seen<Text>(Words).OrderBy(text => text.Transform.LocalPosition.y).Select(text => text.Value)];

    /// <summary>
    /// Matches the start of the image's name, and Single throws when no image or more than one
    /// fits. Use HasSign where the sign may be missing.
    /// </summary>
    private static Image Sign(string unit) => Seen<Image>(Anchor).Single(image => image.Name.StartsWith(unit));

    private static bool HasSign(string unit) => Seen<Image>(Anchor).Exists(image => image.Name.StartsWith(unit));

    /// <summary>
    /// Starts from a bare name and adds attributes one by one, so each new row or sign can only
    /// come from the change. 400 hit points must fill the bar to 0.4, which fits a maximum of 1000.
    /// </summary>
    [Fact]
    public void A_player_shows_what_it_is_now()
    {
        Arrive();
        Assert.Equal(["Ilka"], Rows);
        Me.SetBaseProp(CharacterBaseAttribute.GuildTitle, 5u);
        Me.SetBaseProp(CharacterBaseAttribute.GuildName, "Owls");
        Me.SetBaseProp(CharacterBaseAttribute.DropOwn, 1u);
        Me.SetBattleHP(400, HPUpdateType.Normal);
        Pass(0.2);
        Assert.Equal(["<Owls>" + Say("GuildRank_Chairman"), "Ilka"], Rows);
        Assert.True(HasSign("DropOwnUnit"));
        Assert.Equal(0.4f, Seen<Image>(Anchor).Single(image => image.Name == "Bar").FillAmount);
    }

    /// <summary>
    /// Compares the whole list of graphics, not just the name, so a sign or bar that was off before
    /// would be noticed if showing the display switched it on.
    /// </summary>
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
        Assert.Equal(before, Seen<Graphic>(Anchor));
    }

    /// <summary>
    /// The player's own hit reads "120", the same hit by another wolf "-120". An amount of 0 gives
    /// no text, nor does a cure on a wolf at full health. A number must be readable after 0.2
    /// seconds and gone after 1.8.
    /// </summary>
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
        // The wolf has no display of its own at this point, so the number has to fly without one.
        Assert.False(HUDSys.HasHUD(wolf));
        // The first argument strikes and the second is struck; the number appears over the second.
        HUDHelper.SetCombatMsg(own ? Me : Wolf(2, 9, 10), wolf, type, amount);
        Pass(0.2);
        Assert.Equal(expected, Line(Flying));
        Pass(1.6);
        Assert.Equal("", Line(Flying));
    }

    [Fact]
    public void A_number_without_a_way_aside_flies_straight_up()
    {
        Arrive();
        // Only the second curve changes, from 0 to 1 within 0.8 seconds; the other three are flat.
        // The check at 0.2 seconds thus falls a quarter of the way along it.
        GameConfigManager.Instance.m_hudFontCurves_1 = [Curve.Constant(0), Curve.Linear((0, 0), (0.8f, 1)), Curve.Constant(1), Curve.Constant(1)];
        HUDHelper.SetCombatMsg(Me, Wolf(1, 11, 10), Hit, 120);
        Pass(0.2);
        Assert.Equal("120", Line(Flying));
    }

    /// <summary>
    /// The waits cover both kinds of crowding: the first three numbers come with no time between
    /// them, the last two while earlier ones are still in flight. All five must still be there
    /// after 0.4 seconds in total, and once sorted by height each must lie more than 25 above the
    /// one before.
    /// </summary>
    [Fact]
    public void Numbers_that_come_together_make_room_for_each_other()
    {
        Arrive();
        var wolf = Wolf(1, 11, 10);
        foreach (var (type, wait) in ((byte, double)[])[(Hit, 0), (Hit, 0), (Crit, 0.1), (Hit, 0.2), (Hit, 0.1)])
        {
            HUDHelper.SetCombatMsg(Me, wolf, type, 100);
            Pass(wait);
        }
        var heights = Seen<Text>(Flying).Select(text => text.Transform.LocalPosition.y).Order().ToList();
        Assert.Equal(5, heights.Count);
        Assert.All(heights.Zip(heights.Skip(1)), pair => Assert.True(pair.Second - pair.First > 25));
    }

    /// <summary>
    /// Only the wolf's code is handed over, yet the player's name must vanish as well: the text
    /// under the whole Anchor is just "9". Ending the mode with the same code brings the name back.
    /// </summary>
    [Fact]
    public void A_cinematic_of_a_skill_leaves_only_the_numbers()
    {
        Arrive();
        var wolf = Wolf(1, 11, 10);
        HUDHelper.EnableReforceCameraHUD([wolf.code], true);
        HUDHelper.SetCombatMsg(Me, wolf, Hit, 9);
        Pass(0.1);
        Assert.Equal("9", Line(Anchor));
        HUDHelper.EnableReforceCameraHUD([wolf.code], false);
        Pass(0.1);
        Assert.Contains("Ilka", Rows);
    }

    /// <summary>
    /// The friend, put in camp 1, plays the cinematic's actor, while the second wolf is left with
    /// the default camp. After the first update the graphics must differ from those before; after
    /// the later one exactly the same list must be back.
    /// </summary>
    [Fact]
    public void A_cinematic_that_hides_the_monsters_gives_their_names_back()
    {
        Arrive();
        var friend = Wolf(1, 11, 10, camp: 1);
        Wolf(2, 9, 10);
        Pass(0.2);
        var before = Seen<Graphic>(Anchor);
        var cinematic = new PrivateCinematic(friend);
        cinematic.LoadCinematic(CinematicTest.Cinematic("entrance", "clip Enter\nactor Me self\n0 hide on 2\ncamera\n5 place 0 1 4"));
        cinematic.InitCinematic("Enter", null, null, true);
        cinematic.StartCinematic(-1, true);
        cinematic.UpdateCinematic(3);
        Pass(0.1);
        Assert.NotEqual(before, Seen<Graphic>(Anchor));
        cinematic.UpdateCinematic(9);
        Pass(0.1);
        Assert.Equal(before, Seen<Graphic>(Anchor));
    }

    /// <summary>
    /// The face lasts 2 seconds. At 1.5 seconds the melee map still has EmojiID 1, whereas the open
    /// map has already put it back to 0. At 2.5 seconds both are at 0, and no drop sign may have
    /// been left behind.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.Melee, 1u)]
    [InlineData(EMapAI.WildMap, 0u)]    // nobody makes faces here
    public void A_face_is_made_for_its_time(EMapAI kind, uint meanwhile)
    {
        Kind(kind);
        Arrive();
        Me.EmojiID = 1;
        Pass(1.5);
        Assert.Equal(meanwhile, Me.EmojiID);
        Pass(1);
        Assert.Equal((0u, false), (Me.EmojiID, HasSign("DropOwnUnit")));
    }

    /// <summary>
    /// The reset comes at 0.5 seconds, far short of the face's 2 seconds, so the 0 read shortly
    /// after can only come from the reset and not from the time running out.
    /// </summary>
    [Fact]
    public void A_face_that_is_cut_short_can_be_made_again()
    {
        Kind(EMapAI.Melee);
        Arrive();
        Me.EmojiID = 1;
        Pass(0.5);
        HUDManager.Instance.ResetHUD(Me);
        Pass(0.1);
        Assert.Equal(0u, Me.EmojiID);
    }

    /// <summary>
    /// CorpseRemain is set for the map so that the dead player is still around when the guild teams
    /// change. That change refreshes displays and must pass the fallen by; only the message of
    /// rebirth gives the display back.
    /// </summary>
    [Fact]
    public void A_change_of_sides_brings_no_name_back_over_the_fallen()
    {
        Kind(EMapAI.WildMap, "CorpseRemain", "1");
        Arrive();
        var other = Stranger(42, 11, 10);
        Receive(new GS2U_Dead { m_deadActorCode = other.code });
        Pass(3);
        Assert.False(HUDSys.HasHUD(other));
        Scene.OnGuildTeamChanged();
        Pass(0.5);
        Assert.False(HUDSys.HasHUD(other));
        Receive(new GS2U_PlayerRebornResult { m_playerID = other.code, m_x = 12, m_y = 12 });
        Pass(0.2);
        Assert.True(HUDSys.HasHUD(other));
    }

    [Fact]
    public void Who_lies_dead_when_it_comes_into_view_has_no_name_until_it_is_revived()
    {
        Kind(EMapAI.WildMap, "CorpseRemain", "1");
        Arrive();
        var code = CharacterUtils.GenerateCode(42, ObjectType.Player);
        // m_hp is left out and therefore 0 against a maximum of 1000, which is what makes this
        // player arrive dead.
        Receive(new GS2U_PlayerList { m_info_list = [new() { m_id = code, m_career = 1, m_name = "Bo", m_x = 11, m_y = 10, m_maxhp = 1000 }] });
        Pass(0.3);
        Assert.Equal(["Ilka"], Rows);
        Receive(new GS2U_PlayerRebornResult { m_playerID = code, m_x = 11, m_y = 10 });
        Pass(0.3);
        // Sorted by text here, not by height, so it does not matter which of the two names stands
        // higher on the screen.
        Assert.Equal(["Bo", "Ilka"], Rows.Order());
    }

    [Theory, InlineData("True", true), InlineData("False", false)]
    public void A_person_whom_the_map_keeps_hidden_has_no_name(string isActive, bool isNamed)
    {
        // The person's name key is MapCity, which is what the check looks for among the rows.
        // Table and map text must both exist before Arrive loads the map.
        Table("Npc", "ID,name,type,modelid,multiple\n1,MapCity,1,11,100");
        Map("field", MapText.Element("NpcStub", "Keeper", 11, 10, MapText.Number("m_id", 1) + MapText.Number("m_dataId", 1)
            + $"""<m_isActive type="Atom" valueType="System.Boolean" value="{isActive}"/>"""));
        Arrive();
        Assert.Equal(isNamed, Rows.Contains(Say("MapCity")));
    }

    [Fact]
    public void Who_is_left_out_of_a_photo_has_no_name_in_it()
    {
        Arrive();
        Stranger(42, 11, 10).Name = "Bo";
        // The first true shows that allowing what is already allowed changes nothing; the last
        // shows that the name returns after it was hidden.
        foreach (var isIn in (bool[])[true, false, true])
        {
            Scene.PhotoSetting(GameSceneManager.OtherPlayersIndex, isIn);
            Pass(0.1);
            Assert.Equal(isIn, Rows.Contains("Bo"));
        }
    }

    /// <summary>
    /// The order is the point: the player is queued, the map's entities are unloaded, and only then
    /// is the queue worked off. An entry that has lost its place in the scene must not be given a
    /// display.
    /// </summary>
    [Fact]
    public void Who_waits_for_a_new_display_when_the_map_is_left_gets_none()
    {
        Arrive();
        var other = Stranger(42, 11, 10);
        HUDManager.Instance.AddHudChangedCharacters(other);
        Scene.UnloadSceneEntitys();
        HUDManager.Instance.HandleHudChangedCharacters();
        Assert.False(HUDSys.HasHUD(other));
    }

    /// <summary>
    /// Here the title is set first and the reset then builds the display with it. Title 1 is looked
    /// for as MapCity and title 2 as MapTrial, so each case checks its own name.
    /// </summary>
    [Theory]
    [InlineData(1u, true)]
    [InlineData(2u, false)]
    public void A_title_is_left_out_on_maps_that_it_is_not_for(uint title, bool shown)
    {
        Arrive().SetBaseProp(CharacterBaseAttribute.AchiTitle, title);
        HUDManager.Instance.ResetHUD(Me);
        Pass(0.1);
        Assert.Equal(shown, Line(Anchor).Contains(Say(shown ? "MapCity" : "MapTrial")));
    }

    /// <summary>
    /// The counterpart with the display already built: the title arrives as a change of an
    /// attribute. The later change of Vip touches the display once more and must not bring a
    /// forbidden title back.
    /// </summary>
    [Theory]
    [InlineData(1u, true)]
    [InlineData(2u, false)]
    public void A_title_that_is_put_on_later_follows_the_map_too(uint title, bool shown)
    {
        Arrive();
        HUDManager.Instance.ResetHUD(Me);
        Me.SetBaseProp(CharacterBaseAttribute.AchiTitle, title);
        Pass(0.1);
        Assert.Equal(shown, Line(Anchor).Contains(Say(shown ? "MapCity" : "MapTrial")));
        Me.SetBaseProp(CharacterBaseAttribute.Vip, 1u);
        Pass(0.1);
        Assert.Equal(shown, Line(Anchor).Contains(Say(shown ? "MapCity" : "MapTrial")));
    }

    /// <summary>
    /// Call Arrive first. The car is sent as a server message and looked up a second later. Its id
    /// is fixed at 1, so a second call in one test would use the same code again. The given host
    /// becomes the owner, and the maximum of 1000 is what the bar is measured against.
    /// </summary>
    private ConvoyCar CarOf(ulong host)
    {
        var code = CharacterUtils.GenerateCode(1, ObjectType.Carrier);
        Receive(new GS2U_VehicleList
        {
            m_info_list = [new() { m_id = code, m_dataID = 1, m_x = 11, m_y = 10, m_owern_id = host, m_hp = 700, m_maxHp = 1000,
                m_move_speed = 100 }],
        });
        Pass(1);
        return (ConvoyCar)Scene.FindEntity(code)!;
    }

    /// <summary>
    /// Nobody with the code 77 is brought into the scene, so name and bar must appear without the
    /// owner. 300 of 1000 gives 0.3, and the pattern asks for exactly that float.
    /// </summary>
    [Fact]
    public void A_car_shows_its_name_and_health()
    {
        Arrive();
        CarOf(77).SetBattleHP(300, HPUpdateType.Normal);
        Pass(0.2);
        Assert.Contains(Say("MapCity"), Line(Words));
        Assert.Contains(Seen<Image>(Anchor), image => image is { Name: "Bar", FillAmount: 0.3f });
    }

    /// <summary>
    /// The parade's cart is loaded directly and not by a message. An unchanged number of images
    /// proves that it brought neither bar nor sign.
    /// </summary>
    [Fact]
    public void A_cart_of_a_parade_only_has_a_name()
    {
        Arrive();
        var before = Seen<Image>(Anchor).Count;
        var code = CharacterUtils.GenerateCode(1, ObjectType.Carrier);
        HUDManager.Instance.ResetHUD(Scene.LoadWeddingCar(new() { m_id = code, m_dataId = 1, m_x = 11, m_z = 10 })!);
        Pass(0.3);
        Assert.Contains(Say("MapCity"), Rows);
        Assert.Equal(before, Seen<Image>(Anchor).Count);
    }

    /// <summary>
    /// The stranger enters already in the riding state, before its car exists. Queuing it for a new
    /// display, as a change of sides does, gives it a name for a while; when the car starts to
    /// move, the name must go again.
    /// </summary>
    [Fact]
    public void A_rider_who_changes_sides_loses_its_name_again_once_the_car_moves()
    {
        Arrive();
        var rider = Stranger(42, 11, 10, Player.DefaultOnCarrierAttributeState);
        Assert.True(rider.IsOnConvoyCar());
        var car = CarOf(rider.code);
        HUDManager.Instance.AddHudChangedCharacters(rider);
        Pass(0.5);
        Assert.True(HUDSys.HasHUD(rider));
        // The command only takes effect with the next updates, so the state is checked after a
        // short Pass and the name after a longer one.
        CarrierUtils.Write_MoveCmd(car, new Vector2(1, 0));
        Pass(0.1);
        Assert.IsType<SA_CarrierMove>(car.stateAutomat!.currentState);
        Pass(0.3);
        Assert.False(HUDSys.HasHUD(rider));
    }

    [Fact]
    public void Signs_stand_on_the_left_of_their_rows()
    {
        // Each piece of this setup feeds one of the signs: the script function and the
        // International row concern the flag, PetBase the pet's name, and BuffBase the blessing.
        Script("PlayerInfoManager = { IsOpenSelectCountry = function() return true end }");
        Table("International", "ID,smallPicture\n999,flag");
        Table("PetBase", "ID,Name,Model,BaseModel\n3,PetFox,11,11");
        Table("BuffBase", """
            ID,BUFF_ICON,IconVfxpriority,buffDescribeIsVisable,BuffType,EffectType,TimePara,type,groupID,level,BodyScale,Transparency
            5001,blessing,1 1,1,0 0 0,0 0,9000 9000 1 3,1,1,1,10000,10000
            """);
        Kind(EMapAI.WildMap, "Show", "1 1 1 1");
        Arrive().PetStar = 3;
        Me.CreatePet(3);
        Receive(new GS2U_AddBuff { m_actor_id = Me.code, m_id = 1, m_buff_data_id = 5001, m_allValidTime = 9 });
        Me.SetBaseProp(CharacterBaseAttribute.AchiTitle, 1u);
        Pass(0.5);
        StandsLeftOf("VIPUnit", Seen<Text>(Words).Single(text => text.Value == "Ilka" && text.Color == GameColorDefine.SelfName), 6);
        StandsLeftOf("PetStar", Seen<Text>(Words).Single(text => text.Value == Say("PetFox")), 0);
        Assert.True(HasSign("BuffUnit"));

        // Works out where the sign should be from the row's own place: half the text's width plus
        // the gap to the left, half the row's height up. A text 60 wide in a row 20 high with a
        // gap of 6 puts it at (-36, +10) from the row. The width is that of the text, not of its
        // box, so a longer name pushes the sign further out.
        static void StandsLeftOf(string unit, Text row, float gap)
        {
            var wanted = row.Transform.LocalPosition + new Vector3(-row.PreferredWidth / 2 - gap, row.RectTransform.Rect.Height / 2, 0);
            Assert.InRange(Vector3.Distance(wanted, Sign(unit).Transform.LocalPosition), 0, 0.1f);
        }
    }

    /// <summary>
    /// Each step lasts 3 seconds. While the state is 1, marriage, guild and marriage line follow
    /// each other, although the same value is set anew each time. With 0 the guild line must hold
    /// for two steps running. There are always two rows: the name and one of the lines.
    /// </summary>
    [Fact]
    public void Guild_and_marriage_take_turns_until_a_divorce()
    {
        Arrive();
        Me.SetBaseProp(CharacterBaseAttribute.GuildTitle, 5u);
        Me.SetBaseProp(CharacterBaseAttribute.GuildName, "Owls");
        Me.SetBaseProp(CharacterBaseAttribute.WeddingPlayerName, "Ob");
        var guild = "<Owls>" + Say("GuildRank_Chairman");
        foreach (var (state, isGuild) in (ReadOnlySpan<(uint, bool)>)[(1, false), (1, true), (1, false), (0, true), (0, true)])
        {
            Me.SetBaseProp(CharacterBaseAttribute.WeddingState, state);
            Pass(3);
            Assert.Equal((2, isGuild), (Rows.Length, Rows.Contains(guild)));
        }
    }

    /// <summary>
    /// The setting is on before the pet is made, and a change of clothes must not let the name slip
    /// out. Once the setting is off the name appears. A jump of the player then takes it away for a
    /// moment: it is missing after half a second and back 4 seconds later.
    /// </summary>
    [Fact]
    public void A_pet_that_its_player_has_hidden_has_no_name_either()
    {
        Table("PetBase", "ID,Name,Model,BaseModel\n3,PetFox,11,11");
        Kind(EMapAI.WildMap, "Show", "1 1 1 1");
        Arrive();
        GameSettingManager.Instance.HideSelfPet = true;
        Me.CreatePet(3);
        Pass(1);
        Assert.Equal(["Ilka"], Rows);
        Me.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 11f);
        Pass(1);
        Assert.Equal(["Ilka"], Rows);
        GameSettingManager.Instance.HideSelfPet = false;
        Pass(1);
        Assert.Contains(Say("PetFox"), Rows);
        Me.JumpTo(new Vector3(18, 0, 10));
        Pass(0.5);
        Assert.DoesNotContain(Say("PetFox"), Rows);
        Pass(4);
        Assert.Contains(Say("PetFox"), Rows);
    }

    /// <summary>
    /// The striker decides the look of the text, and for a relic the element of its table row
    /// decides the tint. A critical hit overrides both: the same relic then shows CritHit with the
    /// yellow sign. Exactly one text and one image may be flying.
    /// </summary>
    [Theory]
    [InlineData(false, Hit, "HeroHit", "TintOrange_Pet")]
    [InlineData(true, Hit, "HalidomHit", "TintBlue_Electric")]
    [InlineData(true, Crit, "CritHit", "Yellow_Electric")]
    public void The_hit_of_a_follower_bears_its_sign(bool byRelic, byte type, string look, string sign)
    {
        Table("PetBase", "ID,Model,BaseModel\n3,11,11");
        Table("HallowsBaseNew", "ID,Model,BaseModel,Element\n11,11,11,3");
        Kind(EMapAI.WildMap, "Show", "1 1 1 1");
        Arrive().CreatePet(3);
        Me.InitRelic([11], false);
        Pass(0.5);
        HUDHelper.SetCombatMsg(byRelic ? Me.Relics!.Shown : Me.Pet, Wolf(1, 13, 10), type, 75);
        Pass(0.2);
        Assert.StartsWith(look, Assert.Single(Seen<Text>(Flying)).Name);
        Assert.EndsWith(sign, Assert.Single(Seen<Image>(Flying)).Sprite!.Name);
    }

    /// <summary>
    /// The player is the one struck here, so the kind of damage alone picks the template, which is
    /// recognised by the start of the text object's name.
    /// </summary>
    [Theory]
    [InlineData(DamageType.Crit, "Hurt")]
    [InlineData(DamageType.Miss, "PlayerHit")]
    [InlineData(DamageType.AbsolutMiss, "BloodHit")]
    [InlineData(DamageType.DamageAbsorb, "ShieldWithstand")]
    public void A_hit_on_the_player_looks_like_what_it_was(DamageType type, string look)
    {
        Arrive();
        HUDHelper.SetCombatMsg(Wolf(1, 13, 10), Me, (byte)type, 75);
        Pass(0.2);
        Assert.StartsWith(look, Assert.Single(Seen<Text>(Flying)).Name);
    }

    /// <summary>
    /// animTime counts calls of Refrash here, not seconds. With 2, the first two calls leave the
    /// number visible and the third ends it and clears its alpha. It stays where it was pinned
    /// throughout, even when over.
    /// </summary>
    [Fact]
    public void A_number_that_counts_frames_stands_still_for_so_many()
    {
        var text = new GameObject("Number").Add<Text>();
        var number = new HUDCurveAnimFC(text, null) { animTime = 2 };
        number.Start(Arrive());
        number.Pin(new Vector3(5, 6, 0));
        foreach (var isOver in (bool[])[false, false, true])
        {
            number.Refrash();
            Assert.Equal((isOver, isOver ? 0 : 1, new Vector3(5, 6, 0)), (number.IsOver, text.Tint.a, text.Transform.LocalPosition));
        }
    }

    [Theory]
    [InlineData(2u, "melee_blue2")]
    [InlineData(3u, null)]      // its camp has no picture for that
    public void In_the_melee_a_mark_of_the_camp_takes_the_place_of_the_name(uint quality, string? mark)
    {
        // The second column is the camp and the third its pictures in order of quality. Camp 6
        // with quality 2 gets melee_blue2; quality 3 runs past the two entries and gives no mark,
        // yet the name stays away all the same.
        Settings("globalSetupText", "Melee_camp01tu,5,melee_red1|melee_red2\nMelee_camp03tu,6,melee_blue1|melee_blue2");
        Kind(EMapAI.Melee);
        Arrive().SetBaseProp(CharacterBaseAttribute.Camp, 6u);
        Me.SetBaseProp(CharacterBaseAttribute.MeleeQuality, quality);
        Pass(0.3);
        Assert.Empty(Rows);
        Assert.Equal(mark, HasSign("CampMarkUnit") ? Sign("CampMarkUnit").Sprite!.Name.Split('/')[^1] : null);
    }

    /// <summary>
    /// Call Arrive first. The tomb is loaded straight into the scene, and the cast fails the test
    /// if row 1 of Dungeon_machine yields another kind of entity.
    /// </summary>
    private BossCemetery Tomb()
    {
        var code = CharacterUtils.GenerateCode(5, ObjectType.MachineTrap);
        Scene.LoadMachineTrap(new LookInfoMachineTrap { m_id = code, m_dataID = 1, m_x = 12, m_y = 10, m_stat = 1, m_map_tomb = new() }, null);
        Pass(0.3);
        return (BossCemetery)Scene.FindEntity(code)!;
    }

    [Fact]
    public void A_tomb_shows_its_time_under_its_name_until_it_goes()
    {
        Arrive();
        var tomb = Tomb();
        (tomb.Name, tomb.HUDExtInfo) = ("Ashmane", "00:10");
        // A refresh with no time passed must already lay out both rows.
        HUDSys.Refrash(0);
        Assert.Equal(["00:10", "Ashmane"], Rows.Except(["Ilka"]));

        // A single line has its template's height, whatever its font.
        var height = Row("Ashmane").Transform.LocalPosition.y;
        // The larger font would push the name up if the height were taken from the text. Both
        // strings are then changed so that the rows are laid out anew.
        Row("00:10").Size = 40;
        (tomb.Name, tomb.HUDExtInfo) = ("Ashman", "00:09");
        Pass(0.2);
        Assert.Equal(height, Row("Ashman").Transform.LocalPosition.y, 0.5f);

        // With two lines the text is taller than its row, and the name has to move up so that its
        // lower line clears the time.
        tomb.Name = "Ashmane\nWon by Bo";
        Pass(0.2);
        LiesOn("00:09", tomb.Name);
        Scene.PostRemove(tomb.code);
        Pass(0.5);
        Assert.Equal(["Ilka"], Rows);
    }

    private static Text Row(string text) => Seen<Text>(Words).Single(row => row.Value == text);

    /// <summary>
    /// Checks that the upper text rests on the lower row. A text taller than its box spills half
    /// the excess out below, so that half is taken off. With the lower row at 100 and 24 high, its
    /// top is 124; an upper text of 48 in a box of 24 at 136 spills 12 and also reaches down to
    /// 124. Up to 5 of space is allowed, but hardly any overlap.
    /// </summary>
    private static void LiesOn(string below, string above)
    {
        var (lower, upper) = (Row(below), Row(above));
        var (low, high) = (lower.Transform.LocalPosition.y + lower.RectTransform.Rect.Height, upper.Transform.LocalPosition.y);
        Assert.InRange(high - (upper.PreferredHeight - upper.RectTransform.Rect.Height) / 2, low - 0.5f, low + 5);
    }

    /// <summary>
    /// The gate is loaded before the list of borders is known, so its name, which contains the
    /// server's name, can only be filled in when the message arrives.
    /// </summary>
    [Fact]
    public void A_gate_of_the_storm_city_is_named_when_its_borders_are_known()
    {
        MapId = GameSceneManager.StormDCMapId;
        Kind(EMapAI.MainCity);
        Table("Dungeon_Teleport", $"ID,Type,Range,Scale,ShowName,NamePositionY\n{GameSceneManager.FirstBorderGate},5,2,10000,1,2");
        Arrive();
        var code = CharacterUtils.GenerateCode(1, ObjectType.Teleporter);
        Scene.LoadTransferDoor(new() { m_id = code, m_dataId = GameSceneManager.FirstBorderGate, m_x = 11, m_z = 12 });
        Pass(0.3);
        Receive(new GS2U_dragon_city_info { m_border_list = [new() { m_server_id = 1, m_server_name = "S1" }] });
        Pass(0.3);
        Assert.Contains(Say("longchengbianjing01", "S1"), Rows);
    }

    /// <summary>
    /// The added line names the map whose id stands in AutoDungeonID. Setting 0 must remove it
    /// entirely, leaving nothing but the name under Anchor.
    /// </summary>
    [Fact]
    public void A_player_who_fights_a_dungeon_from_afar_says_which()
    {
        Kind(EMapAI.MainCity);
        Arrive().SetBaseProp(CharacterBaseAttribute.AutoDungeonID, (uint)Field);
        Pass(0.3);
        Assert.Contains(Say("Pressword1") + Say("MapField"), Line(Anchor));
        Me.SetBaseProp(CharacterBaseAttribute.AutoDungeonID, 0u);
        Pass(0.3);
        Assert.Equal("Ilka", Line(Anchor));
    }

    [Theory]
    [InlineData(7u, false, "V7", "vip_gold")]
    [InlineData(7u, true, "", null)]
    [InlineData(0u, false, "", null)]
    public void A_patron_has_a_badge_unless_it_hides_that(uint level, bool hides, string text, string? plate)
    {
        // The colour cell has two halves, for top and bottom. "255 0 0" is read as red; "1 2" has
        // too few numbers and gives white.
        Table("vipLevelNew", "ID,Background,Bgcolour\n7,Atlas00/vip_gold,255 0 0; 1 2");
        Arrive().SetBaseProp(CharacterBaseAttribute.Vip, level);
        Me.HudVipHide = hides;
        // Asked directly, without a Pass, because the text, colours and picture are worked out
        // from the player at the moment of the call. Level 0 and a hidden badge both give an empty
        // text, white and no picture.
        Assert.Equal(text, HUDResManager.GetVIPString(Me, out var top, out var bottom));
        Assert.Equal((text == "" ? Color.White : Color.Red, Color.White), (top, bottom));
        Assert.Equal(plate, HUDResManager.GetVIPSprite(Me)?.Name.Split('/')[^1]);
    }

    [Fact]
    public void A_frame_over_a_crowd_makes_no_garbage()
    {
        Arrive();
        var crowd = Enumerable.Range(50, 5).Select(id => Stranger(id, id - 42, 10)).ToArray();
        var wolf = Wolf(1, 11, 10);
        Tomb().Name = "Ashmane";
        // The first run is thrown away: it lets pools and caches fill up. Only the second has to
        // be free of allocations.
        Garbage();
        Assert.Equal(0, Garbage());

        long Garbage()
        {
            // The new number, the changed health and the Pass come before the counter is read, so
            // they may allocate. Just the ten frames of moving, refreshing and updating are
            // measured.
            HUDHelper.SetCombatMsg(Me, wolf, Crit, 120);
            foreach (var player in crowd) player.SetBattleHP(player.BattleHp - 100, HPUpdateType.Normal);
            Pass(0.1);
            // This counter only grows and covers this thread alone, so a collection in between
            // cannot hide an allocation.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < 10; frame++)
            {
                foreach (var player in crowd) player.SetPosition(player.position + Vector3.Forward * 0.1f, true);
                HUDSys.Refrash(0.02f);
                Manager.UpdateUI(0.02f);
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Fact]
    public void A_display_waits_twenty_seconds_for_its_next_host()
    {
        Arrive();
        var warehouse = HUDWarehouse.Instance;
        var first = warehouse.BorrowLabel(eHUDHostType.NPC);
        // Each repayment starts the wait afresh. After 19 seconds the same display is lent again,
        // which also takes it out for the second round; after 21 seconds a different one must
        // come.
        foreach (var (seconds, isKept) in ((double, bool)[])[(19, true), (21, false)])
        {
            warehouse.RepayHUDObject(first);
            Pass(seconds);
            Assert.Equal(isKept, warehouse.BorrowLabel(eHUDHostType.NPC) == first);
        }
    }

    /// <summary>
    /// The title is set before the name and still stands above it, so the element decides the order
    /// and not the call. At location 100 a filled name takes 24 and lifts the title to 124; an
    /// empty one takes no room and no longer counts as a row.
    /// </summary>
    [Fact]
    public void A_line_without_text_lets_the_ones_above_come_down()
    {
        Arrive();
        var display = HUDWarehouse.Instance.BorrowLabel(eHUDHostType.NPC)!;
        display.SetString("Keeper", Color.White, eHUDElementType.Title);
        foreach (var (name, height, rows) in ((string, float, int)[])[("Wen", 124, 2), ("", 100, 1)])
        {
            display.SetString(name, Color.White, eHUDElementType.Name);
            display.SetLocation(new Vector3(100, 100, 0));
            Assert.Equal((height, rows), (Seen<Text>(Words).Single(text => text.Value == "Keeper").Transform.LocalPosition.y, display.GetHUDCount()));
        }
    }

    [Fact]
    public void A_title_of_two_lines_lies_above_the_name()
    {
        Arrive();
        var display = HUDWarehouse.Instance.BorrowLabel(eHUDHostType.NPC)!;
        display.SetString("Wen", Color.White, eHUDElementType.Name);
        display.SetString("Keeper\nof the gate", Color.White, eHUDElementType.Title);
        display.SetLocation(new Vector3(100, 100, 0));
        LiesOn("Wen", "Keeper\nof the gate");
    }

    // What no sample's host has: a rank, the level beside a bar, and a text on the flag.
    [Theory]
    [InlineData(eHUDUnitType.Honour, eHUDElementType.Honour, null, 40)]
    [InlineData(eHUDUnitType.Level, eHUDElementType.Level, "7", 0)]
    [InlineData(eHUDUnitType.Vip, eHUDElementType.VIP, "V7", 40)]
    public void A_badge_shows_its_picture_and_text_beside_a_name(eHUDUnitType kind, eHUDElementType element, string? words, float pictureWidth)
    {
        Arrive();
        var badge = HUDUnit.Create(kind, HUDWarehouse.Instance.BorrowLabel(eHUDHostType.NPC)!)!;
        var picture = new Sprite(new Texture2D(40, 20), new Rect(0, 0, 40, 20), Vector2.Zero);
        // Both setters must return false: a badge refuses an element that is not its own.
        Assert.False(badge.SetString("7", Color.White, eHUDElementType.Name) || badge.SetInt(7, eHUDElementType.Name));
        switch (kind)
        {
            case eHUDUnitType.Honour: Assert.True(badge.SetSpriteWithMaterialParam(picture, 0, element, "", "")); break;
            case eHUDUnitType.Level: Assert.True(badge.SetInt(7, element)); break;
            default: Assert.True(badge.SetSprite(picture, element) && badge.SetString(words!, Color.White, element)); break;
        }
        badge.SetOffset(new Vector3(0, 30, 0));
        badge.RefreshSelf();
        badge.SetLocation(new Vector3(200, 200, 0));
        // The offset is added to the location: 200 and 30 give 230.
        Assert.Equal(new Vector3(200, 230, 0), badge.LocalPosition);
        // Where no words are expected, as for the rank, the badge must have no text at all.
        Assert.Equal(words, badge.UnitRoot!.GetInChildren<Text>()?.Value);
        if (pictureWidth > 0)
            Assert.Contains(badge.UnitRoot.GetAllInChildren<Image>(), image => image.Sprite == picture);
    }

    /// <summary>
    /// Walks the enum, so a kind added later is checked too unless it is named among the
    /// exceptions.
    /// </summary>
    [Fact]
    public void The_panel_has_a_template_for_every_piece() => Assert.All(
        Enum.GetValues<eHUDUnitType>().Except([eHUDUnitType.Undefine, eHUDUnitType.Num, eHUDUnitType.CombatUI, eHUDUnitType.HUDUnitRoot]),
        type => Assert.NotNull(HUDWarehouse.Instance.BorrowHUDUnit(type)));

    /// <summary>
    /// The same mark is set on the stranger in both cases; only the kind of map decides whether it
    /// is drawn.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.Arena3v3, true)]
    [InlineData(EMapAI.WildMap, false)]
    public void The_side_of_a_player_is_marked_where_sides_fight(EMapAI kind, bool marked)
    {
        Kind(kind);
        Arrive();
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
        // The camera still sees it in a cinematic.
        var eye = CameraManager.Instance.GetCinematicCamera(false)!;
        UIManager.Instance.SetCameraActive(UIManager.LayerUI_0, true);
        Pass(0.1);
        Assert.True(eye.IsActiveAndEnabled);
        Assert.Empty(Rows);
        CameraManager.Instance.ResetCinemaitcCamera();
        Me.SetFlag(ECharacterFlag.FaceToCamera, true);
        Pass(0.1);
        Assert.Empty(Rows);
        Me.SetFlag(ECharacterFlag.FaceToCamera, false);
        HUDHelper.EnableReforceCameraHUD([], true);
        Pass(0.1);
        Assert.Empty(Rows);
        HUDHelper.EnableReforceCameraHUD([], false);
        Pass(0.1);
        Assert.Contains(Say("MapCity") + "x5", Rows);
        // Nothing tells the display that the thing is gone; the label has to notice the destroyed
        // transform by itself.
        EngineObject.Destroy(thing);
        Pass(0.2);
        Assert.Equal(["Ilka"], Rows);
    }

    [Fact]
    public void Monsters_that_are_cleared_away_take_their_names_along()
    {
        Arrive();
        var before = Seen<Graphic>(Anchor);
        // A monster gets no display just by being there, so one is switched on to have something
        // that the unloading must take away.
        HUDManager.Instance.EnableHUD(Wolf(1, 11, 10), true);
        Pass(0.2);
        Assert.NotEqual(before, Seen<Graphic>(Anchor));
        Scene.UnloadMonster(true);
        Pass(0.2);
        Assert.Equal(before, Seen<Graphic>(Anchor));
    }
}
