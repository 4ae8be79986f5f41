/*
 * Writes the world that the random play runs in: tables, prefabs, scripts, cinematics, scenes and
 * way points, made from text or copied from the data of the activities. WriteWorld runs once from
 * the constructor, before the player arrives, and calls the other writers in turn. WriteMaps also
 * runs later: Travel calls it before a load to give the maps another kind. The tables quote one
 * another by number, so a changed id has to be followed into the rows, triggers and deeds that use
 * it.
 */
using Mirad.Engine;
using Mirad.Sample;
using VeRazov;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

// What there is in the world: maps with triggers, skills, shapes, things and beasts.
internal sealed partial class UnluckyMap
{
    private const uint Storm = 1002, Bolt = 1003, Boomerang = 1004, Lightning = 1005, Charge = 1006, Wave = 1007, Rush = 1008;
    /// <summary>
    /// LastBuff has to equal the highest id before it: the buff deed draws from 1 to LastBuff, and
    /// each of these numbers has its row in BuffBase.
    /// </summary>
    private const int Shape = 1, Stun = 2, Size = 3, Root = 4, Dragon = 5, LastBuff = 5;
    private const int Wolves = 31, Boss = 32, Herb = 5, Banquet = 6, Wagon = 1, Leaf = 1002, Merchant = 60, Door = 5, Blessing = 3, Horse = 6;
    private const uint Fox = 3, Lantern = 11, Guardian = 4, Coat = 105, Shoulders = 106, ToadBody = 7, DragonBody = 8;
    /// <summary>
    /// The senders in Triggers name this id as the text "7", so both must change together.
    /// </summary>
    private const int Barrier = 7;
    private const string Sounds = "Sounds/Effects/";
    /// <summary>
    /// Two keys, at 0 and 60, take the camera from x 0 to x 10 at height 5. The line break at the
    /// end lets another clip follow directly.
    /// </summary>
    private const string Pan = "camera\n0 place 0 5 0\n60 place 10 5 0\n";

    private static readonly string[] s_moves = ["idle", "run", "attack", "dead", "hit", "show"];
    private static readonly uint[] s_skills = [Slash, Storm, Bolt, Boomerang, Lightning, Charge, Wave, Rush];
    private static readonly string s_activities = Path.Combine(Path.GetDirectoryName(PanelWorld.Templates)!, "../tests/client/ui/activities/world");

    private void WriteWorld()
    {
        WriteActivities();
        WriteModels();
        WriteScripts();
        WriteSkills();
        WriteBeasts();
        WriteThings();
        foreach (var level in (string[])["field", "wood"])
        {
            Write($"resources/Scenes/{level}.scene.xml", "<Scene/>");
            // With a margin of 0 the walls stand exactly on the rocks: x 9 to 10 by z 6 to 13, and
            // x 12 to 17 by z 5 to 6. Spot asks the same method with a wider margin.
            Walls(static (x, z) => IsRock(x, z, 0), level);
            Map(level, Triggers);
        }
        foreach (var level in (string[])["wood", "town", "field"])
        {
            Ways(level, ("StartPoint1", 5, 5), ("WayPoint1", 5, 15), ("WayPoint2", 15, 15));
            var ways = $"{Common.PathUtils.STREAMINGASSETS_PATH}/MapInfo/{level}_";
            File.Copy(ways + "wayPoint.bytes", ways + "monsterWayPoint.bytes", true);
        }
        // Comes after the last prefab and scene is written, so that the new files are known before
        // a map is loaded.
        PackagedResources.Refresh();
        WriteMaps(EMapAI.NormalMain);
    }

    /// <summary>Two rocks, with a way around each.</summary>
    private static bool IsRock(float x, float z, float margin) =>
        x > 9 - margin && x < 10 + margin && z > 6 - margin && z < 13 + margin
        || x > 12 - margin && x < 17 + margin && z > 5 - margin && z < 6 + margin;

