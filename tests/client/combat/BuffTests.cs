/*
 * Gives buffs to characters and checks, after a stretch of fight time, what has become of health,
 * attributes, shields, control, skills and shape. Holder writes buff 1 from a test's own columns,
 * together with the fixed attack buff Strength, and only then enters the player; by default it has
 * 500 of 1000 health, so that both healing and harm show. Other tests write whole tables first and
 * call Fighter themselves. Table times are thousandths of a second and shares are ten-thousandths,
 * which is how the expected numbers are worked out.
 */
using Network.Messages;
using VeRazov;
using Xunit;
using static Mirad.CharacterBattleAttribute;

namespace Mirad.Tests;

/// <summary>What buffs do where the client runs the fight. The player has an attack of 100.</summary>
public sealed class BuffTests : FightTest
{
    /// <summary>
    /// The id of the second row that Holder writes, and also the number by which ActivateEffect
    /// names it.
    /// </summary>
    private const int Strength = 2;

    public BuffTests() : base(clientRun: true) => LoadDice();

    /// <summary>
    /// Buff 1 lasts 3.25 seconds, so it is over after Fight(4). Strength is in another group, so
    /// neither replaces the other. It starts with one layer and may have three, and each layer adds
    /// 5 and a tenth of the attack of 100, which makes 15.
    /// </summary>
    private LocalPlayer Holder(string columns, string values, long health = 500)
    {
        // The Strength row needs an empty cell for each extra column. The commas between the
        // columns are one fewer than the columns, and the comma before the placeholder makes up
        // for that.
        var empty = columns.Count(letter => letter == ',');
        Table("BuffBase", $"""
            ID,BuffType,type,level,groupID,TimePara,AttrPara,{columns}
            1,0 0 0,1,1,1,3250 3250 1 1,,{values}
            {Strength},0 0 0,1,1,2,60000 60000 1 3,0 3 5 1000,{new string(',', empty)}
            """);
        var player = Fighter();
        player.SetBattleProp(HitRate, 10000L);
        player.SetBattleHP(health, HPUpdateType.Normal);
        return player;
    }

    /// <summary>
    /// The holder is its own giver here. The first code is the one who receives the buff, the
    /// second the one it comes from.
    /// </summary>
    private static void Give(Character holder, int buff) => BuffManager.Instance.AddLocalBuff(holder.code, holder.code, buff);

    /// <summary>
    /// With a beat of 950 a buff of 3250 acts at 0.95, 1.9 and 2.85 seconds: 3 times 40 makes 620
    /// or 380. Acting at its start and end too makes five times, 700. A share of 5000 is half the
    /// attack of 100, hence 550. With frames of 0.3 seconds the first beat falls at 1.2 and the
    /// next is counted from there, at 2.4; a third would come after the end, so 420 is left.
    /// </summary>
    [Theory]
    [InlineData("2 0 40", "950 0 0", 620)]
    [InlineData("2 0 40", "950 1 1", 700)]     // also at its start and end
    [InlineData("2 5000 0", "0 1 0", 550)]     // by the caster's strength
    [InlineData("2 0 400", "950 0 0", 1000)]
    [InlineData("1 0 40", "950 0 0", 380)]
    [InlineData("1 0 40", "950 0 0", 420, 0.3f)]   // each a little late
    public void A_buff_heals_or_hurts_at_its_beat(string effect, string beat, long health, float frame = 0.1f)
    {
        FrameSeconds = frame;
        var player = Holder("BuffEffect,TriggerPara", $"{effect},{beat}");
        Give(player, 1);
        Fight(5);
        Assert.Equal((health, 0), (player.BattleHp, player.BuffList.Count));
    }

    [Fact]
    public void Slow_frames_save_up_no_effects()
    {
        var player = Holder("BuffEffect,TriggerPara", "1 0 10,100 0 0");
        Give(player, 1);
        FrameSeconds = 0.3f;
        // Eight frames of 0.3 seconds bring eight effects of 10, although 24 beats have gone by.
        // In the half second of short frames there must be just five more, 370, with nothing made
        // up for.
        Fight(2.4);
        Assert.Equal(420, player.BattleHp);
        FrameSeconds = 0.05f;
        Fight(0.5);
        Assert.Equal(370, player.BattleHp);
    }

