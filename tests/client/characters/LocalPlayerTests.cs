/*
 * Drives the player's own character, made by Fighter(), through simulated map time and checks how
 * it ends up: battle state, walks, death, buffs, skills, script calls and queued commands. A test
 * writes the rules, tables and scripts it needs before it makes a character, then lets time run
 * with Fight(seconds) and asserts. Where a rule differs between the own player and others,
 * Stranger(...) supplies the second character. Script callbacks made with note are read back
 * through Noted.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class LocalPlayerTests() : FightTest(clientRun: false)
{
    [Theory]
    [InlineData(EMapAI.WildMap, true)]
    [InlineData(EMapAI.SeaFight, false)]
    [InlineData(EMapAI.XORoom, false)]
    public void The_map_decides_whether_the_player_stays_armed_after_a_fight(EMapAI kind, bool stays)
    {
        Rules("TimeLimit", "300", kind);
        var player = Fighter();
        player.IsBattleState = true;
        // The flag is set by hand and no blow follows, so time alone can clear it. After 4.5
        // seconds it must still be there; after 5.5 it is gone on SeaFight and XORoom, while
        // WildMap keeps it.
        Fight(4.5);
        Assert.True(player.IsBattleState);
        Fight(1);
        Assert.Equal(stays, player.IsBattleState);
    }

    [Theory]
    [InlineData(EMapAI.WildBoss, 31, 12)]
    [InlineData(EMapAI.WildBoss, 0, 2)]
    [InlineData(EMapAI.WildMap, 31, 2)]
    public void The_revived_player_walks_back_to_the_wild_boss_that_it_chose(EMapAI kind, int chosen, float endsAt)
    {
        Rules("TimeLimit", "300", kind);
        // The second number of the list is the monster that the row belongs to and the third is
        // the x where the walk ends. With 31 chosen on WildBoss the player therefore gets to x 12;
        // with 0 chosen no entry matches, and on WildMap the list is not followed, so x stays 2.
        Table("MapAutoMove", $"ID,MapAutoMove\n{Field},\"{{1,31,12,2,1,1}}\"");
        Scripts($"TheOmenManager = {{ curSelectMonster = {chosen} }}");
        var player = Fighter();
        player.OnRevive();
        Fight(5);
        Assert.Equal(endsAt, player.position2d.x, 0.1f);
    }

    [Theory]
    [InlineData(EMapAI.NormalMain, true, "Players/Bones")]
    [InlineData(EMapAI.Heavy, true, "Gravestone")]
    [InlineData(EMapAI.Heavy, false, "Gravestone")]
    public void Who_dies_in_another_shape_lies_there_in_its_own_or_under_a_stone(EMapAI kind, bool isOwn, string body)
    {
        Rules("TimeLimit,CorpseRemain", "300,1", kind);
        HaveBodies("Gravestone", "Dragon");
        Table("Model", "ID,Model,ModelLow,Occupation\n11,PaddedCoat,PaddedCoat,1\n12,Gravestone,Gravestone,0\n13,Dragon,Dragon,0");
        // TransformID 7 leads through this row to model 13, the dragon. The two globalSetup keys
        // below both lead to model 12, the gravestone, so the result does not depend on which of
        // them is read.
        Table("TransformModel", "ID,Model,ModelScal\n7,13,1");
        Table("globalSetup", "Index,Param\nHeaven_Tomb,12\nHeavenTomb2,12");
        var own = Fighter();
        Player player = isOwn ? own : Stranger(8, 5, 5);
        NewClothes();
        // Taken after the change of clothes, because this is the body that the revival at the end
        // has to bring back.
        var alive = Body();
        player.TransformID = 7;
        Assert.Equal("Dragon", Body());
        player.SpecDead = true;
        player.HandleDeadMsg(new GS2U_Dead());
        Assert.Equal(body, Body());
        // Clothes changed on a corpse must not replace the bones or the stone, and neither may a
        // transformation that starts and ends while the player is dead.
        NewClothes();
        Assert.Equal(body, Body());
        player.TransformID = 7;
        player.TransformID = 0;
        Assert.Equal(body, Body());
        player.OnRevive();
        Assert.Equal(alive, Body());

        void NewClothes()
        {
            foreach (var part in new[] { CharacterBaseAttribute.EquipmentBody, CharacterBaseAttribute.LowEquipmentBody })
            {
                // Going through 0 makes the property change even if it was 11 already, so the
                // second call, on the dead player, is a real change of clothes too.
                player.SetBaseProp(part, 0f);
                player.SetBaseProp(part, 11f);
            }
        }

        string Body()
        {
            // A body is swapped over several updates, so one second passes in ten steps before the
            // name is read. Both the fight and the avatar manager have to be moved on in each
            // step.
            for (var step = 0; step < 10; step++)
            {
                Fight(0.1);
                AvatarManager.Instance.Update(0.1f);
            }
            // Cuts the folder off, so that "Prefabs/Dragon" becomes "Dragon".
            return player.characterSkin!.Get(EquipmentType.Clothing)!.res["Prefabs/".Length..];
        }
    }

    [Fact]
    public void A_death_is_finished_once_also_when_the_states_begin_anew()
    {
        var player = Fighter();
        var ends = 0;
        // A listener that throws must not stop the death half way: the callback below still has to
        // come, and the message is expected among the errors at the end.
        player.HPUpdate += static (_, _) => throw new InvalidOperationException("stumbled");
        player.DeadCallBack += () => ends++;
        player.SetBattleHP(0, HPUpdateType.Normal);
        player.SpecDead = true;
        player.HandleDeadMsg(new GS2U_Dead());
        Fight(0.5);
        // Starting the states anew on a dead player must leave it in Dead without a second
        // DeadCallBack, so ends stays 1.
        player.InitStateAutomat();
        Fight(0.5);
        Assert.Equal((1, true), (ends, player.IsEntityState((uint)EntityState.Dead)));
        ExpectError("stumbled");
    }

    /// <summary>
    /// Buff 1 is on the player when the script asks. An unknown id gives 0, and so does buff 4,
    /// which is in another group. Buff 2 shares group 5 at a higher level and gives 3; buff 3
    /// shares group and level and gives 4.
    /// </summary>
    [Theory]
    [InlineData("404", 0)]
    [InlineData("1", 2)]       // its own, and a minute more fits
    [InlineData("1, 2", 1)]
    [InlineData("2", 3)]
    [InlineData("3", 4)]
    [InlineData("4", 0)]
    public void A_script_asks_what_a_buff_would_do_beside_the_one_that_the_player_has(string arguments, long answer)
    {
        Table("BuffBase", """
            ID,TimePara,groupID,level,Replace
            1,60000 150000 1 1,5,1,1
            2,1000 1000 1 1,5,2,1
            3,1000 1000 1 1,5,1,1
            4,1000 1000 1 1,6,1,1
            """);
        Scripts($"Shop = {{ ask = function(player) return player:CheckAdd({arguments}) end }}");
        var player = Fighter();
        BuffManager.Instance.AddLocalBuff(player.code, player.code, 1);
        Assert.Equal(answer, LuaConfigManager.Instance.GetCfg("Shop")!.Get<LuaFunction>("ask")!.Call(player)![0]);
    }

    [Fact]
    public void An_attacker_is_an_enemy_for_as_long_as_the_server_says()
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Rules("TimeLimit", "300", EMapAI.WildMap);
        var (player, other) = (Fighter(), Stranger(8, 5, 2));
        // The order matters: status 1 makes the enemy first, so that 0 has something to take back.
        foreach (var status in (byte[])[1, 0])
        {
            Receive(new GS2U_fight_back_status { m_target_player_id = other.code, m_status = status });
            Assert.Equal(status == 1, player.GetRelation(other, (int)Force.Enemy));
            // The attacker leaves the view and comes again as a new character. The relation must
            // outlast the old object, in both directions.
            Receive(new GS2U_ActorDisapearList { m_info_list = [other.code] });
            Fight(0.2);
            other = Stranger(8, 5, 2);
            Assert.Equal(status == 1, player.GetRelation(other, (int)Force.Enemy));
        }
    }

    [Theory]
    [InlineData("8, 0, 2", 0, "there")]
    [InlineData("LuaStructInit.GetVector3(8, 0, 2)", 0, "there")]
    [InlineData("14, 0, 2", 0, "")]   // in the wall: the walk ends at a point of the map's way, five units short
    [InlineData("14, 0, 2", 6, "there")]
    public void A_script_that_sends_the_player_somewhere_hears_of_it_only_when_it_got_near(string point, int distance, string heard)
    {
        // Each of the 40 rows has 20 open cells and then 20 of wall. The point at x 14 lies in the
        // wall half, so the walk stops at WayPoint1 with x 9. That is 5 units short: a distance of
        // 6 accepts it, a distance of 0 does not.
        Ground("field", [.. Enumerable.Repeat(new string('.', 20).PadRight(40, '#'), 40)]);
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 9, 2), ("WayPoint2", 9, 12));
        Scripts($"Quest = {{ send = function(player) player:SetMoveTargetForLua({point}, note 'there', {distance}) end }}");
        var player = Fighter();
        LuaConfigManager.Instance.GetCfg("Quest")!.Get<LuaFunction>("send")!.Call(player);
        // Half a second is too short for the walk, so a callback that fires at the start instead
        // of on arrival is caught here.
        Fight(0.5);
        Assert.Equal("", Noted);
        Fight(3);
        Assert.Equal(heard, Noted);
    }

    [Theory, InlineData(true, "a b 2"), InlineData(false, "a b")]
    public void All_passive_commands_run_and_of_the_own_controls_only_the_latest(bool isOwn, string expected)
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Character[] players = [Fighter(), Stranger(8, 5, 2)];
        var queue = players[isOwn ? 0 : 1].QueueActionCmdController!;
        var taken = new List<string>();
        // Digits are queued as the player's own actions, letters as passive ones. For the own
        // player "1" gives way to "2", which runs after both passive commands: "a b 2". For a
        // stranger neither digit is heard of.
        foreach (var name in (string[])["1", "a", "2", "b"])
        {
            var command = ActionCmd.New();
            ActionCmdEx.SetId(command, EActionCmdId.Idle);
            // Killed and finished commands are noted alike, so a name missing from the list means
            // that neither callback came.
            command.onKill = command.onFinish = _ => taken.Add(name);
            if (char.IsDigit(name[0])) queue.QueueAction(command);
            else queue.QueuePassiveAction(command);
        }
        // Stopping does not empty the queue: it still counts as executing right after, and is idle
        // only once the commands have run.
        queue.StopAction();
        Assert.True(queue.IsActionExecuting());
        Fight(0.5);
        Assert.Equal((expected, false), (string.Join(' ', taken), queue.IsActionExecuting()));
    }

    [Theory]
    [InlineData(SkillShowType.ActiveSkill, true)]
    [InlineData(SkillShowType.ForwardRoll, true)]
    [InlineData(SkillShowType.FlyForward, true)]
    [InlineData(SkillShowType.Pursuit, false)]
    public void Some_skills_break_into_a_base_attack(SkillShowType type, bool breaksIn)
    {
        const uint Second = 1002;
        // The rows differ only in their id and in the last number of the third field, the show
        // type. The second skill comes 0.3 seconds into the first, while that one still runs, so
        // CurrentSkill tells whether it broke in.
        Skills($"""
            {Slash},{Slash},0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Second},{Slash},0 0 {(int)type},2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            """);
        var (player, wolf) = (Fighter(), Wolf(1, 4, 2));
        Learn(player, Slash, Second);
        player.UseSkill(Slash, wolf);
        Fight(0.3);
        player.UseSkill(Second, wolf);
        Fight(0.3);
        Assert.Equal(breaksIn ? Second : Slash, player.CurrentSkill!.SkillID);
    }

    [Theory, InlineData(EMapAI.MainCity, "begins", "begins ends"), InlineData(EMapAI.WildMap, "", "")]
    public void Who_stands_long_in_the_city_plays_by_itself_until_it_walks(EMapAI kind, string standing, string walking)
    {
        Rules("TimeLimit", "300", kind);
        Write("resources/Prefabs/Hero.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n11,Hero,Hero");
        // Hook_StayTime is 20. After 19 seconds nothing may be noted; after 44 the city has noted
        // "begins" just once, and WildMap still nothing.
        Table("globalSetup", "Index,Param\nHook_StayTime,20");
        Scripts("AutohostManager = { EnterStateAutoHost = note 'begins', BreakStateAutoHost = note 'ends' }");
        var player = Fighter();
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 11f);
        player.MoveTo(new Vector3(4, 0, 2), 0);
        Fight(19);
        Assert.Equal("", Noted);
        Fight(25);
        Assert.Equal(standing, Noted);
        player.MoveTo(new Vector3(8, 0, 2), 0);
        Fight(2);
        Assert.Equal(walking, Noted);
    }
}
