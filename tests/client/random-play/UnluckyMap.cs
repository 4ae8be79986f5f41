using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A map with an honest server that has bad luck: whatever it says is valid, but it comes at the worst moment.</summary>
internal sealed class UnluckyMap : MapScreenTest, IPlayground
{
    private const int Shape = 1, Stun = 2, Size = 3, Root = 4, Boss = 32, MaxSecondsToEnd = 60, Crowd = 30;
    private const int Herb = 5, Spring = 13, Wagon = 1, Leaf = 1002;
    private const uint Storm = 1002;
    private const string Pan = "camera\n0 place 0 5 0\n60 place 10 5 0\n";

    private static readonly EMapAI[] s_kinds = [EMapAI.NormalMain, EMapAI.WildMap, EMapAI.Team, EMapAI.Melee, EMapAI.DemonSquare];

    private readonly bool _clientRun;
    private readonly string _atFirst;

    public UnluckyMap(bool clientRun) : base(clientRun)
    {
        _clientRun = clientRun;
        UniCinematic.CinematicManager.Create();
        CinematicTest.Cinematic("field", $"clip Intro\n{Pan}clip Enter\n{Pan}clip Legend\n{Pan}");
        CinematicTest.Cinematic("storm", $"clip attack\n{Pan}");
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}clip Sigh\n{Pan}");
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic,TimeOutCinematic\n1,1,Cheer,Sigh");
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Storm},1002,0 0 2,2 0 0 3,0 500 0 1 0,0 8,1 10000 0,10000,1,1,,
            {Bite},2001,0 0 1,2 0 0 1,0 2000 0 1 1000,0 2,1 10000 0,10000,1,1,,
            """);
        Action(1002, "8 Hit\narea Circle 4 ahead 0");
        Table("SkillActionnew", """
            ID,SkillType,Animations,DurationTimes,FaceToTarget,CanMove,CinematicPath
            1001,1,"attack,1,1",1,1,0,
            1002,1,"attack,1,1",1,1,0,Cinematics/storm.byte
            2001,1,"attack,1,1",1,1,0,
            """);
        Table("Guide", "ID,last_ID,guidetype,finish_type,bust\n1,1,1,1,1");
        Write("PrefabsInfo/GuideItem.bin",
            GuideTargetFile.FromCsv("targets.csv", "step,panel,widget,to\n1,UseSkillPanel,Panel/Panel/Normal/Button_SkillBase"));
        Script("""
            GuideTask = { OnShowGuide = function() return true end }
            FBInfo = { Settlement = function() end }
            """);
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        Write("resources/Prefabs/Cars/Wagon.tree.xml", """<Node><Node name="slot_zuoqi"/><Node name="slot_zuoqi2"/></Node>""");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Something,Something,1\n11,Cars/Wagon,Cars/Wagon,1");
        Table("Item", $"ID,Name,Character\n{Leaf},Leaf,1");
        Table("Collection", $"ID,Model,Scale,Col_Range,Col_Time,Reward,Col_Maxnum\n{Herb},1,10000,2,1000,{Leaf} 3,1");
        Table("Dungeon_machine", $"ID,Type,Camp,Range,Model,Scale,Hp\n{Spring},{Spring},2,0,Something,10000,10");
        Table("CarBase", $"ID,Type,ModelBase,Scale,MonsterBase,CanDie,Attribute,ConnectPos\n{Wagon},1,11,100,1,1 30,86 500,0 0 3");
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", """
            return { Enter = function() over = false end, CheckFinish = function() return over == true end }
            """);
        Table("MonsterBase", $"""
            ID,Name,Type,MonsterType,Model,ModelScal,SpeedRadius,Speed,Camp,ActiveSkills,WatchRadius,DieEffect,AttrBase,BornCinematicsPath
            31,wolf,0 0,1,1,1,300,300,2,2001,8,999,1 1000; 3 100; 86 300,
            {Boss},boss,0 0,4,1,1,300,300,2,2001,8,999,1 1000; 3 100; 86 300,Enter
            """);
        Table("BuffBase", $"""
            ID,BuffType,type,level,groupID,TimePara,EffectType,BodyScale
            {Shape},0 0 0,1,1,1,3000 3000 1 1,{(int)EBuffEffectType.ChangeShape} 7,
            {Stun},0 0 0,1,1,2,1500 1500 1 1,1 0,
            {Size},0 0 0,1,1,3,4000 4000 1 1,0 0,15000
            {Root},0 0 0,1,1,4,2000 2000 1 1,{(int)EBuffEffectType.Freeze} 0,
            """);
        CSGuideManager.Create();
        CSGuideManager.Instance.RigistCallBack();
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive();
        CameraManager.Instance.EnableCameraControl(true);
        Me.Speed = 300;
        Learn(Me, Slash, Storm);
        Manager.InitSkill();
        Pass(0.5);
        _atFirst = WhatIsThere;
        Deeds = [.. EverywhereDeeds(), .. clientRun ? ClientDeeds() : ServerDeeds()];
    }

    public IReadOnlyList<Deed> Deeds { get; }

    public void Wait(double seconds) => Pass(seconds);

    private static ulong PlayerCode(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    private static float Place(Random dice) => 3 + dice.NextSingle() * 14;

    private static Vector2 Spot(Random dice) => new(Place(dice), Place(dice));

    private static int Few(Random dice) => 20 + dice.Next(3);

    private static Character Anybody(Random dice)
    {
        Character[] all = [Me, .. Scene.remotePlayers, .. Scene.monsters];
        return all[dice.Next(all.Length)];
    }

    private IEnumerable<Deed> EverywhereDeeds()
    {
        yield return new("walk", dice => Me.SetMoveTarget(Spot(dice), null));
        yield return new("pad", dice =>
        {
            var middle = OnScreen(At("InputControlPanel/DirectionPoint"));
            Finger(InputEventKind.FingerDown, middle);
            Finger(InputEventKind.FingerMove, middle + new Vector2(dice.Next(-80, 80), 60), dice.NextDouble());
            Finger(InputEventKind.FingerUp, middle);
        });
        yield return new("strike", _ => Me.UseSkill(Slash, null, 0));
        yield return new("fight by itself", dice => Me.SetAIControl(dice.Next(2) == 0));
        yield return new("dialogue", _ => Scene.DoWaitDialogue([5, 6]));
        yield return new("lines end", _ => Script("over = true"));
        yield return new("cinematic", _ => Scene.TryStartCinematic("Intro"));
        yield return new("script's cinematic", _ => LuaCallCS.PlayCinematic("Legend", null));
        yield return new("cinematic is skipped", _ => LuaCallCS.EndCurrentCinematic());
        yield return new("long frame", _ => Step(1, 1.5f));
        yield return new("the line is back", _ => LuaCallCS.HeartResume());
        yield return new("map", dice => Travel(s_kinds[dice.Next(s_kinds.Length)], Place(dice), Place(dice)));
        yield return new("guide step", _ => CSGuideManager.Instance.ShowGuide(1));
        yield return new("guide step is done", _ => CSGuideManager.Instance.FinishCur());
        yield return new("victory", _ => Scene.CopyMapIsWin(1, (int)ECopySuccessType.MonsterNumDead));
        yield return new("defeat", _ => Scene.CopyMapIsWin(0, (int)ECopySuccessType.TimeOut));
        yield return new("great skill", dice => Me.UseSkill(Storm, Anybody(dice)));
        yield return new("other window", dice => Hardware.Current.Window.Resize(dice.Next(2) == 0 ? 1280 : 960, 720));
    }

    private IEnumerable<Deed> ClientDeeds()
    {
        yield return new("wolf", dice => Wolf(dice.Next(1, 5), Place(dice), Place(dice), fights: true));
        yield return new("boss", dice => Wolf(dice.Next(5, 7), Place(dice), Place(dice), fights: true, kind: Boss));
        yield return new("buff", dice =>
        {
            var holder = Anybody(dice);
            BuffManager.Instance.AddLocalBuff(holder.code, holder.code, dice.Next(1, 5));
        });
        yield return new("blow", dice => Anybody(dice).SetBattleHP(dice.Next(1, 900), HPUpdateType.Skill));
        yield return new("death of a monster", dice =>
        {
            if (Scene.monsters.Count > 0) CombatUtils.TriggerDead(Scene.monsters[dice.Next(Scene.monsters.Count)], Me);
        });
    }

    private IEnumerable<Deed> ServerDeeds()
    {
        yield return new("somebody comes", dice => Receive(new GS2U_PlayerList { m_info_list = [Look(Few(dice), dice)] }));
        yield return new("wolf", dice => Receive(new GS2U_MonsterList
        {
            m_info_list = [new()
            {
                m_id = MonsterCode(dice.Next(1, 4)), m_dataID = dice.Next(4) == 0 ? (uint)Boss : 31, m_x = Place(dice), m_y = Place(dice),
            }],
        }));
        yield return new("crowd", _ => Receive(new GS2U_PlayerList
        {
            m_info_list = [.. Enumerable.Range(20, Crowd).Select(id => Look(id, new(id)))],
        }));
        yield return new("herb", dice => Receive(new GS2U_CollectionList
        {
            m_collectionList = [new() { m_id = Thing(ObjectType.Collection), m_dataID = Herb, m_x = Place(dice), m_y = Place(dice) }],
        }));
        yield return new("herb is opened", dice => Receive(new GS2U_CollectStart
        {
            m_playerID = Anyone(dice), m_collectionID = Thing(ObjectType.Collection),
        }));
        yield return new("drop", dice => Receive(new GS2U_DropItemNotify
        {
            m_items = [new() { m_uid = 9, m_id = Leaf, m_x = Place(dice), m_y = Place(dice) }],
        }));
        yield return new("machine", dice => Receive(new GS2U_MachineTrapList
        {
            m_info_list = [new()
            {
                m_id = Thing(ObjectType.MachineTrap), m_dataID = Spring, m_x = Place(dice), m_y = Place(dice), m_stat = (sbyte)dice.Next(1, 3),
            }],
        }));
        yield return new("car", dice => Receive(new GS2U_VehicleList
        {
            m_info_list = [new()
            {
                m_id = Thing(ObjectType.Carrier), m_dataID = Wagon, m_x = Place(dice), m_y = Place(dice), m_owern_id = Anyone(dice),
                m_hp = 9, m_maxHp = 9, m_move_speed = 500,
            }],
        }));
        yield return new("somebody leaves", dice => Receive(new GS2U_ActorDisapearList { m_info_list = [Somebody(dice)] }));
        yield return new("health", dice => Receive(new GS2U_ObjectHP { m_code = Anybody(dice).code, m_value = (ulong)dice.Next(1, 1000) }));
        yield return new("death", dice => Receive(new GS2U_Dead { m_deadActorCode = Anybody(dice).code, m_killerCode = Anybody(dice).code }));
        yield return new("revival", dice => Receive(new GS2U_PlayerRebornResult { m_playerID = Anyone(dice), m_x = Place(dice), m_y = Place(dice) }));
        yield return new("flight", dice => Receive(new GS2U_FlyMoveTo { m_id = Anyone(dice), m_posX = Place(dice), m_posY = Place(dice) }));
        yield return new("stop", dice => Receive(new GS2U_StopMove { m_id = Somebody(dice), m_posX = (int)(Place(dice) * 100), m_posY = 900 }));
        yield return new("way", dice => Receive(new GS2U_MoveInfo
        {
            m_id = Somebody(dice),
            m_posInfos = [new() { m_x = (int)(Place(dice) * 100), m_y = 500 }, new() { m_x = 1000, m_y = (int)(Place(dice) * 100) }],
        }));
        yield return new("flags", dice => Receive(new GS2U_ActorStateFlagSet
        {
            m_actorID = (long)Anyone(dice), m_nSetStateFlag = dice.Next(3) == 0 ? 1 << dice.Next(2, 14) : 0,
        }));
        yield return new("ride", dice => Receive(new GS2U_MountChangeStatus
        {
            m_playerID = Anyone(dice), m_mountStatus = (byte)dice.Next(2), m_move_speed = 500,
        }));
        yield return new("fight state", dice => Receive(new GS2U_BattleStatus { m_playerID = Anyone(dice), m_battleStatus = (byte)dice.Next(2) }));
        yield return new("cast", dice => Receive(new GS2U_UseSkill
        {
            m_attackerid = Anybody(dice).code, m_skillid = dice.Next(2) == 0 ? Slash : Bite, m_type = 1, m_targetList = [Anybody(dice).code],
        }));
        yield return new("cast refused", _ => Receive(new GS2U_UseSkillFail { m_attackerid = Me.code, m_skillid = Slash }));
        yield return new("cast broken", dice => Receive(new GS2U_BreakSkill { m_userCode = Anybody(dice).code, m_skillId = Slash }));
        yield return new("buff", dice =>
        {
            var holder = Anybody(dice).code;
            Receive(new GS2U_AddBuff
            {
                m_id = (ulong)dice.Next(70, 74), m_actor_id = holder, m_caster_id = holder, m_buff_data_id = dice.Next(1, 5), m_allValidTime = 3,
            });
        });
        yield return new("buff ends", dice => Receive(new GS2U_DelBuff
        {
            m_id = (ulong)dice.Next(70, 74), m_actor_id = Anybody(dice).code, m_buff_data_id = dice.Next(1, 5),
        }));
    }

    private static ulong Thing(ObjectType kind) => CharacterUtils.GenerateCode(1, kind);

    private static ulong Somebody(Random dice) => PlayerCode(Few(dice));

    private static ulong Anyone(Random dice) => dice.Next(2) == 0 ? Me.code : Somebody(dice);

    private static LookInfoPlayer Look(int id, Random dice) => new()
    {
        m_id = PlayerCode(id), m_career = 1, m_x = Place(dice), m_y = Place(dice), m_hp = (ulong)dice.Next(0, 1000), m_maxhp = 1000,
        m_mountStatus = (byte)dice.Next(2), m_move_speed = 300, m_vehicle_state = VeRazov.Player.DefaultUnCarrierAttributeState,
    };

    public void CalmDown()
    {
        Assert.Empty(Errors);
        Me.SetAIControl(false);
        // What waits for the screen begins only a frame after it is free.
        for (int seconds = 0, calm = 0; calm < 2; seconds++, calm = IsCalm ? calm + 1 : 0)
        {
            Assert.True(seconds < MaxSecondsToEnd, $"Something never ends: {State}");
            Script("over = true");
            CSGuideManager.Instance.FinishCur();
            Pass(1);
            Revive();
        }
        Leave();
        Pass(6);
        Assert.Empty(Errors);
        Assert.Equal(_atFirst, WhatIsThere);
        Assert.Equal(1, Clock.Scale);
        Assert.True(Me.HasFlag(ECharacterFlag.Active) && !Me.IsDead(), "The player can't act.");
        foreach (var panel in (string[])["InputControlPanel", "UseSkillPanel"]) Assert.True(Shows(panel), $"{panel} is gone.");
        Walks();
        Strikes();
    }

    private static bool IsCalm => Scene.IsScreenFree && !Scene.IsCombatWait && !Me.IsDead();

    /// <summary>What nobody may leave behind.</summary>
    private static string WhatIsThere => $"{string.Join(", ", Scene.FindAll(_ => true).Select(one => $"{one.GetType().Name} {one.code}").Order())}; "
        + $"buffs {Me.BuffList.Count}, effects {VFXManager.Instance.ActiveCount}, held {Mirad.Holds.Describe()}";

    private static string State =>
        $"screen {Scene.IsScreenFree}, fight waits {Scene.IsCombatWait}, dead {Me.IsDead()}, pause {BattleManager.Instance.Pause}";

    private void Revive()
    {
        if (Scene.IsSettling || _clientRun && Me.IsDead()) Travel(EMapAI.NormalMain, 10, 10);
        if (!Me.IsDead()) return;
        Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code, m_x = 10, m_y = 10 });
        Me.SetBattleHP(1000, HPUpdateType.Normal);
    }

    /// <summary>The server lets the player in once the game has asked for it.</summary>
    private void Travel(EMapAI kind, float x, float z)
    {
        Kind(kind, "CinematicBin", "field.byte");
        ConfigManager.UnLoad();
        Requests<U2GS_EnterMap>();
        Scene.LoadScene(Field, false, x, z);
        for (var tenths = 0; tenths < 10 * MaxSecondsToEnd; tenths++)
        {
            Pass(0.1);
            if (Requests<U2GS_EnterMap>().Count == 0) continue;
            Scene.EnterMapResult(x, z, 1);
            break;
        }
        Pass(1);
    }

    private void Leave()
    {
        if (Scene.IsSettling) Travel(EMapAI.NormalMain, 10, 10);
        foreach (var buff in Me.BuffList.ToArray())
            Receive(new GS2U_DelBuff { m_id = buff.m_instanceID, m_actor_id = Me.code, m_buff_data_id = buff.m_buffId });
        Receive(new GS2U_ActorStateFlagSet { m_actorID = (long)Me.code });
        Receive(new GS2U_MountChangeStatus { m_playerID = Me.code, m_move_speed = 300 });
        if (_clientRun) foreach (var monster in Scene.monsters.ToArray()) Scene.PostRemove(monster.code);
        Receive(new GS2U_DropItemCleanNotify { m_uid = [9], m_playerid = Me.code });
        Receive(new GS2U_ActorDisapearList
        {
            m_info_list = [.. Enumerable.Range(20, Crowd).Select(PlayerCode), .. Enumerable.Range(1, 3).Select(MonsterCode),
                Thing(ObjectType.Collection), Thing(ObjectType.MachineTrap), Thing(ObjectType.Carrier)],
        });
    }

    private void Walks()
    {
        var target = Me.position2d.x > 10 ? new Vector2(5, 5) : new Vector2(15, 15);
        Assert.True(Me.SetMoveTarget(target, null), "The player refuses to walk.");
        Pass(8);
        Assert.True(Vector2.Distance(target, Me.position2d) < 0.5f, $"The player stands at {Me.position2d} and not at {target}.");
        var middle = OnScreen(At("InputControlPanel/DirectionPoint"));
        Finger(InputEventKind.FingerDown, middle);
        Finger(InputEventKind.FingerMove, middle + new Vector2(80, 0), 1);
        Finger(InputEventKind.FingerUp, middle, 0.5);
        Assert.True(Vector2.Distance(target, Me.position2d) > 1.5f, "The control pad is dead.");
    }

    private void Strikes()
    {
        Requests<U2GS_UseSkill>();
        var wolf = Wolf(9, Me.position.x + 1, Me.position.z);
        Me.SetDirection(Vector3.Right);
        Me.UseSkill(Slash, [wolf.code], 0);
        Pass(1.5);
        if (_clientRun) Assert.True(wolf.BattleHp < 1000, "The blow does nothing.");
        else Assert.NotEmpty(Requests<U2GS_UseSkill>());
        Scene.PostRemove(wolf.code);
        Pass(0.5);
    }
}
