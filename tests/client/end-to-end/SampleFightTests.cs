/*
 * Plays fights, tasks and map changes in the sample world, both on Field, where the server counts
 * the blows, and in Trial, which the client runs alone and reports at the end. A test starts the
 * servers, then Enter creates a character and GoTo takes it to a map and returns the hero found
 * there. Trial tests call Wake to bring out the monsters before they use Kill, which deals damage
 * straight in the client. Some tests replace tables or maps, and this has to be done before the
 * client starts. Until and Step move the game on between actions and checks.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Fights in the sample world: one that its server counts, and one that the client runs alone.</summary>
public sealed class SampleFightTests : EndToEndTest
{
    /// <summary>
    /// Field and Trial are map ids and the others are skill ids. Trial and Leap share the number
    /// 1003, so the value alone does not tell which is meant.
    /// </summary>
    private const uint Field = 1002, Trial = 1003, Slash = 1001, Leap = 1003, Blessing = 1004, Wave = 1005;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_player_kills_a_wolf_and_is_bitten(bool hidesMonsters)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // Set before the hero enters the field, so the monsters arrive with the setting in force.
        // Hidden ones must bite and die like the others.
        GameSettingManager.Instance.HideNormalMonster = hidesMonsters;
        var player = GoTo(Field);
        Walk(10, -20);
        // A loss of health is the bite from the test's name; it also means that a wolf is close
        // enough for the nearest monster to be in reach.
        Until(() => player.BattleHp < player.MaxHP);
        var wolf = Scene.monsters.Cast<Character>().MinBy(monster => player.GetDistance2d(monster.position))!;
        Until(() =>
        {
            // A new blow is begun only when the last has ended, as this runs in each poll until
            // the wolf is dead.
            if (player.CurrentSkill == null) player.UseSkill(Slash, [wolf.code], 0);
            return wolf.IsDead();
        });
        // The last blow may be worth more than what was left, yet the health must end at exactly
        // zero.
        Assert.Equal(0, wolf.BattleHp);
        Assert.Empty(ServerLog);
    }

    [Theory, InlineData(0), InlineData(0.7)]
    public async Task A_held_attack_button_goes_on_from_blow_to_blow(double lag)
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        Walk(10, -20);
        // Delays the server's answer to each use of a skill. The chain of blows must come out the
        // same without a lag and with 0.7.
        servers.Tell(world => world.Answers[U2GS_UseSkill.ID] = Answer.Late(lag));
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown)
        {
            Position = MiddleOf(Find<Transform>("UseSkillPanel", "Panel/Panel/Normal/Button_SkillBase")),
        });
        var blows = new List<uint>();
        // A blow is noted when its id differs from the last one noted, so a cast that lasts many
        // frames counts once: 1001, 1001, 1006 gives two entries. On the empty list LastOrDefault
        // gives 0, which lets the first in. The finger is not lifted, and the short frames of 0.02
        // keep a quick change from slipping between two polls.
        Until(() =>
        {
            if (player.CurrentSkill is { } cast && blows.LastOrDefault() != cast.SkillID) blows.Add(cast.SkillID);
            return blows.Count == 4;
        }, seconds: 0.02f);
        Assert.Equal([1001, 1006, 1001, 1006], blows);
        Assert.Empty(ServerLog);
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task What_is_touched_during_a_skill_follows_it(bool isLed)
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        // With the joystick held, the hero has somewhere to go as soon as the skills are over; the
        // last check tells the two cases apart by that.
        if (isLed) PlayerController.m_inputer!.JoystickDragBegin(0);
        Step(2);
        foreach (var touched in new[] { 1002u, Leap, Wave, Blessing, Slash })
        {
            player.UseSkill(touched, null, 0);
            // The skill is touched once, then it has up to 100 frames of 0.02, two seconds, to
            // become the current one. From the second on, the touch can fall into the skill before
            // it and must be remembered until that gives way.
            for (var frame = 0; frame < 100 && player.CurrentSkill?.SkillID != touched; frame++) Step(1, 0.02f);
            Assert.Equal(touched, player.CurrentSkill?.SkillID);
        }
        var place = player.position;
        Step(20);
        // After the last skill, whoever is led by the joystick has gone more than 4 away, and the
        // other has not.
        Assert.Equal(isLed, player.GetDistance2d(place) > 4);
    }

    [Fact]
    public async Task The_wave_of_light_hits_the_wolf_that_it_is_aimed_at()
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        Walk(10, -20);
        Until(() => player.BattleHp < player.MaxHP);
        for (var cast = 0; cast < 4; cast++)
        {
            // The wolves and the player are set to 9000 before each cast. Nobody dies over the
            // four rounds, and a value below 9000 afterwards comes from this round.
            servers.Tell(world => world.Players.Single().Map.Monsters.Append<Actor>(world.Players.Single()).ToList().ForEach(one => one.Hp = 9000));
            // No target is named, so the aim is found by the game itself. That is what the test is
            // about.
            player.UseSkill(Wave, null, 0);
            Step(65);
            Assert.Contains(servers.Ask(world => world.Players.Single().Map.Monsters.Select(wolf => wolf.Hp).ToList()), hp => hp < 9000);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_boar_that_is_hit_from_afar_comes_to_defend_itself(bool isHit)
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        Walk(10, -2);
        var boar = Scene.monsters.MinBy(monster => player.GetDistance2d(monster.position))!;
        // The tolerance lets 7.4 to 8.6 pass. The boar has to start well outside the 3 that the
        // later check calls near.
        Assert.Equal(8, player.GetDistance2d(boar.position), 0.6f);
        if (isHit)
        {
            player.UseSkill(Wave, [boar.code], 0);
            Until(() => boar.BattleHp < boar.MaxHP);
        }
        // Both cases wait equally long, so the boar that was not hit serves as the comparison: it
        // must neither come near in these steps nor bite in the twelve after them.
        Step(30);
        Assert.Equal(isHit, player.GetDistance2d(boar.position) < 3);
        Step(12);
        Assert.Equal(isHit, player.BattleHp < player.MaxHP);
        Assert.Empty(ServerLog);
    }

    [Theory, InlineData(Field), InlineData(Trial)]
    public async Task A_leap_leads_ahead(uint map)
    {
        await using var servers = await StartServers();
        var player = Enter(map);
        var place = player.position;
        player.UseSkill(Leap, null, 0);
        Step(15);
        // The leap has to cover the same ground whether the server runs the map or the client
        // does, so one range serves both cases.
        Assert.InRange(player.GetDistance2d(place), 2.4f, 2.8f);
    }

    [Fact]
    public async Task The_servers_wolves_surround_a_player_who_stands_between_them()
    {
        await using var servers = await StartServers();
        Enter(Field);
        // Two wolves live there; the player appears inside the first.
        servers.Tell(world => (world.Players.Single().X, world.Players.Single().Z) = (84, 94));
        // Both wolves must be casting at the same time, which means that each has found a place
        // from which it can bite.
        Until(() => servers.Ask(world => world.Players.Single().Map.Monsters.Count(wolf => wolf.Cast != null)) == 2);
        var pack = servers.Ask(world => world.Players.Single().Map.Monsters.Where(wolf => wolf.Cast != null).ToArray());
        // Near enough to reach the player and not inside them. The next line asks for the same
        // least distance between the wolves, so they may not stand in one spot either.
        Assert.All(pack, wolf => Assert.InRange(wolf.DistanceTo(84, 94), 1.1f, 2));
        Assert.True(pack[0].DistanceTo(pack[1]) > 1.1f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_rider_who_casts_a_skill_continues_at_walking_speed(bool isRefused)
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        // Taken before mounting, as the measure to which the speed must return after the cast.
        var onFoot = player.Speed;
        Network.Networker.Instance.SendMessage(new U2GS_MountChangeStatus { m_mountStatus = 1 });
        Until(() => player.IsOnMount() && player.Speed > onFoot);
        // Puts the skill on a long cooldown in the server's world alone, so the client still casts
        // it and the server turns it down. The rider must end up on foot in that case as well.
        if (isRefused) servers.Tell(world => world.Players.Single().StartCooldown(BuiltSample.Plan.Skills.Single(skill => skill.Id == Slash), 1000));
        player.UseSkill(Slash, [], 0);
        Until(() => player.Speed == onFoot);
        Assert.False(player.IsOnMount());
        // Client and server must agree; otherwise the hero would walk on one side and ride on the
        // other.
        Assert.False(servers.Ask(world => world.Players.Single().Rides));
    }

    [Fact]
    public async Task A_killed_monster_drops_gold_for_its_killer()
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        Walk(10, -20);
        Until(() => player.BattleHp < player.MaxHP);
        // One blow is now enough for any monster on the map, so the test does not depend on how
        // strong the hero is.
        servers.Tell(world => world.Players.Single().Map.Monsters.ToList().ForEach(monster => monster.Hp = 1));
        var wolf = Scene.monsters.Cast<Character>().MinBy(monster => player.GetDistance2d(monster.position))!;
        Until(() =>
        {
            if (player.CurrentSkill == null) player.UseSkill(Slash, [wolf.code], 0);
            return Scene.dropItems.Count == 3;
        });
        // The three drops must disappear by themselves, for nothing here picks them up. The gold
        // in the menu then shows that they reached the hero's purse.
        Until(() => Scene.dropItems.Count == 0);
        Until(() => Find<Text>("NewMainMenuPanel", "Head/Gold").Value == "9");
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task Nobody_sees_the_coins_of_others()
    {
        await using var servers = await StartServers();
        Enter(Field);
        using var other = Invite(servers, Field);
        // In one go on the server, the other player is set onto the first wolf, which has 1 health
        // left, and Ask returns its code for the strike. The 5000 health is a known start for the
        // check below.
        other.Strike(servers.Ask(world =>
        {
            var hunter = world.Players.Single(player => player.Code == other.Code);
            var wolf = hunter.Map.Monsters.First();
            (hunter.X, hunter.Z, wolf.Hp) = (wolf.X, wolf.Z, 1);
            hunter.Hp = 5000;
            return wolf.Code;
        }));
        // Players.First() is the client's own hero, who came into the world before the bystander;
        // the drops are counted on that hero's map.
        Until(() => servers.Ask(world => world.Players.First().Map.Drops.Count == 3));
        Step(5);
        // The wolf has given its slayer a little health.
        Assert.Equal(5100, ((Character)Scene.FindEntity(other.Code)!).BattleHp);
        Assert.Empty(Scene.dropItems);
        GoTo(1001);
        GoTo(Field);
        // The second number shows that the server still holds the three drops. So the client's
        // empty list after the return means they are kept from it, and not that they are gone.
        Assert.Equal((0, 3), (Scene.dropItems.Count, servers.Ask(world => world.Players.First().Map.Drops.Count)));
    }

    [Fact]
    public async Task A_monster_that_was_hit_before_a_logout_counts_after_it()
    {
        await using var servers = await StartServers();
        Enter(Field);
        Walk(10, -20);
        servers.Tell(world =>
        {
            var me = world.Players.Single();
            (me.Hero.Task, me.Hero.TaskProgress) = (102, 1);
            // Each monster has one health left and already lists the hero among its hunters, as if
            // struck before the logout.
            foreach (var monster in me.Map.Monsters)
            {
                monster.Hp = 1;
                monster.Hunters.Add(me);
            }
        });
        Scene.HeartBeater!.BackToLogin();
        LogInAgain();
        Until("NewMainMenuPanel");
        // Strikes the nearest monster whenever the hero is there and free. Right after the login
        // there may be no hero or no monster; the patterns then skip the blow and the poll goes
        // on. The task after 102 shows that the kill was credited.
        Until(() =>
        {
            if (Scene.localPlayer is { CurrentSkill: null } player
                && Scene.monsters.MinBy(monster => player.GetDistance2d(monster.position)) is { } wolf)
                player.UseSkill(Slash, [wolf.code], 0);
            return TaskManager.Instance.GetCurrentTaskID() == 103;
        });
    }

    [Fact]
    public async Task A_boss_and_its_bar_show_only_near_it()
    {
        await using var servers = await StartServers();
        Enter(Field);
        Step(20);
        Assert.False(Bar().ActiveSelf);
        // The boss bar must follow where the hero is: closed at first, open at this spot and
        // closed again far from it.
        PutAt(8, 18);
        Until(() => Bar().ActiveSelf);
        PutAt(0, -30);
        Until(() => !Bar().ActiveSelf);

        // Moves the player in the server's world, with x and z counted from the middle of the map.
        // The client is not told here and has to learn the new place from the server.
        void PutAt(float x, float z) => servers.Tell(world =>
            (world.Players.Single().X, world.Players.Single().Z) = (Sample.MapSource.Middle.x + x, Sample.MapSource.Middle.y + z));
        static GameObject Bar() => Find<Transform>("TargetUIPanel", "Panel/bossUI").GameObject;
    }

    [Fact]
    public async Task Who_picks_the_herb_is_followed_by_a_fox_to_the_healing_spring()
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        Walk(-19, -34);
        Scene.collections.Single(find => find.dataId == 1).OnSelect(false);
        // The pet is the reward for the herb, so its arrival shows that the picking has run to its
        // end on the server and come back.
        Until(() => player.Pet != null);
        Walk(-21, -27);
        Until(() => player.GetBuffWithConfig(5002) != null);
        // The fox has followed over the walk to the spring if it is within 2.5 of the hero there.
        Until(() => player.Pet!.GetDistance2d(player.position) < 2.5f);
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task The_foxs_fire_burns_the_wolf_that_comes_near()
    {
        await using var servers = await StartServers();
        var player = Enter(Field);
        servers.Tell(world =>
        {
            var me = world.Players.Single();
            me.Hero.Pet = 1;
            // Changing the pet in the world tells the client nothing, so the hero's look is sent
            // again and the client takes the fox from that.
            me.Map.Send(new GS2U_PlayerList { m_info_list = [me.Look()] });
        });
        Until(() => player.Pet != null);
        Walk(10, -20);
        // The hero uses no skill in this test, so a wolf that has lost health was not hurt by a
        // blow of hers.
        Until(() => servers.Ask(world => world.Players.Single().Map.Monsters.Any(monster => monster.Hp < monster.MaxHp)));
        Assert.Empty(ServerLog);
    }

    [Theory]
    [InlineData(Field)]
    [InlineData(Trial)]
    public async Task A_blessing_is_for_the_one_who_speaks_it(uint map)
    {
        await using var servers = await StartServers();
        var player = Enter(map);
        // Nothing may be in force before the cast; otherwise the wait below could end on an older
        // buff.
        Assert.Empty(player.BuffList);
        player.UseSkill(Blessing, null, 0);
        Until(() => player.GetBuffWithConfig(5001) != null);
        Assert.All(Scene.monsters, monster => Assert.Empty(monster.BuffList));
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task The_trial_ends_when_all_its_monsters_are_dead()
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        var battle = BattleManager.Instance;
        // No wave has come yet, out of one. After Wake the first number must be 1.
        Assert.Equal((0, 1), (Scene.CurWave, Scene.TotalWave));

        Wake();
        // Also those whose bodies were at hand move their limbs.
        Until(() => Scene.monsters.TrueForAll(monster => monster.animation?.HasClip("attack_1") == true));
        // False sorts before true, so the boss comes last. The list is copied first, because the
        // scene's own may change while its monsters die.
        foreach (var monster in Scene.monsters.OrderBy(monster => monster.IsMonsterBoss()).ToList())
        {
            // Looked at before each kill: as long as one monster lives, the battle must still be
            // going on.
            Assert.Equal((1, BattleState.Playing), (Scene.CurWave, battle.CurState));
            Kill(player, monster);
        }
        Assert.Equal(BattleState.Success, battle.CurState);
        // Caught right after the last blow. The body may be gone before the result opens, which is
        // why the loop below tests it for null before reading its material.
        var body = Scene.monsters.Single(monster => monster.IsMonsterBoss()).GetMateiralRender(EquipmentType.Clothing)!.Renderers[0]!;
        var whiteFrames = 0;
        Until(() =>
        {
            if (body != null && body.SharedMaterial!.IsKeywordEnabled("USE_RIMLIGHT")) whiteFrames++;
            return LuaCallCS.UIIsOpenByName("ResultPanel");
        });
        // The last blow's slow motion lengthens its flash.
        Assert.InRange(whiteFrames, 2, 6);
        Assert.Equal(("The trial is won", "Gold: 500"), (Find<Text>("ResultPanel", "Title").Value, Find<Text>("ResultPanel", "Box/Gold").Value));
        // The same 500 must be in the server's books, not merely in the panel's text.
        Assert.Equal(500ul, servers.Ask(world => world.Players.Single().Hero.Gold));
        Tap("ResultPanel", "Leave");
        Until(() => Scene.mapId != Trial);
        Assert.Empty(ServerLog);
    }

    [Theory]
    [InlineData(ECopySuccessType.BossDead)]
    [InlineData(ECopySuccessType.PVP)]
    [InlineData(ECopySuccessType.MonsterNumDead, "3001 2")]
    [InlineData(ECopySuccessType.FriendLive, "1", "3003")]
    [InlineData(ECopySuccessType.SelfLive, "1")]
    public async Task A_trial_that_is_won_in_another_way_ends_too(ECopySuccessType way, string condition = "", string friend = "")
    {
        await using var servers = await StartServers();
        // Rewrites the client's map table before the client starts. The header gains a FriendId
        // column, the trial's row gets another way to win and its condition, and the rows that end
        // in 1,1,50 get a value for the new column. Replace changes nothing when its text is not
        // found, so an edit to these places in Mapsetting.csv has to be repeated here.
        Write("GenerateData/Mapsetting.bin", TableFile.FromCsv("Mapsetting.csv", BuiltSample.Sources.Text("tables/Mapsetting.csv")
            .Replace("player_max", "player_max,FriendId").Replace("MapTrial,1,1,1,2,0,", $"MapTrial,1,1,1,{(int)way},{condition},")
            .Replace("1,1,50", $"1,1,50,{friend}")));
        var player = Enter(Trial);
        Wake();
        foreach (var monster in Scene.monsters.ToList())
            if (BattleManager.Instance.CurState == BattleState.Playing) Kill(player, monster);
        Until("ResultPanel");
        Assert.Equal("The trial is won", Find<Text>("ResultPanel", "Title").Value);
    }

    [Theory]
    [InlineData(DeadLine.Closed)]
    [InlineData(DeadLine.KnownToBeClosed)]
    [InlineData(DeadLine.Silent)]
    [InlineData(DeadLine.Silent, "after the cheers")]
    [InlineData(DeadLine.Silent, "in a talk after the cheers")]
    public async Task A_trial_that_is_won_on_a_dead_line_pays_when_the_line_is_back(DeadLine line, string back = "at once")
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        // The line is lost after the monsters have come and before they die, so the victory falls
        // into the time without a server.
        Lose(line, servers);
        foreach (var monster in Scene.monsters.ToList()) Kill(player, monster);
        var isInTalk = back == "in a talk after the cheers";
        if (isInTalk)
        {
            // The talk is begun once the hero has turned to the camera after the victory, so that
            // it lies over the time in which the line comes back.
            Until(() => player.HasFlag(ECharacterFlag.FaceToCamera));
            Scene.DoWaitDialogue([1]);
        }
        // In the late cases the closing scene has run its course before the client finds out about
        // the line; in the others the line comes back as early as possible.
        if (back != "at once") Until(() => Scene.IsPlayedEndCinematic);
        Step(2);
        // Makes the heartbeat count as overdue. This starts the client's way back to the server,
        // which otherwise would not notice a silent line for some time.
        Scene.HeartBeater!.SetHeartBeatOutTime();
        if (isInTalk)
        {
            // The gold is booked while the talk is still open. The result may wait for the talk to
            // end, but the payment may not.
            Until(() => servers.Ask(world => world.Players.Single().Hero.Gold) > 0);
            Step(5);
            Tap("TaskDialoguePanel", "Next");
        }
        Until("ResultPanel");
        Assert.Equal("Gold: 500", Find<Text>("ResultPanel", "Box/Gold").Value);
        // Exactly 500: a result that is sent again after the line returns must not be paid twice.
        Assert.Equal(500ul, servers.Ask(world => world.Players.Single().Hero.Gold));
        Tap("ResultPanel", "Leave");
        Until(() => Scene.mapId != Trial);
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task A_trial_is_left_if_the_server_says_nothing_to_its_repeated_result()
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        // The server takes the trial's result and gives no answer, so the client cannot get the
        // panel from which one would normally leave. It has to find its own way back to the city
        // after the line was lost.
        servers.Tell(world => world.Answers[U2GS_RequestSettleAccounts_info.ID] = Sample.Answer.Silence);
        foreach (var monster in Scene.monsters.ToList()) Kill(player, monster);
        Lose(DeadLine.KnownToBeClosed, servers);
        Until(() => Scene.mapId != Trial);
        Until("NewMainMenuPanel");
    }

    [Theory]
    [InlineData(ECopySuccessType.LocalDead)]
    [InlineData(ECopySuccessType.TimeOut)]
    [InlineData(ECopySuccessType.MonsterAllDead)]
    public async Task The_trial_can_be_tried_again(ECopySuccessType end)
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        if (end == ECopySuccessType.MonsterAllDead) Scene.monsters.ToList().ForEach(monster => Kill(player, monster));
        else if (end == ECopySuccessType.LocalDead) Kill(Scene.monsters[0], player);
        else BattleManager.Instance.CountDown = 1;
        Until("ResultPanel");
        Assert.Equal(end, BattleManager.Instance.FBEndType);
        // Nobody fights on behind it, and no arrow leads on.
        Assert.False(Scene.moveDirectionVfxsObj!.ActiveInHierarchy);
        // When the time is over, the monsters are cleared away. For the other two ends nothing is
        // said about them here.
        if (end == ECopySuccessType.TimeOut) Assert.Empty(Scene.monsters);
        Tap("ResultPanel", "Leave");
        Until(() => Scene.mapId != Trial);
        Until("NewMainMenuPanel");

        GoTo(Trial);
        // Wake ends only when at least four monsters have come, so it shows that the second
        // attempt starts from the beginning.
        Wake();
        Assert.Empty(ServerLog);
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Who_runs_when_the_trials_time_is_over_stands_still_under_the_thumb(bool isOnItsWay)
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        var pad = PlayerController.m_inputer!;
        pad.JoystickDragBegin(90);
        BattleManager.Instance.CountDown = 1;
        Until(() => Scene.IsSettling);
        if (isOnItsWay)
        {
            // In this case the thumb is lifted and the hero is sent to a point 15 away, so it is a
            // walk to a target and not the joystick that must be broken off.
            pad.JoystickDragEnd(90);
            Step();
            Assert.True(player.SetMoveTarget(player.position2d - new Vector2(0, 15), null));
        }
        // Goes on once IsCinematicEnd gives false. The place and the direction taken next are
        // those that must then stay as they are.
        Until(() => !player.IsCinematicEnd(), seconds: 0.02f);
        var (place, facing) = (player.position2d, player.transform!.Forward);
        var thumb = 90;
        var framesWithResult = 0;
        // The thumb turns by one degree in each poll and wraps from 359 to 0, and neither the
        // place nor the facing may change. The count goes up only while the result is open, so the
        // wait ends after 50 polls behind it.
        Until(() =>
        {
            pad.JoystickDrag(++thumb % 360);
            Assert.Equal((place, facing), (player.position2d, player.transform!.Forward));
            return LuaCallCS.UIIsOpenByName("ResultPanel") && ++framesWithResult == 50;
        }, seconds: 0.02f);
    }

    [Theory]
    [InlineData("3", true)]
    [InlineData("4 3", false)]
    public async Task Who_dies_in_the_trial_revives_unless_that_loses_it(string failed, bool revives)
    {
        await using var servers = await StartServers();
        // The field holds the ends that lose the trial. The table already reads 4 3, so the second
        // case leaves it as it is and the first takes the 4 out. With the 4 in it the hero's death
        // is the end, and the later request to revive must do nothing.
        Write("GenerateData/Mapsetting.bin", TableFile.FromCsv("Mapsetting.csv",
            BuiltSample.Sources.Text("tables/Mapsetting.csv").Replace("MapTrial,1,1,1,2,0,4 3,", $"MapTrial,1,1,1,2,0,{failed},")));
        var player = Enter(Trial);
        Wake();
        Kill(Scene.monsters[0], player);
        Step(20);
        NetSender.Instance.SendRequestRevive(1);
        Step(20);
        Assert.Equal(revives, !player.IsDead());
    }

    [Theory]
    [InlineData("when it is lost")]
    [InlineData("over the result")]
    public async Task A_talk_takes_no_result_of_a_lost_trial_away(string talk)
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        // The two cases put the talk on either side of the result: here it is open before the hero
        // dies, below it is opened on top of the finished panel.
        if (talk == "when it is lost") Scene.DoWaitDialogue([1]);
        Kill(Scene.monsters[0], player);
        if (talk == "over the result")
        {
            Until("ResultPanel");
            Scene.DoWaitDialogue([1]);
        }
        Step(60);
        Tap("TaskDialoguePanel", "Next");
        Step(60);
        // The panel must exist, or the lookup throws, and must be visible again after the talk has
        // ended.
        Assert.False(UIManager.Instance.FindUISceneByName("ResultPanel")!.IsHidden);
    }

    [Fact]
    public async Task Who_leaves_a_lost_trial_and_tries_again_at_once_is_not_shown_the_old_result_there()
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        Kill(Scene.monsters[0], player);
        // The hero leaves while the result of the loss is still to come, which is the moment the
        // test needs. The thirty steps after the return give a belated panel time to open.
        Step(25);
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 1001 });
        Until(() => Scene.mapId == 1001 && Scene.IsOnMap);
        GoTo(Trial);
        Step(30);
        Assert.False(LuaCallCS.UIIsOpenByName("ResultPanel"));
    }

    [Fact]
    public async Task A_trial_that_is_lost_while_an_older_result_is_open_shows_its_own()
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        Kill(Scene.monsters[0], player);
        Step(10);
        // The trial is entered again without going through the city, and the hero is fetched anew
        // because the old reference is from the lost attempt. The first attempt's result then
        // opens over the second one.
        player = GoTo(Trial);
        Until("ResultPanel");
        Wake();
        Kill(Scene.monsters[0], player);
        Step(60);
        Assert.False(UIManager.Instance.FindUISceneByName("ResultPanel")!.IsHidden);
    }

    [Theory]
    [InlineData(BattleState.Failed, 0)]
    [InlineData(BattleState.Success, 9)]
    public async Task Only_a_victory_counts_for_a_hunt_in_the_trial(BattleState end, uint slain)
    {
        // In the order of the header in StartServersWithTask: target type 1, nine of monster 3001,
        // at 100, 106. A victory must bring the progress to the full nine, and a defeat must leave
        // it at zero.
        await using var servers = await StartServersWithTask("1,9,3001,100,106");
        var player = Enter(Trial);
        Wake();
        if (end == BattleState.Success) Scene.monsters.ToList().ForEach(monster => Kill(player, monster));
        else Kill(Scene.monsters[0], player);
        Until("ResultPanel");
        Assert.Equal(slain, TaskManager.Instance.GetMainTask()!.m_progress);
    }

    [Fact]
    public async Task In_the_trial_a_player_works_finds_something_and_leaves_through_a_gate()
    {
        // Target type 4, once, with no monster, at 108, 91. DealMainTask below sends the hero
        // there, and the progress reaches 1 when the work is done.
        await using var servers = await StartServersWithTask("4,1,,108,91");
        var player = Enter(Trial);
        TaskManager.Instance.DealMainTask();
        Until(() => TaskManager.Instance.GetMainTask()!.m_progress == 1);

        // It is there for everybody, each in a trial of their own.
        var find = Scene.collections.Single();
        using var other = Invite(servers, Trial);
        other.BeginToTake(find.code);
        Step(40);
        // Taking has two parts with a wait of forty steps between them, as the hand needs time for
        // it.
        other.Take(find.code);
        Until(() => servers.Ask(world => world.Players.Any(one => one.Hero.Pet == 1)));
        Step(2);
        // The other player has already taken the find in their trial, and the hero's must still be
        // there. The next wait asks for the pet on both players.
        find.OnSelect(false);
        Until(() => servers.Ask(world => world.Players.All(one => one.Hero.Pet == 1)));
        // The same offset from the middle as in the gate line that StartServersWithTask adds to
        // the map.
        player.SetMoveTarget(MapSource.Middle + new Vector2(-15, -9), null);
        Until(() => Scene.mapId != Trial);
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task A_find_on_a_peaceful_map_of_the_client_is_gone_once_it_is_taken()
    {
        // The city is turned into a map that the client runs, with one find on it and no battle.
        // The find must vanish there without a fight to end.
        await using var servers = await StartServersWith(
            ("maps/City.map", BuiltSample.Sources.Text("maps/City.map") + "client-run\ncollection 1 4 -9 pet 1\n"));
        GameStart.Start();
        Create("Ilka");
        Until(() => Scene.collections.Count == 1);
        Scene.collections.Single().OnSelect(false);
        Until(() => servers.Ask(world => world.Players.Single().Hero.Pet) == 1);
        Step(20);
        Assert.Empty(Scene.collections);
    }

    [Theory]
    [InlineData("Task", "City")]
    [InlineData("Menu/Logout", ClientProxy.LoginScene)]
    public async Task Who_agrees_leaves_a_running_trial(string button, string scene)
    {
        await using var servers = await StartServers();
        Enter(Trial);
        Tap("NewMainMenuPanel", button);
        Transform ok = Find<Transform>("AskPanel", "Box/OkBtn"), no = Find<Transform>("AskPanel", "Box/NoBtn");
        // The button that agrees stands to the left of the one that refuses.
        Assert.True(MiddleOf(ok).x < MiddleOf(no).x);
        Tap(ok);
        Until(() => Scenes.ActiveName == scene);
        Assert.False(LuaCallCS.UIIsOpenByName("AskPanel"));
    }

    [Fact]
    public async Task Who_logs_out_of_a_lost_trial_is_not_shown_its_result_at_the_login()
    {
        await using var servers = await StartServers();
        var player = Enter(Trial);
        Wake();
        Kill(Scene.monsters[0], player);
        // Five steps are too few for the result to have opened, so it is still on its way when the
        // hero goes back to the login. The sixty steps there would let it appear.
        Step(5);
        Scene.HeartBeater!.BackToLogin();
        Until("LoginPanel");
        Step(60);
        Assert.False(LuaCallCS.UIIsOpenByName("ResultPanel"));
    }

    /// <summary>Starts a world with a task, a find and a gate in the trial.</summary>
    private async Task<Servers> StartServersWithTask(string task)
    {
        // It is handed in at the gate, which leaves time to look at its progress.
        var tasks = $"""
            ID,scenes,rewardtrigerid,reward_cutsenceid,guide_gettask,time,target_type,target_num,monsterid,pos_x,pos_z
            101,{Trial},1001,1031,101,1,{task}
            """;
        var servers = await StartServersWith(("tables/Task.csv", tasks),
            ("maps/Trial.map", BuiltSample.Sources.Text("maps/Trial.map") + "collection 1 -9 -9 pet 1\ngate 2 -15 -9  1001  0 -27"));
        // The client gets the same table that the servers have just been given. If the two
        // differed, they would disagree about the task's target.
        Write("GenerateData/Task.bin", TableFile.FromCsv("Task.csv", tasks));
        return servers;
    }

    /// <summary>Starts the servers with files that replace the sample's.</summary>
    private Task<Servers> StartServersWith(params (string Name, string Text)[] files)
    {
        // The texts are written to a folder of their own below the test's, and the plan is then
        // read from the sample's folder and this one together. Both come before StartServers, so
        // that the servers start with the changed plan.
        foreach (var (name, text) in files) FileUtils.SaveStringFile($"{Folder}/own/{name}", text);
        Plan = ServerSources.Read(new(Path.GetDirectoryName(PanelWorld.Templates)!, Folder + "/own"));
        return StartServers();
    }

    /// <summary>Steps on the place that calls the trial's monsters.</summary>
    private void Wake()
    {
        Walk(0, -2);
        // Waiting for four monsters lets tests take Scene.monsters[0] or walk through the list
        // right away.
        Until(() => Scene.monsters.Count >= 4);
    }

    /// <summary>Another player comes to this map.</summary>
    private Bystander Invite(Servers servers, uint map)
    {
        var other = new Bystander(servers);
        // The bystander first has to arrive on 1001 before it can ask for another map. The caller
        // owns the returned bystander and disposes of it.
        Until(() => IsHere(1001));
        other.GoTo(map);
        Until(() => IsHere(map));
        return other;

        bool IsHere(uint where)
        {
            // A bystander hears nothing between calls, so each poll listens first and then looks
            // at its map and its own figure.
            other.Listen();
            return other.Map == where && other.Self != null;
        }
    }

    /// <summary>
    /// Deals 100,000 damage directly through the client's own reckoning, without a skill and
    /// without asking the server, which is why the tests use it in the trial. Killer and victim may
    /// be either side, so it also serves to kill the hero.
    /// </summary>
    private static void Kill(Character killer, Character victim) =>
        CombatUtils.CalcHP(killer, victim, new() { m_objectId = victim.code, m_value = 100_000, m_type = (byte)DamageType.Hit }, false, false);

    private LocalPlayer Enter(uint map)
    {
        GameStart.Start();
        Create("Ilka");
        return GoTo(map);
    }

    private LocalPlayer GoTo(uint map)
    {
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = map });
        Until(() => Scene.mapId == map);
        Until("NewMainMenuPanel");
        // The hero is waited for until idle, so a skill or a walk that comes next is not swallowed
        // by the arrival. The hero is read from the scene after that, so callers should use the
        // returned one and not an older reference.
        Until(() => Scene.localPlayer!.IsEntityState((uint)EntityState.Idle));
        return Scene.localPlayer!;
    }
}
