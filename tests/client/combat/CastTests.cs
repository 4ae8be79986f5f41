/*
 * Checks the client's half of a fight that the server decides: what it asks for and reports, and
 * how it takes the answers. A test writes its skill, action and buff tables, creates the
 * characters, and either starts a skill itself or hands in a server message with Receive. Fight
 * then lets time pass, and Requests gives what the client has sent. Around the casts stand the
 * rules for combos, cool-downs, charges, game speed, buffs and changes of shape. Messages may come
 * before the character they are about, so their order is part of several tests.
 */
using Common;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Casts where the server runs the fight: the client asks, strikes and reports, and changes nobody's health.</summary>
public sealed class CastTests() : FightTest(clientRun: false)
{
    /// <summary>
    /// Stands in for the state of a running cast and throws at its next tick.
    /// </summary>
    private sealed class Stumbling : Melee
    {
        public override void OnTick(float dt) => throw new InvalidOperationException("stumbled");
    }

    [Fact]
    public void A_cast_that_fails_ends_and_frees_its_caster()
    {
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(0.2);
        var broken = new Stumbling();
        // The state is bound to the running cast before it is set, as it is made by hand here and
        // not by the cast.
        broken.New(player.CurrentSkill!);
        player.CurrentSkill!.SetState(broken);
        Fight(0.3);
        // Called after the time in which the tick throws, so that the error counts as expected.
        ExpectError("stumbled");
        Fight(1);
        Assert.Null(player.CurrentSkill);
        // A second cast proves that the failed one has left nothing behind that blocks its caster.
        player.UseSkill(Slash, null, 0);
        Fight(0.2);
        Assert.NotNull(player.CurrentSkill);
    }

    /// <summary>
    /// 40 days are 3,456,000 s. A float of that size moves in steps of 0.25 s, so frame times added
    /// up in one would be lost and the hit would miss its frame.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(40 * 24 * 3600)] // a game that nobody ends
    public void A_cast_is_asked_for_hits_at_its_frame_and_is_reported_once(int played)
    {
        GameTime.CurTime = played;
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        Wolf(2, 12, 2);
        // The result is dropped on purpose: from here on, the requests counted are those of the
        // cast.
        Requests<U2GS_UseSkill>();

        Assert.Equal(0.5f, player.UseSkill(Slash, null, 0));
        Fight(0.2);
        var use = Assert.Single(Requests<U2GS_UseSkill>());
        Assert.Equal((player.code, Slash), (use.m_attackerid, use.m_skillid));
        Assert.Equal([wolf.code], use.m_targetList);

        Fight(1.5);
        var hit = Assert.Single(Requests<U2GS_SkillHit>());
        // A hit carries an id of its own, made from the skill: 1001 * 100 + 1 = 100101.
        Assert.Equal((player.code, Slash * 100 + 1), (hit.m_attackerid, hit.m_skillid));
        Assert.Equal([wolf.code], hit.m_targetList);
        // The hit is reported, yet the wolf keeps its full 1000, because taking health away is
        // left to the server.
        Assert.Equal(1000, wolf.BattleHp);
        Assert.Null(player.CurrentSkill);
        Assert.True(player.IsEntityState((uint)EntityState.Idle));
    }

