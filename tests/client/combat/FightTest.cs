/*
 * Sets up a small fight for the tests that derive from it: the constructor writes tables, skill
 * timelines and way points, and helpers put a player, strangers and wolves on the field. Time
 * passes only when a test lets it, through Fight, which moves the game's clock and the wall clock
 * together, frame by frame. A test first writes its tables, then creates the fighters, then calls
 * Fight and looks at the result. The wall clock and the dice are static, so Dispose has to put
 * them back.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using VeRazov;
using ZuzOzidi;
using Monster = VeRazov.Monster;

namespace Mirad.Tests;

/// <summary>A field with a player, wolves that are its enemies, and skills that the test writes.</summary>
public abstract class FightTest : SceneTest
{
    /// <summary>
    /// These must match the IDs in the rows given to Skills; a test that writes the table again
    /// repeats them there.
    /// </summary>
    protected const uint Slash = 1001, Bite = 2001;

    /// <summary>
    /// Moved by the setter of Now, so the player's time stands still between calls of Fight.
    /// </summary>
    private readonly HandClock _clock = new();

    protected FightTest(bool clientRun, IEnumerable<(string Path, byte[] Bytes)>? files = null) : base(files)
    {
        WallClock.Source = _clock;
        // Comes before Rules, which writes this into the column OnClient.
        IsClientRun = clientRun;
        Rules("Success,Failed,TimeLimit", "2,4,300");
        // Fighter puts the player in camp 1 and Wolf its monsters in camp 2 by default. Relation 2
        // between them makes them enemies in both directions, while the wolves have relation 1 to
        // each other.
        Table("CampRelation", """
            Index,ID,DestCamp,Relation
            1_2,1,2,2
            2_1,2,1,2
            2_2,2,2,1
            """);
        Table("MonsterBase", """
            ID,Name,Type,Model,ModelScal,SpeedRadius,Speed,Camp,ActiveSkills,WatchRadius,DieEffect,AttrBase
            31,wolf,0 0,1,1,300,300,2,2001,8,999,1 1000; 3 100; 86 300
            """);
        Table("DieEffect", """
            ID,DieAnimation
            999,dead
            """);
        Skills("""
            1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            2001,2001,0 0 1,2 0 0 1,0 2000 0 1 1000,0 2,1 10000 0,10000,1,1,,
            """);
        // The blow of Slash falls on frame 8 of 30, about 0.27 seconds after the start, and that
        // of Bite on frame 5. A test that looks for harm must let at least that much time pass.
        Action(1001, "8 Hit\narea Circle 4 ahead 0");
        Action(2001, "5 Hit\narea Circle 3 ahead 0");
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2));
    }

    /// <summary>Whether the client runs the fight on the field; holds from the next <see cref="Rules"/> on.</summary>
    protected bool IsClientRun { get; set; }

    /// <summary>Gives the field these columns of the table of maps.</summary>
    protected void Rules(string columns, string values, EMapAI kind = EMapAI.NormalMain, int map = Field) => Table("Mapsetting", $"""
        ID,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient,RageCor,{columns}
        {map},1,field,{(int)kind},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,{(IsClientRun ? 1 : 0)},1,{values}
        """);

    /// <summary>The player's own time.</summary>
    protected DateTime Now
    {
        get => WallClock.Now;
        // The clock can only be moved by a span, so the setter passes the difference to the
        // present time, cut to whole milliseconds.
        set => _clock.Pass((int)(value - Now).TotalMilliseconds);
    }

    /// <summary>
    /// The header is fixed, so a row needs twelve fields in this order; the two commas at the end
    /// of the rows stand for an empty CombPara and TrigPara.
    /// </summary>
    protected void Skills(string rows) =>
        Table("SkillBase", "ID,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,CanBreak,AutoPrio,CombPara,TrigPara\n"
            + rows);

    /// <summary>
    /// Remembers the actions written so far, because the table is written as a whole and a new
    /// action must not drop the earlier ones. Writing an action twice gives one row, by Distinct.
    /// </summary>
    private readonly List<int> _actions = [];

    /// <summary>Writes the timeline of an action, which lasts a second.</summary>
    protected void Action(int action, string text)
    {
        _actions.Add(action);
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,FaceToTarget,CanMove\n"
            + string.Join('\n', _actions.Distinct().Select(id => $"{id},1,\"attack,1,1\",1,1,0")));
        var file = $"{PathUtils.STREAMINGASSETS_PATH}/SkillConfig/{action}.bin";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        System.IO.File.WriteAllBytes(file, SkillFile.FromText($"{action}.skill", "length 30\n" + text));
    }

    /// <summary>Lets the game run with all its clocks.</summary>
    protected virtual void Fight(double seconds)
    {
        // Rounds to whole frames, so a span of less than half a frame does nothing. Within a frame
        // both clocks move before the game plays, so its code sees the new time.
        for (var i = (int)Math.Round(seconds / FrameSeconds); i > 0; i--)
        {
            GameTime.CurTime += FrameSeconds;
            Now = Now.AddSeconds(FrameSeconds);
            Play(1);
            VFXManager.Instance.Update(GameTime.CurTime);
        }
    }

    /// <summary>Blocks the cells whose middle is such a place.</summary>
    protected static void Walls(Func<float, float, bool> blocked, string level = "field") => Ground(level, [.. Enumerable.Range(0, 40)
        .Select(line => string.Concat(Enumerable.Range(0, 40).Select(column => blocked(column / 2f + 0.25f, 19.75f - line / 2f) ? '#' : '.')))]);

    /// <summary>
    /// With an attack of 100 against a target without defence a plain blow does 100, a tenth of the
    /// 1000 health given here.
    /// </summary>
    protected LocalPlayer Fighter(float x = 2, float z = 2, int map = Field)
    {
        var player = Enter(map, x, z);
        player.SetBaseProp(CharacterBaseAttribute.Camp, 1u);
        player.SetBattleProp(CharacterBattleAttribute.Attack, 100L);
        player.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        player.MaxHP = 1000;
        player.SetBattleHP(1000, HPUpdateType.Normal);
        Learn(player, Slash);
        return player;
    }

    /// <summary>
    /// Skills are numbered from 1 in the order given, and each is bound to the slot of the same
    /// number: Slash, Bite gives slots 1 and 2.
    /// </summary>
    protected static void Learn(LocalPlayer player, params uint[] skills) => player.InitSkillList(
        [.. skills.Select((id, i) => new SkillBase { m_skill_id = id, m_index = (byte)(i + 1), m_skill_level = 1 })],
        [.. skills.Select((_, i) => new BindSkillBase { m_bind_index = (byte)(i + 1), m_skill_index = (byte)(i + 1) })]);

    /// <summary>Writes these models, and dresses the players in model 11: a skeleton that wears a coat.</summary>
    protected void HaveBodies(params ReadOnlySpan<string> models)
    {
        foreach (var model in (string[])["Players/Bones", "PaddedCoat", .. models])
            Write($"resources/Prefabs/{model}.tree.xml",
                """<Node><Node name="hip"/><SkinnedRenderer bones="@hip" material="Materials/skin"/></Node>""");
        Write("resources/Materials/skin.mat.xml", "<Material shader=\"Carvane/Character/Character-MapCap\"/>");
        // Comes after the files are written, so that the new ones are found.
        PackagedResources.Refresh();
        // The clothes are found by a chain: character 1 has the suit coat, that has item 105, and
        // its row in EquipBase names part 5 and model 11. Model 11 itself needs a row in the table
        // Model, which the test must write.
        Table("CharacterSwitch", "ID,SkinModel,ModelScal,EquipSuitIndex\n1,Bones,1,coat");
        Table("EquipSuit", "Index,Item\ncoat,105");
        Table("Item", "ID,ItemType\n105,5");
        Table("EquipBase", "ID,Part,Model\n105,5,11");
    }

    /// <summary>
    /// The stranger comes as it would from the server, by a message with a list of players. The
    /// message's y is the field's z.
    /// </summary>
    protected RemotePlayer Stranger(int id, float x, float z, byte vehicleState = VeRazov.Player.DefaultUnCarrierAttributeState, int career = 1)
    {
        var code = CharacterUtils.GenerateCode(id, ObjectType.Player);
        var look = new LookInfoPlayer
        {
            m_id = code, m_career = (byte)career, m_x = x, m_y = z, m_hp = 1000, m_maxhp = 1000,
            m_vehicle_state = vehicleState
        };
        Receive(new GS2U_PlayerList { m_info_list = [look] });
        // Gives the scene time to create the player before it is looked up by its code.
        Fight(0.2);
        return (RemotePlayer)Scene.FindEntity(code)!;
    }

    /// <summary>No blow misses, none is critical, and none varies.</summary>
    protected static void LoadDice() => CombatUtils.Roll = (_, end) => end == 106 ? 100 : end - 1;

    /// <summary>
    /// Puts the nodes under one sequence, which runs them in the order given and stops at the first
    /// that fails. The file is named by the id of the tree and is closed when the method returns.
    /// </summary>
    protected static void Tree(int id, params CharacterBT.Node[] nodes)
    {
        var (root, steps) = (new CharacterBT.BTRoot(), new CharacterBT.Sequence());
        root.AddChild(steps);
        foreach (var node in nodes) steps.AddChild(node);
        var path = $"{PathUtils.STREAMINGASSETS_PATH}/AIConfig/{id}.bin";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var writer = new BinaryWriter(System.IO.File.Create(path));
        root.Serialize(writer);
    }

    protected static ulong MonsterCode(int id) => CharacterUtils.GenerateCode(id, ObjectType.Monster);

    /// <summary>
    /// Needs a row for its kind in MonsterBase, which also decides whether it is loaded as a boss.
    /// The wolf leaves its AI off unless fights is set. A fifth of a second has passed on return,
    /// which tests that count time must add.
    /// </summary>
    protected Monster Wolf(int id, float x, float z, bool fights = false, int kind = 31, uint camp = 2)
    {
        var record = new CharacterUtils.MonsterInitInfo
        {
            m_id = MonsterCode(id), m_dataId = kind, m_x = x, m_z = z, m_camp = camp, m_hp = 1000, m_maxHP = 1000, m_speed = 300,
            m_openAI = fights, m_isCreate = false,
        };
        var wolf = CharacterUtils.IsMonsterBoss(MonsterBaseData.Get(kind)) ? Scene.LoadBossMonster(record)! : Scene.LoadMonster(record)!;
        Fight(0.2);
        return wolf;
    }

    public override void Dispose()
    {
        // Both are static and would otherwise reach into the tests that run next.
        WallClock.Source = TimeProvider.System;
        CombatUtils.Roll = Dice.Range;
        base.Dispose();
    }
}
