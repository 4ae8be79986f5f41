/*
 * Checks the player's skill book where the server runs the fight. The tests write their tables
 * first, then create the fighter, pass server messages to Receive and read the outcome from the
 * skill component. They cover the reasons that forbid a skill, corrections to skills and buffs,
 * and shapes that bring their own attack, through map changes, death and login. The last ones
 * follow a marked place from one skill to another and check how seconds become frames.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ServerSkillBookTests() : SkillBookTest(clientRun: false)
{
    /// <summary>
    /// Each row removes one more obstacle, which shows the order of the checks. With all three
    /// present the cooldown is named, then the rage of 99 against a cost of 100, then the silence.
    /// </summary>
    [Theory]
    [InlineData(1, 99, true, EUseSkillError.Cooldowm)]
    [InlineData(0, 99, true, EUseSkillError.NotEnoughCost)]
    [InlineData(0, 100, true, EUseSkillError.AbnormalState)]
    [InlineData(0, 100, false, EUseSkillError.None)]
    public void The_first_reason_why_a_skill_cannot_be_used_is_reported(float wait, uint rage, bool silent, EUseSkillError reason)
    {
        var skills = Furious(rage).skillComponent!;
        skills.SetSkillCD(Slash, wait);
        if (silent) skills.AddSilentSkill((int)SkillShowType.BaseSkill);
        Assert.Equal(reason, skills.IsCanUseSkill(Slash));
    }

    [Fact]
    public void The_servers_corrections_count_once_and_only_for_the_player()
    {
        // Row 1 adds a target entry and row 2 changes numbers: 200 ms off the cooldown, 4 more on
        // the last number of the new target, and 500 and 7 on the effect.
        Table("SkillCorr", """
            ID,CorrWay,CDPara,Target,SkillEffect
            1,2,,1 0 0 1,
            2,3,0 -200 0 2,2 0 0 4,1 500 7
            """);
        var player = Fighter();
        // The same message comes twice. If corrections piled up, the cooldown would be 0.1 and not
        // 0.3, and the ratio 11000 and not 10500.
        for (var i = 0; i < 2; i++)
            Receive(new GS2U_MySkillFix { m_fixList = [new() { m_skillID = Slash, m_fixIDList = [1, 2] }] });
        // The player's corrected copy is compared with the shared definition, which must keep its
        // 0.5 seconds, its one target and its ratio of 10000.
        var (own, shared) = (player.skillComponent!.GetSkillProto(Slash, 1)!, SkillManager.Instance.GetSkillProto(Slash)!);
        Assert.Equal([[2, 0, 0, 3], [1, 0, 0, 5]], own.Target);
        Assert.Equal((0.3f, 0.5f, 1), (MathF.Round(own.m_coolDown, 3), shared.m_coolDown, shared.Target!.Count));
        Assert.Equal((10500, 7, 10000, 0), (own.m_skillRatio, own.m_skillValue, shared.m_skillRatio, shared.m_skillValue));

        // Three uses exhaust the corrected skill. A message without entries changes nothing, while
        // an entry for Slash without ids takes its corrections away and makes the skill usable
        // again.
        for (var i = 0; i < 3; i++) player.skillComponent.UseSkillSuccess(Slash);
        Assert.Equal(EUseSkillError.NotEnoughCost, player.skillComponent.IsCanUseSkill(Slash));
        Receive(new GS2U_MySkillFix());
        Assert.Equal(EUseSkillError.NotEnoughCost, player.skillComponent.IsCanUseSkill(Slash));
        Receive(new GS2U_MySkillFix { m_fixList = [new() { m_skillID = Slash }] });
        own = player.skillComponent.GetSkillProto(Slash, 1)!;
        Assert.Equal((0.5f, 10000), (own.m_coolDown, own.m_skillRatio));
        Assert.Equal(EUseSkillError.None, player.skillComponent.IsCanUseSkill(Slash));
    }

    [Fact]
    public void The_servers_corrections_outlast_another_shape_and_reach_skills_that_only_others_trigger()
    {
        Table("SkillCorr", "ID,CorrWay,CDPara\n1,3,0 -200 0 0");
        Table("TransformModel", $"ID,ModelScal,Type,SkillMain\n7,1,1,{Bite}");
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        var player = Fighter();
        Receive(new GS2U_MySkillFix { m_fixList = [new() { m_skillID = Slash, m_fixIDList = [1] }, new() { m_skillID = Bite, m_fixIDList = [1] }] });
        // The buff turns the player into shape 7, whose main skill is Bite, and its removal turns
        // it back. Both cooldowns must still be 200 ms shorter afterwards: 0.3 for 0.5 and 1.8 for
        // 2.
        Receive(new GS2U_AddBuff { m_id = 77, m_actor_id = player.code, m_caster_id = player.code, m_buff_data_id = 1, m_allValidTime = 9 });
        Receive(new GS2U_DelBuff { m_id = 77, m_actor_id = player.code, m_buff_data_id = 1 });
        var skills = player.skillComponent!;
        Assert.Equal((0.3f, 1.8f), (skills.GetSkillProto(Slash, 1)!.m_coolDown, skills.GetSkillProto(Bite, 1)!.m_coolDown));
    }

    [Fact]
    public void What_the_server_tells_of_the_player_s_buffs_while_the_map_loads_still_holds_there()
    {
        const int Shape = 1, Red = 2;
        // The global setup names buff 2 as the red one, which is how its three layers become the
        // RedBuffCount of 3 checked at the end.
        Table("globalSetup", $"Index,Param\nWildAuto_RedBuffID,{Red}");
        Table("TransformModel", $"ID,ModelScal,Type,SkillMain\n7,1,1,{Bite}");
        Table("BuffBase", $"ID,TimePara,EffectType,BUFF_ICON\n{Shape},6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7,\n{Red},6000 6000 1 9,,red");
        Fighter();
        // The callback delivers the messages during the change of map, for the player it is
        // handed. It can be static because Shape and Red are constants and nothing is captured.
        var player = Enter(Field, 4, 4, static player =>
        {
            foreach (var (id, layers) in (ReadOnlySpan<(int, sbyte)>)[(Shape, 1), (Red, 3)])
                Receive(new GS2U_AddBuff
                {
                    m_id = (ulong)id, m_actor_id = player.code, m_caster_id = player.code, m_buff_data_id = id, m_layoutNum = layers
                });
        });
        Assert.Equal((7u, Bite, 3u), (player.TransformID, player.skillComponent!.GetBaseSkillID(SkillIndexType.Transform), player.RedBuffCount));
    }

    [Theory]
    [InlineData(true, true, 7, Bite)]
    [InlineData(false, true, 7, Bite)]    // it came after the death
    [InlineData(true, false, 0, Slash)]   // it has ended since
    public void Who_is_revived_has_the_shape_that_the_server_still_gives_and_its_skills(bool isFirst, bool lasts, uint shape, uint attack)
    {
        Rules("TimeLimit", "300", EMapAI.WildMap);
        Table("TransformModel", $"ID,ModelScal,Type,SkillMain\n7,1,1,{Bite}");
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        var player = Fighter();
        var buff = new GS2U_AddBuff { m_id = 77, m_actor_id = player.code, m_caster_id = player.code, m_buff_data_id = 1 };
        if (isFirst) Receive(buff);
        Receive(new GS2U_Dead { m_deadActorCode = player.code });
        // Three seconds pass between death and revival, so the late buff reaches a player who is
        // already dead.
        Fight(3);
        if (!isFirst) Receive(buff);
        if (!lasts) Receive(new GS2U_DelBuff { m_id = 77, m_actor_id = player.code, m_buff_data_id = 1 });
        Receive(new GS2U_PlayerRebornResult { m_playerID = player.code, m_x = 8, m_y = 9 });
        // The base attack is kept per index: without a shape it is looked up under Self and must
        // be Slash, with shape 7 under Transform and must be Bite.
        Assert.Equal((shape, attack), (player.TransformID,
            player.skillComponent!.GetBaseSkillID(shape == 0 ? SkillIndexType.Self : SkillIndexType.Transform)));
    }

    [Fact]
    public void The_corrections_of_one_character_do_not_reach_the_next_after_a_login()
    {
        Table("SkillCorr", "ID,CorrWay,CDPara\n1,3,0 -200 0 0");
        Table("BuffCorr", "ID,CorrWay,TimePara\n8,3,1000 1000 0 0");
        var player = Fighter();
        Receive(new GS2U_MySkillFix { m_fixList = [new() { m_skillID = Slash, m_fixIDList = [1] }, new() { m_skillID = Bite, m_fixIDList = [1] }] });
        Receive(new GS2U_MyBuffFix { m_fix_list = [new() { m_fix_type = 1, m_fix_param = 0, m_fix_id = 8 }] });
        // Leaving for the login has to drop the corrections before the book is rebuilt by Reset.
        // Slash is then back at 0.5, Bite is not found at all, and the buff times pass through
        // FixTimePara unchanged.
        player.BackToLogin();
        player.skillComponent!.Reset();
        Assert.Equal((0.5f, null), (player.skillComponent.FindSkillProto(Slash)!.m_coolDown, player.skillComponent.FindSkillProto(Bite)));
        Assert.Equal([5000, 5000, 1, 1], BuffManager.Instance.FixTimePara(0, [5000, 5000, 1, 1])!);
    }

    [Theory]
    [InlineData(1, 5)]
    [InlineData(3, 12)]   // the mark has faded
    [InlineData(1, 5.5f, true)]   // a gate has closed there
    public void A_skill_leads_back_to_the_place_that_another_has_marked(double later, float x, bool gateCloses = false)
    {
        // The fighter starts at x 2 and faces right, so a mark 3 ahead lies at x 5. Bite, whose
        // action resets to the mark, is cast after the player has been moved to x 12.
        Action(1001, "3 Recal 3");
        Action(2001, "3 Recal resets");
        var player = Fighter();
        player.SetDirection(Vector3.Right);
        player.UseSkill(Slash, null, 0);
        Fight(1.2);
        player.SetPosition(new Vector3(12, 0, 2), true);
        // The closed gate is a box one wide around x 5. The marked point is inside it, so the
        // player arrives at its edge, 5 + 0.5 = 5.5.
        if (gateCloses) Scene.navigator!.EnableBlocker(Scene.navigator.AddAABBBlocker(new Vector2(5, 2), new Vector2(1, 4)));
        // Bite is used 2.2 seconds after Slash in the first case and still finds the mark; after
        // 4.2 seconds it does not, and the player stays at x 12.
        Fight(later);
        player.UseSkill(Bite, null, 0);
        Fight(0.5);
        Assert.Equal(x, player.position.x, 0.01f);
    }

    [Theory]
    [InlineData(5, 6)]
    [InlineData(2, 2)]   // out of reach
    public void A_skill_marks_the_place_behind_its_target(int reach, float x)
    {
        // The wolf at x 5 is 3 away from the fighter at x 2. A limit of 5 allows the mark one step
        // behind the wolf, at x 6; a limit of 2 leaves it at the caster's own place.
        Action(1001, $"3 Recal at-target 1\nlimit {reach}");
        var player = Fighter();
        player.UseSkill(Slash, [Wolf(1, 5, 2).code], 0);
        Fight(0.5);
        Assert.Equal(x, player.skillComponent!.Recal!.m_pos.x, 0.01f);
    }

    /// <summary>
    /// A second has 30 frames: 0.25 gives 7.5 and becomes 8, 0.75 gives 22.5 and becomes 22, while
    /// 0.26 gives 7.8 and 0.24 gives 7.2.
    /// </summary>
    [Theory]
    [InlineData(0.25f, 8)]   // half-way, to the even one
    [InlineData(0.75f, 22)]
    [InlineData(0.26f, 8)]
    [InlineData(0.24f, 7)]
    public void Time_is_rounded_to_the_nearest_frame(float seconds, int frame) => Assert.Equal(frame, Skill.FrameAt(seconds));
}