    [Theory]
    [InlineData(9000, "2 0 50")]
    [InlineData(0, "1 10000 0")]   // An attack without a cool-down doesn't answer itself.
    public void A_passive_skill_that_an_attack_sets_off_has_a_request_of_its_own(int coolDown, string effect)
    {
        const uint Mend = 3001;
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Mend},2001,0 0 3,0 0 0 1,0 {coolDown} 0 1 0,0 3,{effect},10000,1,1,,1 10000
            """);
        var player = Fighter();
        Learn(player, Slash, Mend);
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        // Single matters most in the case without a cool-down, where a passive that set itself off
        // would send request after request.
        var use = Assert.Single(Requests<U2GS_UseSkillPassive>());
        Assert.Equal((player.code, Mend), (use.m_attackerid, use.m_skillid));
        Assert.Equal([player.code], use.m_targetList);
    }

    /// <summary>
    /// Three passives without a cool-down answer each other, which would never end by itself. The
    /// client stops at 20 running casts of each id. A cast that the server orders is not bound by
    /// that limit, so 3002 goes to 21.
    /// </summary>
    [Fact]
    public void Passive_skills_that_set_each_other_off_run_a_limited_number_of_times_at_once()
    {
        uint[] answers = [3001, 3002, 3003];
        Skills(string.Join('\n', answers.Select(id => $"{id},2001,0 0 3,0 0 0 1,0 0 0 1 0,0 3,1 10000 0,10000,1,1,,1 10000")
            .Prepend($"{Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,")));
        var player = Fighter();
        Learn(player, [Slash, .. answers]);
        player.UseSkill(Slash, null, 0);
        Fight(0.8);
        Assert.Equal([20, 20, 20], answers.Select(Running));
        player.skillComponent!.UseSkillServer(3002, null, default);
        // Just one frame, so that the new cast is counted before older ones end and change the
        // numbers.
        Fight(FrameSeconds);
        Assert.Equal([20, 21, 20], answers.Select(Running));

        int Running(uint id) => player.skillComponent!.SkillCache.Skills.Count(cast => cast.SkillID == id);
    }

    // p is the player, s a stranger, w a wolf and f a monster on the player's side.
    [Theory]
    [InlineData('p', "w", "w")]
    [InlineData('s', "wp", "")]
    [InlineData('w', "ps", "p")]
    [InlineData('w', "s", "")]
    [InlineData('w', "pf", "pf")]
    [InlineData('f', "w", "w")]
    public void Each_client_reports_its_own_hits_and_those_of_monsters_on_what_is_its_own(char user, string targets, string reported)
    {
        // A hit is reported by the client that owns the user or, for a monster's hit, the target.
        // So the stranger's hits on w and p give no report here, and the wolf's on p and s give
        // one for p alone. The monster on the player's side counts as the player's own, both as
        // user and as target.
        var all = new Dictionary<char, Character>
        {
            ['p'] = Fighter(), ['s'] = Stranger(99, 5, 2), ['w'] = Wolf(1, 4, 2),
            ['f'] = Wolf(2, 4, 3, camp: 1)
        };
        Requests<U2GS_SkillHit>();
        var skill = all[user].IsMonster() ? Bite : Slash;
        // The player acts by itself, while the casts of the others come as messages, as they would
        // from the server.
        if (user == 'p') all[user].UseSkill(skill, null, 0);
        else Receive(Cast(all[user], skill, [.. targets.Select(letter => all[letter])]));
        Fight(1.5);
        var hits = Requests<U2GS_SkillHit>();
        Assert.Equal(reported.Select(letter => all[letter].code), hits.SelectMany(hit => hit.m_targetList!));
        // This passes on an empty list, so the rows without a report rest on the comparison before
        // it.
        Assert.All(hits, hit => Assert.Equal((all[user].code, skill * 100 + 1), (hit.m_attackerid, hit.m_skillid)));
    }

    /// <summary>
    /// The walk leads from x 5 towards 10 and is stopped at 8, and the cast comes before the walker
    /// could have got there in its own time, so it is put at 8 first. In the last row it has
    /// reached 8 and then flown to 15; the old stop must not pull it back.
    /// </summary>
    [Theory]
    [InlineData(false, 0, 8)]
    [InlineData(true, 0, 8)]     // its last swing still plays here, so the walk has not even begun
    [InlineData(false, 15, 15)]  // it arrived, and was sent elsewhere since
    public void Another_player_casts_where_its_walk_ended(bool swinging, float sentTo, float castsAt)
    {
        Fighter();
        var other = Stranger(99, 5, 2);
        if (swinging) Receive(Cast(other, Slash));
        Fight(0.2);
        // Positions in the walk and stop messages are in hundredths, so 800 is x 8. The fly
        // message below takes whole units.
        Receive(new GS2U_MoveInfo { m_id = other.code, m_posInfos = [new() { m_x = 500, m_y = 200 }, new() { m_x = 1000, m_y = 200 }] });
        Fight(0.2);
        Receive(new GS2U_StopMove { m_id = other.code, m_posX = 800, m_posY = 200 });
        if (sentTo != 0)
        {
            // Time enough to finish the walk, so that the stop is used up before the next order.
            Fight(2);
            Receive(new GS2U_FlyMoveTo { m_id = other.code, m_posX = sentTo, m_posY = 2 });
        }
        Receive(Cast(other, Slash));
        Fight(0.2);
        Assert.NotNull(other.CurrentSkill);
        Assert.Equal(castsAt, other.position2d.x, 0.01f);
    }

    /// <summary>
    /// The three messages arrive with no time between them, so the stop and the cast have to be
    /// kept until the new player can act on them. It appears at x 5 and must end up at 8.
    /// </summary>
    [Fact]
    public void Another_player_who_casts_as_soon_as_it_comes_does_so_where_its_walk_ended()
    {
        Fighter();
        var code = CharacterUtils.GenerateCode(99, ObjectType.Player);
        Receive(new GS2U_PlayerList { m_info_list = [new() { m_id = code, m_career = 1, m_x = 5, m_y = 2, m_hp = 9, m_maxhp = 9 }] });
        Receive(new GS2U_StopMove { m_id = code, m_posX = 800, m_posY = 200 });
        Receive(new GS2U_UseSkill { m_attackerid = code, m_skillid = Slash });
        Fight(0.5);
        Assert.Equal(8, ((Character)Scene.FindEntity(code)!).position2d.x, 0.01f);
    }

    /// <summary>
    /// Builds the message and no more; it takes effect when it is given to Receive. Without targets
    /// the list is empty, not null.
    /// </summary>
    private static GS2U_UseSkill Cast(Character user, uint skill, params Character[] targets) =>
        new() { m_attackerid = user.code, m_skillid = skill, m_targetList = [.. targets.Select(target => target.code)] };

    /// <summary>
    /// The entry "1002 500" names the next skill and the time for it in milliseconds. Fight has
    /// used up 100 of them, so the clock is moved on by the rest: at 500 the combo still goes on to
    /// 1002, at 501 it starts again with 1001.
    /// </summary>
    [Theory]
    [InlineData(500, 1002u)]
    [InlineData(501, 1001u)]
    public void A_combo_goes_on_until_its_time_is_over(int milliseconds, uint next)
    {
        Skills("""
            1001,1001,0 0 1,2 0 0 3,0 0 0 1 0,0 3,1 10000 0,10000,1,1,1002 500,
            1002,1001,0 0 1,2 0 0 3,0 0 0 1 0,0 3,1 10000 0,10000,1,1,1001 500,
            """);
        var player = Fighter();
        // Before the first blow there is no combo, so the skill is its own next one.
        Assert.Equal(Slash, player.skillComponent!.GetNextSkillID(Slash));
        player.UseSkill(Slash, null, 0);
        Fight(0.1);
        // The time counts from the order.
        Now = Now.AddMilliseconds(milliseconds - 100);
        Assert.Equal(next, player.skillComponent.GetNextSkillID(Slash));
    }

    /// <summary>
    /// Of the 5 s, 3 are left after 2 s, and the answer sets them back to 5. After 6 s nothing is
    /// left, and an answer then must not lock a skill that is ready. The tolerance of 0.2 covers
    /// the frames played in between.
    /// </summary>
    [Theory]
    [InlineData(2, 3, 5)]
    [InlineData(6, 0, 0)]   // The answer is so late that the skill is ready again.
    public void A_cool_down_starts_with_the_request_and_again_when_the_server_agrees(double seconds, float before, float after)
    {
        Skills("1001,1001,0 0 1,2 0 0 3,0 5000 0 1 0,0 3,1 10000 0,10000,1,1,,");
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(seconds);
        Assert.Equal(before, player.skillComponent!.GetSkillCD(Slash), 0.2f);
        Receive(new GS2U_UseSkill { m_attackerid = player.code, m_skillid = Slash, m_type = 1 });
        Fight(0.1);
        Assert.Equal(after, player.skillComponent.GetSkillCD(Slash), 0.2f);
    }

    /// <summary>
    /// The skill holds 2 charges and regains one in 2000 ms. After 2.1 s exactly one is back, so
    /// one more use succeeds and the next is refused. The second case spends that time in another
    /// shape: the charge must come back although the player's own skills are set aside.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_skill_with_charges_loses_one_a_cast_and_gains_one_a_cool_down(bool inAnotherShape)
    {
        Skills("1001,1001,0 0 1,2 0 0 3,0 2000 0 2 0,0 3,1 10000 0,10000,1,1,,");
        var player = Fighter();
        var skills = player.skillComponent!;
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(EUseSkillError.None, skills.IsCanUseSkill(Slash));
            // Spends a charge without running a cast, so no time passes between the two uses.
            skills.UseSkillSuccess(Slash);
        }
        Assert.NotEqual(EUseSkillError.None, skills.IsCanUseSkill(Slash));
        if (inAnotherShape) skills.InitializeTransform([(int)Bite], 1);
        Fight(2.1);
        if (inAnotherShape) skills.Reset();
        Assert.Equal(EUseSkillError.None, skills.IsCanUseSkill(Slash));
        skills.UseSkillSuccess(Slash);
        Assert.NotEqual(EUseSkillError.None, skills.IsCanUseSkill(Slash));
    }

    /// <summary>
    /// Both messages name a monster that does not exist yet. The update has to reach the waiting
    /// buff, so the wolf is created with 4 layers and not with the 3 it was first given.
    /// </summary>
    [Fact]
    public void A_buff_waits_for_its_holder()
    {
        Table("BuffBase", "ID,TimePara\n1,6000 6000 1 9");
        var player = Fighter();
        var buff = new GS2U_AddBuff
        {
            m_id = 77, m_actor_id = MonsterCode(1), m_caster_id = player.code, m_buff_data_id = 1, m_allValidTime = 6,
            m_layoutNum = 3
        };
        Receive(buff);
        Receive(new GS2U_UpdateBuff { m_id = 77, m_actor_id = MonsterCode(1), m_buff_data_id = 1, m_allValidTime = 5, m_layoutNum = 4 });
        Assert.Equal(4, Assert.Single(Wolf(1, 4, 2).BuffList).m_layoutNum);
    }

    /// <summary>
    /// The second case asks for a speed beyond the limit and gets Clock.MaxScale. The break comes
    /// before the cast would end, so the break has to bring the speed back to 1.
    /// </summary>
    [Theory, InlineData("0.25", 0.25f), InlineData("250", Mirad.Engine.Clock.MaxScale)]
    public void Another_speed_ends_with_the_cast_that_brought_it(string wanted, float speed)
    {
        Action(1001, $"3 TimeScale {wanted}\n8 Hit\narea Circle 4 ahead 0");
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(0.4);
        Assert.Equal(speed, Mirad.Engine.Clock.Scale);
        player.BreakSkill();
        Fight(0.2);
        Assert.Equal(1, Mirad.Engine.Clock.Scale);
    }

    /// <summary>
    /// The cast sets no speed, so its end must not put the clock back to 1.
    /// </summary>
    [Fact]
    public void A_cast_without_a_speed_of_its_own_leaves_that_of_a_script()
    {
        var player = Fighter();
        Mirad.Engine.Clock.Scale = 0.5f;
        player.UseSkill(Slash, null, 0);
        Fight(2);
        Assert.Equal((null, 0.5f), (player.CurrentSkill, Mirad.Engine.Clock.Scale));
    }

    [Fact]
    public void A_cast_ends_with_its_map_also_when_nobody_can_interrupt_it()
    {
        // The 0 after the last 10000, where the other skills have a 1, makes this cast one that
        // cannot be interrupted.
        Skills("1001,1001,0 0 1,2 0 0 3,0 0 0 1 0,0 3,1 10000 0,10000,0,1,,");
        Action(1001, "3 TimeScale 0.25\n25 Hit\narea Circle 4");
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(0.4);
        GameTime.FrameFreeze = 1;   // by a script
        Enter(Field, 5, 5);
        // Read with no Fight after Enter, so the entry itself must have ended the cast and reset
        // the speed.
        Assert.Equal((1, 0), (Mirad.Engine.Clock.Scale, player.skillComponent!.SkillCache.Skills.Count));
    }

    /// <summary>
    /// The change of shape comes while the cast holds the player at 1.5. When the cast is broken,
    /// the size to return to is the 2 of the new shape, not the 1 from before the cast.
    /// </summary>
    [Fact]
    public void Another_shape_keeps_its_size_when_a_cast_that_has_enlarged_the_player_ends()
    {
        Table("TransformModel", "ID,ModelScal,Type\n7,2,1");
        CameraManager.Create();
        CameraManager.Instance.EnableCameraControl(true);
        Action(1001, "3 BodyScale 1.5\n25 BodyScale 1\narea Circle 4");
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(0.5);
        player.TransformID = 7;
        Fight(0.2);
        player.BreakSkill();
        Fight(0.5);
        Assert.Equal(2, player.BodyScale);
    }

    /// <summary>
    /// NextSlash, ordered at 0.1 s, waits for the change point of Slash. Whirl is ordered at 0.4,
    /// 0.5 or 0.6 s, to try moments near that point. The waiting blow must not take its place, so
    /// Whirl has to be the current skill 0.1 s later.
    /// </summary>
    [Theory, InlineData(0.3), InlineData(0.4), InlineData(0.5)]
    public void A_skill_that_breaks_in_is_not_lost_at_the_change_point(double at)
    {
        const uint Whirl = 1002, NextSlash = 1003;
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {NextSlash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Whirl},2001,0 0 2,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            """);
        Action(1001, "8 Hit\n14 ChangePoint\narea Circle 4");
        var player = Fighter();
        Learn(player, Slash, Whirl, NextSlash);
        player.UseSkill(Slash, null, 0);
        Fight(0.1);
        player.UseSkill(NextSlash, null, 0);
        Fight(at);
        player.UseSkill(Whirl, null, 0);
        Fight(0.1);
        Assert.Equal(Whirl, player.CurrentSkill?.SkillID);
    }

    [Fact]
    public void The_next_blow_of_a_combo_begins_at_the_change_point()
    {
        Skills("""
            1001,1001,0 0 1,2 0 0 3,0 0 0 1 0,0 3,1 10000 0,10000,1,1,1002 2000,
            1002,2001,0 0 1,2 0 0 3,0 0 0 1 0,0 3,1 10000 0,10000,1,1,,
            """);
        Action(1001, "5 Hit\n18 ChangePoint\narea Circle 4");
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(0.3);
        // The order names Slash again, and the combo entry turns it into 1002. At 0.5 s it is
        // still waiting for the change point at frame 18; at 0.9 s it has begun.
        player.UseSkill(Slash, null, 0);
        Fight(0.2);
        Assert.Equal(Slash, player.CurrentSkill?.SkillID);
        Fight(0.4);
        Assert.Equal(1002u, player.CurrentSkill?.SkillID);
    }

    [Fact]
    public void A_shape_is_taken_at_once_and_is_the_servers_from_its_answer_on()
    {
        Table("TransformModel", "ID,ModelScal,Type\n7,1,1");
        // The number after the effect type is the shape: buff 1 leads to row 7 of TransformModel,
        // the id that TransformID is compared with.
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        Table("SkillBase", """
            ID,SkillAction,SkillType,Target,CDPara,SkillEffect,ActivateEffect
            1001,1001,0 0 1,0 0 0 1,0 0 0 1 0,0 0 0,0 10000 4 2 1
            """);
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        Assert.Equal([player.code], Assert.Single(Requests<C2S_PlayerSkillBuff>()).m_targetCodeList);
        // The server has not answered yet, so the client has taken the shape on its own.
        Assert.Equal(7u, player.TransformID);

        Receive(new GS2U_AddBuff { m_id = 77, m_actor_id = player.code, m_caster_id = player.code, m_buff_data_id = 1, m_allValidTime = 9 });
        // Single shows that the server's buff has replaced the client's own and does not stand
        // beside it; the 9 is the server's time.
        Assert.Equal(9, Assert.Single(player.BuffList).m_lifeTime);
        Receive(new GS2U_DelBuff { m_id = 77, m_actor_id = player.code, m_buff_data_id = 1 });
        // Removing the server's buff must take the shape with it, which would fail if the client's
        // early buff still held it.
        Assert.Equal((0, 0u), (player.BuffList.Count, player.TransformID));
    }

    /// <summary>
    /// The refusal takes back the shape that the client took early. It counts for that one request:
    /// when the server later gives the same buff, the shape has to be taken after all.
    /// </summary>
    [Fact]
    public void A_shape_that_was_refused_can_still_be_given_later()
    {
        Table("TransformModel", "ID,ModelScal,Type\n7,1,1");
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        Table("SkillBase", """
            ID,SkillAction,SkillType,Target,CDPara,SkillEffect,ActivateEffect
            1001,1001,0 0 1,0 0 0 1,0 0 0 1 0,0 0 0,0 10000 0 2 1
            """);
        var player = Fighter();
        player.UseSkill(Slash, null, 0);
        Fight(0.2);
        Receive(new GS2U_PlayerSkillBuffRet { m_buffId = 1, m_err_code = 5 });
        Assert.Equal(0u, player.TransformID);
        Receive(new GS2U_AddBuff { m_id = 77, m_actor_id = player.code, m_caster_id = player.code, m_buff_data_id = 1, m_allValidTime = 9 });
        Assert.Equal(7u, player.TransformID);
    }

    /// <summary>
    /// The client asks for the wolf's shape but must not add the buff ahead of the answer, as it
    /// does for the player. A copy of its own would still be in the list after the server's buff 77
    /// is removed.
    /// </summary>
    [Fact]
    public void Another_character_only_takes_the_shape_that_the_server_gives_it()
    {
        Table("TransformModel", "ID,ModelScal,Type\n7,1,1");
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        Table("SkillBase", """
            ID,SkillAction,SkillType,Target,CDPara,SkillEffect,ActivateEffect
            1001,1001,0 0 1,2 0 0 1,0 0 0 1 0,0 0 0,0 10000 4 2 1
            """);
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        player.UseSkill(Slash, null, 0);
        Fight(1);
        Assert.Equal([wolf.code], Assert.Single(Requests<C2S_PlayerSkillBuff>()).m_targetCodeList);
        Receive(new GS2U_AddBuff { m_id = 77, m_actor_id = wolf.code, m_caster_id = player.code, m_buff_data_id = 1, m_allValidTime = 9 });
        Receive(new GS2U_DelBuff { m_id = 77, m_actor_id = wolf.code, m_buff_data_id = 1 });
        Assert.Empty(wolf.BuffList);
    }

    /// <summary>
    /// Both buffs wait for a monster that is not there. The removal of 77 has to reach the waiting
    /// list, or the wolf would be created with a buff that has already ended.
    /// </summary>
    [Fact]
    public void The_buffs_of_a_list_wait_for_their_holder_unless_they_end_before()
    {
        Table("BuffBase", "ID,TimePara\n1,6000 6000 1 9");
        Fighter();
        ObjectBuff[] buffs = [new() { m_id = 77, m_buff_data_id = 1, m_allValidTime = 6 },
            new() { m_id = 78, m_buff_data_id = 1, m_allValidTime = 6 }];
        Receive(new GS2U_BuffList { m_buffList = [new() { m_objectId = MonsterCode(1), m_buffs = [.. buffs] }] });
        Receive(new GS2U_DelBuff { m_id = 77, m_actor_id = MonsterCode(1), m_buff_data_id = 1 });
        Assert.Equal(78ul, Assert.Single(Wolf(1, 4, 2).BuffList).m_instanceID);
    }

    /// <summary>
    /// The first number of the times is a group, the second the cool-down in milliseconds. In group
    /// 4 both skills move together: 8 s less 3 are 5, and 3 more stay at the full 8. With 0 Slash
    /// shares nothing, so the other skill stays at 0, and 9 s less stop at 0. The last row sends
    /// the change while the player has another shape; it must still reach the player's own skills.
    /// </summary>
    [Theory]
    [InlineData("4 8000 0 1 0", -3000, 5, 5)]   // and so does its group
    [InlineData("4 8000 0 1 0", 3000, 8, 8)]
    [InlineData("0 8000 0 1 0", -9000, 0, 0)]
    [InlineData("4 8000 0 1 0", -3000, 5, 5, true)]
    public void The_server_changes_a_cool_down(string times, int change, float left, float other, bool inAnotherShape = false)
    {
        Skills($"1001,1001,0 0 1,2 0 0 3,{times},0 3,1 0 0,,1,1,,\n1002,1001,0 0 2,2 0 0 3,4 8000 0 1 0,0 3,1 0 0,,1,1,,");
        var player = Fighter();
        Learn(player, Slash, 1002);
        var skills = player.skillComponent!;
        // Starts the full cool-down of 8 s; it does not clear it.
        skills.ResetSkillCD(Slash);
        if (inAnotherShape) player.InitTransformSkill([(int)Bite], 0);
        // Index 1 is Slash, the first skill learnt.
        Receive(new GS2U_PlayerSkillCdChange { m_index = 1, m_change_cd = change });
        if (inAnotherShape) skills.Reset();
        // No time passes after the start of the cool-down, so the values are compared without a
        // tolerance.
        Assert.Equal((left, other), (skills.GetSkillCD(Slash), skills.GetSkillCD(1002)));
    }
}