    [Fact]
    public void Buff_layers_stack_up_to_their_limit()
    {
        var player = Holder("EffectType", "0 0");
        var attack = new List<long>();
        for (var i = 0; i < 4; i++)
        {
            Give(player, Strength);
            attack.Add(player.GetBattleProp(Attack));
        }
        // One call takes away all layers together, so the attack falls from 145 straight to 100.
        // The fourth gift before it had added nothing.
        BuffManager.Instance.DeleteLocalBuff(player.code, Strength);
        Assert.Equal([115, 130, 145, 145, 100], [.. attack, player.GetBattleProp(Attack)]);
    }

    /// <summary>
    /// The first number says when: 1 at the start, 2 at the end, 0 at each interval given by the
    /// second. With 950 the other buff comes at 0.95, 1.9 and 2.85 seconds, which makes one layer
    /// by 1.5 and three by 4.5.
    /// </summary>
    [Theory]
    [InlineData("1 0", 1, 1)]
    [InlineData("2 0", 0, 1)]
    [InlineData("0 950", 1, 3)]
    public void A_buff_brings_another_at_its_start_at_its_end_or_again_and_again(string when, int early, int late)
    {
        var player = Holder("ActivateEffect", $"{when} 0 2 {Strength}");
        Give(player, 1);
        Fight(1.5);
        Assert.Equal(early, player.GetBuffWithConfig(Strength)?.m_layoutNum ?? 0);
        Fight(3);
        Assert.Equal(late, player.GetBuffWithConfig(Strength)?.m_layoutNum);
    }

    [Theory]
    [InlineData(1)]   // given again
    [InlineData(3)]   // a stronger one of its group
    public void A_buff_that_is_replaced_ends_with_all_that_follows_but_its_own_kind(int next)
    {
        // At its end buff 1 would bring 2, itself and 4. Only 2 is from another group; 1 and 4
        // share the group of the buff that takes over and must stay out, which leaves "2" and the
        // new one.
        Table("BuffBase", $"""
            ID,groupID,level,Replace,TimePara,AttrPara,BuffEffect,TriggerPara,ActivateEffect
            1,1,1,1,5000 5000 1 1,0 {(int)MaxHp} 500 0,,,2 0 0 2 2; 2 0 0 2 1; 2 0 0 2 4
            2,2,1,0,5000 5000 1 1,,1 0 40,0 1 0,
            3,1,2,0,5000 5000 1 1,0 {(int)MaxHp} 500 0,,,
            4,1,1,0,5000 5000 1 1,,,,
            """);
        var player = Fighter();
        player.SetBattleProp(HitRate, 10000L);
        BuffManager.Instance.AddLocalBuff(player.code, Wolf(1, 8, 2).code, 1);
        player.SetBattleHP(1500, HPUpdateType.Normal);
        Give(player, next);
        // Both possible successors lend the same 500 of maximum health, so the 1500 must not be
        // cut to 1000 between the old buff and the new. Buff 2 then takes 40 at its start, which
        // gives 1460.
        Assert.Equal((1460, "2 " + next), (player.BattleHp, string.Join(' ', player.BuffList.Select(buff => buff.m_buffId))));
    }