    // What the panels of activities need.
    private void WriteActivities()
    {
        foreach (var file in Directory.EnumerateFiles(s_activities + "/tables"))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            // The header of globalSetup is dropped and two settings are added. Of the three names
            // skipped, globalSetupText gets its own values below, because they must point to a map
            // of this world.
            if (name is "globalSetup") Settings(name, string.Join('\n', File.ReadLines(file).Skip(1)) + "\nSkillXPMinLv,1\nSkillposition4,20");
            else if (name is not ("globalSetupText" or "CampRelation" or "DieEffect")) Table(name, File.ReadAllText(file));
        }
        Settings("globalSetupText", $"MapControl,1 1 6000 1; 105 1 6000 1; 999 1 6000 1; 27 0 6000 1\nConvoy_waypoint1,{Valley} 0 1 2");
        Write("Scripts/features.lua", File.ReadAllText(s_activities + "/features.lua"));
        LuaScriptManager.GetInstance().RunIns("features.lua");
    }

    /// <summary>Home is quiet; the others are of this kind, and full of surprises.</summary>
    private void WriteMaps(EMapAI kind, EMapAI1 variant = EMapAI1.Normal)
    {
        // Cities and guild camps get type 0, other kinds 1. Home doesn't follow this: its row has
        // type 1, kind 1 and variant 0 whatever is asked.
        var type = kind is EMapAI.MainCity or EMapAI.GuildCamp ? 0 : 1;
        Table("Mapsetting", "ID,Name,Type,MapRes,MapAi,MapAi1_Type,PathGrid,WayPoint,MapInfo_Loc,OnClient,RageCor,MiniMap,CameraFov,CameraDistance,"
            + $"CameraPitch,player_max,Show,Success,CinematicBin\n{Row(Home, "town", 1, 0, 45)}\n{Row(Valley, "field", type, (int)variant, 50)}\n"
            + Row(Wood, "wood", type, (int)variant, 45));
        // The key joins kind and variant: kind 2 with variant 3 gives "2_3,2". Home needs "1_0,1"
        // in any case, so it is appended, and Distinct drops it if the kinds have already given
        // the same row.
        var settings = s_kinds.Select(one => $"{(int)one}_{(int)variant},{(int)one}").Append("1_0,1").Distinct();
        Table("MapAISetting", "Index,ID,AreaShow2,AreaShow15,Auto1,Auto2,ChangeLine\n"
            + string.Join('\n', settings.Select(one => one + ",1,1,1 2 3,1,1")));
        Table("BackmapNew", "ID,CameraPitch_Mount,CameraDistance_Mount,CameraPitch_Dragon,CameraDistance_Dragon\n"
            + string.Join('\n', s_kinds.Select(one => $"{(int)one},5,2,9,4")));
        // The tables have just been replaced, perhaps in the middle of a play. Unloading after the
        // last of them keeps the manager from going on with old rows.
        ConfigManager.UnLoad();

        // The parameters type and variant hide those of WriteMaps, which lets Home keep its own;
        // only kind comes from outside. The angle lands in CameraFov, and the 9 and 30 after it in
        // CameraDistance and CameraPitch.
        string Row(int id, string level, int type, int variant, int angle) =>
            $"{id},MapField,{type},{level},{(id == Home ? 1 : (int)kind)},{variant},"
            + $"{level}_PathGrid.bytes,{level}_wayPoint.bytes,{level}_MapInfo.xml,{(IsClientRun ? 1 : 0)},1,"
            + $"Textures/png/Maps/Field|0|0|65,{angle},9,30,50,1 1 1 1,2,field.byte";
    }

    /// <summary>
    /// Field and wood both get this set. The last argument of an activating sender is the id it
    /// acts on: 9 is the camera stub, 101 the wolf's stub, and 7 the barrier, which one sender
    /// activates and another deactivates. Legend and Intro must be clips of the field cinematic,
    /// which the row of each map names.
    /// </summary>
    private static string Triggers => string.Concat(
        Element("DialogueTrigger", "Talk", 4, 4, """<m_cutSceneIDLIst type="List" valueType="System.Collections.Generic.List`1[System.Int32]">"""
            + Number("item", 5) + "</m_cutSceneIDLIst>"),
        Element("CinematicTrigger", "Scene", 16, 4, Word("m_cinematicName", "Legend")),
        Element("CinematicJumperTrigger", "Leap", 10, 4,
            Word("m_cinematicName", "Intro") + Number("m_playerCareerID", 1) + Point("m_playerFinalPosition", 6, 0, 9)),
        Element("JumpTrigger", "Pad", 16, 16, Point("m_targetPosition", 8, 0, 12)),
        Element("CameraStub", "Eye", 8, 8, Number("m_id", 9) + Number("m_cameraDistance", 6f) + Number("m_cameraPitch", 50f)),
        Element("MonsterStub", "Wolf", 13, 8, Number("m_id", 101) + Number("m_dataId", Wolves)),
        MapText.Barrier(Barrier, 12, 12),
        Sender(21, 7, 14, "ActiveCameraControl", "9"), Sender(22, 12, 6, "ActiveMapObject", "101"), Sender(23, 4, 12, "ActiveMapObject", "7"),
        Sender(24, 14, 10, "DeActiveMapObject", "7"), Sender(25, 9, 16, "Bubble", "5"), Sender(26, 17, 9, "EnterXOXArea", "0"));

    private void WriteModels()
    {
        foreach (var sound in (string[])["gallop", "step"]) Write($"resources/{Sounds}{sound}.wav", BattleSpeechTests.Silence(seconds: 1));
        foreach (var model in (string[])["Thing", "Flag0", "Items/kongbox", "VFX/Social/soulball", "PlaceHolder/PlaceHolder_VFXffect"])
            Write($"resources/Prefabs/{model}.tree.xml", "<Node/>");
        HaveBodies();
        Write("resources/Prefabs/Players/Bones.tree.xml", Body("""<Node name="hip"/><SkinnedRenderer bones="@hip" material="Materials/skin"/>"""));
        Write("resources/Prefabs/Beast.tree.xml", Body(""));
        Write("resources/Prefabs/Horse.tree.xml", Body("""<Node name="slot_zuoqi" pos="0 1 0"/>"""));
        Write("resources/Prefabs/Wagon.tree.xml", """<Node><Node name="slot_zuoqi"/><Node name="slot_zuoqi2"/></Node>""");
        Write("resources/Prefabs/VFX/bolt.tree.xml", "<BoxCollider size=\"1 1 1\"/>");
        Write("resources/Prefabs/VFX/glow.tree.xml", "<Node/>");
        // The box is 4 long and centred at z 3, so it reaches from z 1 to z 5, ahead of the
        // origin. The particles come in one burst without looping, so the effect ends by itself.
        Write("resources/Prefabs/VFX/wave.tree.xml", """
            <Node>
              <BoxCollider name="anim" center="0 0 3" size="1 1 4"/>
              <ParticleSystem name="Foam" looping="0" duration="3" rate="0" burst="1" lifetime="1"/>
            </Node>
            """);
        // Other tables refer to these rows by plain number: monsters and pets use 1, collections
        // 2, the wagon 3, the mount 4 and clothes 11.
        Table("Model", """
            ID,Model,ModelLow,Semidiameter,Occupation
            1,Beast,Beast,1,0
            2,Thing,Thing,1,0
            3,Wagon,Wagon,1,0
            4,Horse,Horse,1,0
            11,PaddedCoat,PaddedCoat,1,1
            """);

        static string Body(string parts) => $"<Animation>{string.Concat(s_moves.Select(Clip))}{parts}</Animation>";

        // The scale is 1 at both keys, so nothing is seen to change, yet the clip has a length of
        // 0.9.
        static string Clip(string name) => $"""<Clip name="{name}"><K v="scale" k="0:1 0.9:1"/></Clip>""";
    }

    private void WriteScripts()
    {
        // Both functions share the global "over". The dialogue lasts until the deed "lines end"
        // sets it to true, and Enter clears it, so an earlier end can't finish a later dialogue.
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", """
            return { Enter = function() over = false end, CheckFinish = function() return over == true end }
            """);
        Write("Scripts/ui/LoginPanel/LoadingPanel.lua", "return {}");
        Write("Scripts/ui/DemonicHuntingPanel/GhostBuildPanel.lua", "return {}");
        Write("resources/GhostBuildPanel.ui.xml", "<Node/>");
        Script("""
            GuideTask = { OnShowGuide = function() return true end }
            FBInfo = { Settlement = function() end }
            """);
        Table("Guide", "ID,last_ID,guidetype,finish_type,bust\n1,1,1,1,1");
        Write("PrefabsInfo/GuideItem.bin",
            GuideTargetFile.FromCsv("targets.csv", "step,panel,widget,to\n1,UseSkillPanel,Panel/Panel/Normal/Button_SkillBase"));
        // Triggers and deeds play Intro and Legend by name, and the boss's row names Enter for its
        // birth.
        CinematicTest.Cinematic("field", $"clip Intro\n{Pan}clip Enter\n{Pan}clip Legend\n{Pan}");
        CinematicTest.Cinematic("storm", $"clip attack\n{Pan}");
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}clip Sigh\n{Pan}");
        Table("CharacterSwitch",
            $"ID,SkinModel,ModelScal,EquipSuitIndex,RunSound,WinCinematic,TimeOutCinematic\n1,Bones,1,coat,{Sounds}step,Cheer,Sigh");
    }

    /// <summary>
    /// A skill has three parts that must agree: an action with timed steps, the SkillActionnew row
    /// of the same number, and the SkillBase row that points to this number in SkillAction.
    /// </summary>
    private void WriteSkills()
    {
        Action(1001, "8 Hit\narea Circle 4 ahead 0");
        // The skill takes back its own changes in later steps: the body is hidden from 3 to 20,
        // time is slowed from 5 to 20, and the body is scaled from 3 to 25. If it is cut short at
        // 10, none of the restoring steps has been reached.
        Action(1002, """
            3 BodyScale 1.5
            3 HideBody
            3 PostProcess 5 0.5 0.5 0 1 10
            4 PostProcess 15 0 0 0 0 1 9 9 1
            5 TimeScale 0.5
            8 Hit
            20 HideBody off
            20 TimeScale 1
            25 BodyScale 1
            area Circle 4 ahead 0
            """);
        // Bolt and Boomerang share these steps and differ in the tables: Boomerang has SkillTypeEx
        // 3, DynamicParam1 1000 and three entries of damage, where Bolt has 1, 0 and one entry.
        Action(1003, "3 Missile 0\narea Rectangle 10 angle 1");
        Action(1004, "3 Missile 0\narea Rectangle 10 angle 1");
        Action(1005, "3 Hit\narea Circle 10");
        Action(1006, "20 Hit\narea Circle 4");
        Action(1007, "3 PlayVFX 0\n20 ChangePoint\narea Circle 10");
        Action(1008, "20 Hit\nrush 0.5\narea Circle 4");
        Action(2001, "3 PlayVFX 0\narea Circle 10");
        // The animation cell contains commas and must stay in quotes, or the cells after it would
        // slide into wrong columns. The header is joined from two pieces without a break, so the
        // first has to end with a comma.
        Table("SkillActionnew", "ID,SkillType,SkillTypeEx,Animations,DurationTimes,FaceToTarget,CinematicPath,"
            + """
            MissileSfx,MissileSfxScale,MissileSpeed,Angle,Range,DynamicParam1,MissileSfxSlots,VfxsName,VfxsScal,VfxsSlots,VfxBind
            1001,1,0,"attack,1,1",1,1,,,1,0,0,0,0,,,,,
            1002,1,0,"attack,1,1",1,1,Cinematics/storm.byte,,1,0,0,0,0,,,,,
            1003,2,1,"attack,1,1",1,1,,bolt,1,5,1,1,0,,,,,
            1004,2,3,"attack,1,1",1,1,,bolt,1,5,1,1,1000,,,,,
            1005,1,6,"attack,1,1",1,1,,bolt,1,0,0,0,0,slot_hit,,,,
            1006,1,0,"attack,1,1",1,1,,,1,0,0,0,0,,,,,
            1007,3,0,"attack,1,1",1,1,,,1,0,0,0,0,,wave,1,slot_origin,0
            1008,1,0,"attack,1,1",1,1,,,1,0,0,0,0,,,,,
            2001,3,0,"attack,1,1",1,1,,,1,0,0,0,0,,wave,1,slot_origin,0
            """);
        Table("SkillBase", $"""
            ID,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,CanBreak,AutoPrio,AccuPara,ActivateEffect
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Storm},1002,0 0 2,2 0 0 3,0 500 0 1 0,0 8,1 10000 0,10000,0,1,,
            {Bolt},1003,0 0 2,2 0 0 3,0 500 0 3 0,0 8,1 10000 0,10000,1,1,,
            {Boomerang},1004,0 0 2,2 0 0 3,0 500 0 1 0,0 8,1 10000 0,10000 10000 10000,1,1,,
            {Lightning},1005,0 0 2,2 0 0 9,0 500 0 1 0,0 8,1 10000 0,10000,1,1,,0 10000 4 2 {Shape}
            {Charge},1006,0 0 2,2 0 0 3,0 500 0 1 0,0 8,1 10000 0,10000,1,1,3 600,
            {Wave},1007,0 0 2,2 0 0 9,0 500 0 1 0,0 8,1 10000 0,10000,0,1,,
            {Rush},1008,0 0 2,2 0 0 3,0 500 0 2 0,0 3,1 10000 0,10000,0,1,,
            {Bite},2001,0 0 1,2 0 0 1,0 2000 0 1 1000,0 2,1 10000 0,10000,1,1,,
            """);
        // EffectType holds an effect and its argument. For Shape and Dragon the argument is an id
        // of TransformModel, so both bodies need their rows below.
        Table("BuffBase", $"""
            ID,BuffType,type,level,groupID,TimePara,EffectType,BodyScale
            {Shape},0 0 0,1,1,1,3000 3000 1 1,{(int)EBuffEffectType.ChangeShape} {ToadBody},
            {Stun},0 0 0,1,1,2,1500 1500 1 1,1 0,
            {Size},0 0 0,1,1,3,4000 4000 1 1,0 0,15000
            {Root},0 0 0,1,1,4,2000 2000 1 1,{(int)EBuffEffectType.Freeze} 0,
            {Dragon},0 0 0,1,2,5,3000 3000 1 1,{(int)EBuffEffectType.ChangeShape} {DragonBody},
            """);
        Table("TransformModel", $"ID,Model,ModelScal,Type,SkillMain,BattleSpeed\n{ToadBody},1,2,1,{Bite},400\n{DragonBody},1,1.5,2,{Bite},500");
    }

    private void WriteBeasts()
    {
        Table("MonsterBase", $"""
            ID,Name,Type,MonsterType,Model,ModelScal,SpeedRadius,Speed,Camp,ActiveSkills,WatchRadius,DieEffect,AttrBase,BornCinematicsPath
            {Wolves},wolf,0 0,1,1,1,300,300,2,2001,8,999,1 1000; 3 100; 15 100; 86 300,
            {Boss},boss,0 0,4,1,1,300,300,2,2001,8,999,1 1000; 3 100; 15 100; 86 300,Enter
            """);
        Table("MountBaseNew", $"ID,Model,Idle,Run,RunSound,UpSound,DownSound\n{Horse},4,idle,run,{Sounds}gallop,{Sounds}step,{Sounds}step");
        Table("PetBase", $"ID,Model,BaseModel\n{Fox},1,1");
        Table("HallowsBaseNew", $"ID,Model,BaseModel,Element\n{Lantern},1,1,1\n12,1,1,2");
        Table("ShengdunShowNew", $"ID,Model,BaseModel,SceneDeviation,MountDeviation\n{Guardian},1,1,1.5 2 90,0 1 0 90");
        Table("Npc", $"ID,type,modelid,multiple\n{Merchant},1,1,100");
        // Scales are not written alike: cars and npcs have 100, collections and machines 10000, so
        // a value can't be copied from one table to another.
        Table("CarBase", $"ID,Type,ModelBase,Scale,MonsterBase,CanDie,Attribute,ConnectPos\n{Wagon},1,3,100,1,1 30,86 500,0 0 3");
    }

    private void WriteThings()
    {
        // A piece of clothing needs a row in Item and one in EquipBase under the same id. Leaf is
        // no clothing and has only the first.
        Table("Item", $"ID,Name,ItemType,Character\n{Leaf},Leaf,0,1\n{Coat},Coat,5,1\n{Shoulders},Shoulders,5,1");
        Table("EquipBase", $"ID,Part,Model,LowModel\n{Coat},5,11,0\n{Shoulders},7,11,1");
        Table("Collection", $"""
            ID,Model,Scale,IdleEffect,Col_Range,Col_Time,Reward,Col_Maxnum
            {Herb},2,10000,glow,2,1000,{Leaf} 3,1
            {Banquet},2,10000,,3,1000,,10
            """);
        // One machine for each kind above 0, with the kind as its ID too: kind 2 gives
        // "2,2,2,1,Thing,10000,10,0".
        var machines = Enum.GetValues<MachineType>().Where(kind => kind > 0).Select(kind => $"{(int)kind},{(int)kind},2,1,Thing,10000,10,0");
        Table("Dungeon_machine", "ID,Type,Camp,Range,Model,Scale,Hp,Active_Delay\n" + string.Join('\n', machines));
        Table("Dungeon_Teleport", $"ID,Type,Range,Model,Scale,TeleportPosition\n{Door},3,1,Thing,10000,16 2");
        Table("BuffObject", $"ID,model,VFX,Type,Parm,Distance\n{Blessing},Thing,glow,1,0,1");
        // The weather deed draws 1 to 3, so these ids must exist. The empty cells make the cases
        // differ: row 2 has no values for the environment, and row 3 has nothing but a weather.
        Table("MapWeather", """
            ID,FrogRGB,FrogParam,EvironmentRGB,EvironmentParam,OPENFROG,Weather
            1,255 0 0,10 50,255 255 255,0.5,1,
            2,0 0 255,20 90,,,1,1
            3,,,,,,4
            """);
    }
}