    [Theory]
    [InlineData("1 0 0 2 1")]
    [InlineData("1 0 0 2 1; 1 0 0 2 1")]
    public void A_buff_that_brings_itself_at_its_start_is_named_once(string gifts)
    {
        Table("BuffBase", $"ID,Replace,TimePara,ActivateEffect\n1,1,1000 1000 1 1,{gifts}");
        var player = Fighter();
        for (var i = 0; i < 2; i++)
        {
            Give(player, 1);
            Assert.Single(player.BuffList);
            // A buff that brings itself at its start would go on without end, so the inner gift is
            // refused with an error and one buff remains. The second round shows the same while
            // the buff is already held.
            ExpectError("Buff 1 isn't given");
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Buffs_that_bring_each_other_at_their_end_are_gone_with_their_holder_or_its_map(bool isWolf)
    {
        Table("BuffBase", "ID,groupID,TimePara,ActivateEffect\n1,1,1000 1000 1 1,2 0 0 2 2\n2,1,1000 1000 1 1,2 0 0 2 1");
        var player = Fighter();
        Character holder = isWolf ? Wolf(1, 4, 2) : player;
        Give(holder, 1);
        Fight(1.2);
        Assert.Equal(2, Assert.Single(holder.BuffList).m_buffId);
        // Buff 2 has most of its second left, so it is ended by the removal or the change of map.
        // It must not bring buff 1 then, or the two would keep each other going and the list would
        // not be empty.
        if (isWolf) Scene.PostRemove(holder.code);
        else Enter(Field, 6, 6);
        Fight(0.3);
        Assert.Empty(holder.BuffList);
    }

    [Fact]
    public void Silence_lasts_as_long_as_its_buff()
    {
        var player = Holder("EffectType", $"{(int)EBuffEffectType.Silent} {(int)SkillShowType.BaseSkill}");
        Give(player, 1);
        Assert.Equal(EUseSkillError.AbnormalState, player.skillComponent!.IsCanUseSkill(Slash));
        Fight(4);
        Assert.Equal(EUseSkillError.None, player.skillComponent.IsCanUseSkill(Slash));
    }

    [Fact]
    public void Another_shape_has_its_own_skills_until_its_buff_ends()
    {
        Table("TransformModel", $"ID,ModelScal,Type,SkillMain\n7,1,1,{Bite}");
        var player = Holder("EffectType", $"{(int)EBuffEffectType.ChangeShape} 7");
        var skills = player.skillComponent!;
        Give(player, 1);
        // While the shape lasts, the player's own base skill reads 0 and the shape's is Bite.
        // Afterwards the two change places again.
        Assert.Equal((7u, Bite, 0u), (player.TransformID, skills.GetBaseSkillID(SkillIndexType.Transform),
            skills.GetBaseSkillID(SkillIndexType.Self)));
        Fight(4);
        Assert.Equal((0u, 0u, Slash), (player.TransformID, skills.GetBaseSkillID(SkillIndexType.Transform),
            skills.GetBaseSkillID(SkillIndexType.Self)));
    }

    [Theory]
    [InlineData(1000, 50, 950)]
    [InlineData(25, 75, 0)]   // what it cannot take goes through
    public void A_holy_shield_takes_its_share(long shield, uint damage, long left)
    {
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        // The share is 5000, half of a blow of 100. A shield of 1000 takes 50 and keeps 950; one
        // of 25 takes just that, and 75 goes through to health.
        wolf.SetBattleProp(ShengDunXSB, 5000L);
        wolf.SetBattleHolyShield(shield);
        var blow = new Object_Damage();
        CombatUtils.FinalDamage(player, wolf, player.skillComponent!.GetSkillProto(Slash, 1)!, blow, 0);
        Assert.Equal((damage, left), (blow.m_value, wolf.BattleHolyShield));
    }

    /// <summary>
    /// Way 3 adds: 60 + 1 seconds, 1 + 1 layers, and 10 plus 15 percent of 100 in each, so 150. Way
    /// 4 scales: 5000 adds half of the time, making 90, and 10000 doubles the bonus of 15, making
    /// 130. Way 2 puts another row for the same property in place of the buff's own, so 40 is added
    /// instead of 15.
    /// </summary>
    [Theory]
    [InlineData("3,1000 1000 1 0,1 0 5 500", 61, 2, 150)]
    [InlineData("4,5000 0 0 0,1 0 0 10000", 90, 1, 130)]
    [InlineData("2,,0 3 40 0", 60, 1, 140)]   // the later row of a property counts
    public void The_servers_corrections_change_buffs_to_come(string correction, float seconds, int layers, long attack)
    {
        Table("BuffCorr", $"ID,CorrWay,TimePara,AttrPara\n8,{correction}");
        var player = Holder("EffectType", "0 0");
        Receive(new GS2U_MyBuffFix { m_fix_list = [new() { m_fix_type = 1, m_fix_param = 0, m_fix_id = 8 }] });
        Give(player, Strength);
        var buff = Assert.Single(player.BuffList);
        Assert.Equal((seconds, layers, attack), (buff.m_lifeTime, buff.m_layoutNum, player.GetBattleProp(Attack)));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]   // they belong to the class themselves
    public void Buffs_lift_those_of_a_class_until_the_last_of_them_ends(int own)
    {
        Table("BuffBase", $"""
            ID,BuffType,groupID,TimePara,EffectType
            1,0 2 0,1,9000 9000 1 1,{(int)EBuffEffectType.Swim}
            2,0 {own} 0,2,1000 1000 1 1,{(int)EBuffEffectType.ClearBuffWithType} 2
            3,0 {own} 0,3,3000 3000 1 1,{(int)EBuffEffectType.ClearBuffWithType} 2
            4,0 {own} 0,4,3000 3000 1 1,{(int)EBuffEffectType.ClearBuffWithType} 2
            """);
        var player = Fighter();
        // Buff 1 isn't deleted by the others, only kept from acting. Buff 2 ends after one second
        // while 3 and 4 still lift it, so the player stays free at two seconds. At four they are
        // gone, and buff 1 with its nine seconds takes hold again.
        for (var buff = 1; buff <= 4; buff++) Give(player, buff);
        Assert.False(player.HasHardControl(EHardControlType.Dizzy));
        Fight(2);
        Assert.False(player.HasHardControl(EHardControlType.Dizzy));
        Fight(2);
        Assert.True(player.HasHardControl(EHardControlType.Dizzy));
    }

    [Fact]
    public void A_buff_fills_the_holy_shield_up_to_its_most()
    {
        var player = Holder("BuffEffect,TriggerPara", "5 2000 10,950 0 0");
        player.MaxHolyShield = 100;
        Give(player, 1);
        Fight(1.5);
        // A beat gives 2000 ten-thousandths of the most, 20, and 10 on top. The second beat would
        // raise 90 to 120 and is cut to 100.
        Assert.Equal(30, player.BattleHolyShield);
        player.SetBattleHolyShield(90);
        Fight(1);
        Assert.Equal(100, player.BattleHolyShield);
    }

    [Fact]
    public void Health_that_a_buff_has_lent_goes_with_it()
    {
        var player = Holder("EffectType", "0 0");
        Table("BuffBase", $"ID,TimePara,AttrPara\n5,1000 1000 1 1,0 {(int)MaxHp} 500 0\n6,1000 1000 1 1,0 {(int)MaxHolyShield} 50 0");
        // The table is written after the player has entered, so the loaded configuration is
        // dropped to have the new rows read.
        ConfigManager.UnLoad();
        player.MaxHolyShield = 100;
        Give(player, 5);
        Give(player, 6);
        player.SetBattleHP(1500, HPUpdateType.Normal);
        player.SetBattleHolyShield(150);
        Fight(1.5);
        Assert.Equal((1000, 100), (player.BattleHp, player.BattleHolyShield));
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(1, true)]
    public void The_death_of_some_shapes_spares_their_player(int type, bool dead)
    {
        Table("TransformModel", $"ID,ModelScal,Type,SkillMain\n7,1,{type},{Bite}");
        var player = Holder("EffectType", $"{(int)EBuffEffectType.ChangeShape} 7");
        var wolf = Wolf(1, 4, 2);
        Give(player, 1);
        // The blow is far greater than any health here, so the shape can't outlast it. A shape of
        // type 2 dies in the player's place and is taken off; with type 1 the player dies.
        CombatUtils.CalcHP(wolf, player, new() { m_objectId = player.code, m_value = 100_000, m_type = (byte)DamageType.Hit }, false, false);
        Fight(0.3);
        Assert.Equal((dead, dead), (player.IsDead(), player.BattleHp == 0));
        if (!dead) Assert.Equal(0u, player.TransformID);
    }

    [Theory]
    [InlineData(EBuffEffectType.Swim)]
    [InlineData(EBuffEffectType.Silent)]
    [InlineData(EBuffEffectType.Invincible)]
    public void An_effect_of_two_buffs_lasts_until_the_second_ends(EBuffEffectType effect)
    {
        Table("BuffBase", $"""
            ID,BuffType,groupID,TimePara,EffectType
            1,0 0 0,1,1000 1000 1 1,{(int)effect} 1
            2,0 0 0,2,3000 3000 1 1,{(int)effect} 1
            """);
        var player = Fighter();
        Give(player, 1);
        Give(player, 2);
        Fight(2);
        // At two seconds the first buff has ended. Its end must not take the effect away from the
        // second, which runs for three.
        Assert.True(IsHeld());
        Fight(2);
        Assert.False(IsHeld());

        bool IsHeld() => player.HasHardControl(EHardControlType.Dizzy) || player.skillComponent!.IsSilent(Slash)
            || player.HasFlag(ECharacterFlag.Invincible);
    }

    [Fact]
    public void A_shield_that_is_given_again_is_whole_again()
    {
        var player = Holder("BuffEffect,TriggerPara", "3 0 100,0 1 0");
        Give(player, 1);
        BuffManager.Instance.DeductShieldValue(player, 90);
        Give(player, 1);
        // The second gift restores the full 100. It neither keeps the 10 that were left nor adds
        // to them.
        Assert.Equal(100ul, Assert.Single(player.BuffList).m_shieldValue);
    }

    [Fact]
    public void The_dead_are_not_healed()
    {
        var player = Holder("BuffEffect,TriggerPara", "2 0 40,950 0 0");
        Give(player, 1);
        CombatUtils.TriggerDead(player, null);
        player.SetBattleHP(0, HPUpdateType.Normal);
        // Two beats of the buff fall within these two seconds, and neither may raise the health of
        // the dead player.
        Fight(2);
        Assert.Equal(0, player.BattleHp);
    }

    [Fact]
    public void A_player_who_dies_in_another_shape_revives_with_its_own_skills_and_speed()
    {
        Rules("Success,Failed,TimeLimit", "2,3,300");   // nobody loses by dying
        Table("TransformModel", $"ID,ModelScal,Type,SkillMain,BattleSpeed\n7,1,1,{Bite},900");
        var player = Holder("EffectType", $"{(int)EBuffEffectType.ChangeShape} 7");
        var before = (player.Speed, Slash);
        Wolf(1, 12, 2);
        Give(player, 1);
        Assert.Equal(9, player.Speed);
        CombatUtils.TriggerDead(player, null);
        // Only one of the buff's 3.25 seconds has passed, so it isn't time that gives the player
        // its skill and speed back. A BattleSpeed of 900 reads as a Speed of 9.
        Fight(1);
        player.OnRevive();
        Assert.Equal(before, (player.Speed, player.skillComponent!.GetBaseSkillID(SkillIndexType.Self)));
    }

    [Fact]
    public void The_bars_hear_of_the_health_that_a_shape_lends_and_of_that_which_comes_back()
    {
        Table("TransformModel", "ID,Type,AttrBase,ModelScal\n7,2,1 100; 2 5000,1");
        var player = Holder("EffectType", $"{(int)EBuffEffectType.ChangeShape} 7");
        var told = new List<string>();
        // The maximum is read while the signal is being sent, so it must already be the new one.
        // The shape has 100 and half of 1000, which gives 600 of 600; its end brings back the
        // player's own 500 of 1000.
        GameSig.Scene.slot_CharacterHPUpdate += (who, health, _, _) => told.Add($"{health} of {who.MaxHP}");
        Give(player, 1);
        Fight(4);
        Assert.Equal(["600 of 600", "500 of 1000"], told);
    }

    [Fact]
    public void No_bar_hears_of_health_that_a_shape_gives_back_to_the_dead()
    {
        Table("TransformModel", "ID,Type,AttrBase,ModelScal\n7,2,1 100; 2 5000,1");
        Holder("EffectType", $"{(int)EBuffEffectType.ChangeShape} 7");
        var wolf = Wolf(1, 12, 2);
        Give(wolf, 1);
        Fight(1);
        var told = new List<long>();
        // The listener is added after the shape has been given, so the health it lent isn't among
        // the messages. Eight seconds cover the buff's end, and only the 0 set here may have been
        // told.
        GameSig.Scene.slot_CharacterHPUpdate += (_, health, _, _) => told.Add(health);
        wolf.SetBattleHP(0, HPUpdateType.Skill);
        CombatUtils.TriggerDead(wolf, null);
        Fight(8);
        Assert.Equal([0], told);
    }

    [Theory]
    [InlineData(EBuffEffectType.Freeze, 0, "True 1000 5")]
    [InlineData(EBuffEffectType.ChangeShape, 7, "False 600 9")]
    public void A_buff_holds_the_player_only_until_it_leaves_the_map(EBuffEffectType effect, int value, string held)
    {
        Table("TransformModel", "ID,Type,BattleSpeed,AttrBase,ModelScal\n7,2,900,1 100; 2 5000,1");
        Table("Mapsetting", $"""
            ID,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient,RageCor
            {Field},1,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1,1
            {Town},0,town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,0,1
            """);
        var player = Holder("EffectType", $"{(int)effect} {value}", health: 1000);
        // Speed is set in hundredths and read in whole units: 500 reads as 5, and the shape's 900
        // as 9.
        player.Speed = 500;
        Give(player, 1);
        Fight(0.5);
        Assert.Equal(held, State());
        // The buff has run for half a second of its 3.25, so leaving the map must be what ends it
        // and restores health, speed and control.
        Enter(Town, 6, 6);
        Assert.Equal("False 1000 5", State());

        string State() => FormattableString.Invariant($"{player.HasSoftControl()} {player.MaxHP} {player.Speed}");
    }
}
