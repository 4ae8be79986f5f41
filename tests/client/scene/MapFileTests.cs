/*
 * Tests the round trips of a map: its objects to XML and back, its way points to a binary graph,
 * and its records to the MapInfo and preload files. Put hangs objects under the shared _map, a
 * test fills their fields, and ObjectSerializer, WayPointPlanData or MapInfoData writes them out
 * and reads them again. Other tests hand the readers damaged, oversized or unknown input and check
 * whether it is refused, reported or left out. The number and order of the Put calls matter, since
 * indices, offsets and generated ids in the expectations follow from them.
 */
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Tarsel.Xml;
using Xunit;

namespace Mirad.Tests;

/// <summary>What the tools write, the game reads.</summary>
public sealed class MapFileTests : SceneTest
{
    /// <summary>
    /// Root of what a test saves: Put makes its objects children of this one, and the writers start
    /// from it. xUnit builds a new instance of the class for every test, so no test sees the
    /// children of another through this field.
    /// </summary>
    private readonly GameObject _map;

    public MapFileTests() => _map = new("Map");

    /// <summary>
    /// Builds a child of _map at height 0 and returns its new component, so that the caller can
    /// fill it in one expression. The ObjectSerializer is the mark that brings an object into the
    /// XML; without it the object stands in the scene but is left out of the file.
    /// </summary>
    private T Put<T>(string name, float x = 0, float z = 0, bool marked = true) where T : Component, new()
    {
        var thing = new GameObject(name);
        thing.Transform.SetParent(_map.Transform);
        thing.Transform.Position = new Vector3(x, 0, z);
        if (marked) thing.Add<ObjectSerializer>();
        return thing.Add<T>();
    }

    /// <summary>
    /// Four objects go under the root and three come back, because Sketch has no mark. The name
    /// "Step &lt;1&gt;" holds characters that XML must escape, and the fields cover a list, an
    /// enum, a number, a collider, nested data and a vector.
    /// </summary>
    [Fact]
    public void Marked_objects_come_back_as_they_were_written()
    {
        // Put marks the children but not the root, so the root gets its mark here.
        _map.Add<ObjectSerializer>();
        var step = Put<Trigger>("Step <1>", 1.5f, -2);
        (step.m_inArgs, step.m_volumeType, step.m_inDelayTime) = (["4", "5"], TriggerVolume.VolumeType.Sphere, 0.25f);
        step.GameObject.Add<SphereCollider>().Radius = 3;
        Put<AITrigger>("Rules").m_data.Add(new() { type = EAITriggerType.WithHpRun, param = "50" });
        Put<JumpTrigger>("Pad").m_targetPosition = new Vector3(1, 2, 3);
        Put<NpcStub>("Sketch", marked: false);

        ObjectSerializer.SerializeTree(_map, Folder + "/map.xml");
        var read = ObjectSerializer.DeserializeGameObject(TarselXmlUtils.LoadXml(Folder + "/map.xml"), null)!;
        var copy = read.GetInChildren<Trigger>()!;
        Assert.Equal(3, read.Transform.ChildCount);
        Assert.Equal(("Step <1>", step.Transform.Position, step.m_volumeType, 0.25f),
            (copy.Name, copy.Transform.Position, copy.m_volumeType, copy.m_inDelayTime));
        Assert.Equal(["4", "5"], copy.m_inArgs);
        Assert.Equal(3, copy.Get<SphereCollider>()!.Radius);
        Assert.Equal(EAITriggerType.WithHpRun, Assert.Single(read.GetInChildren<AITrigger>()!.m_data).type);
        Assert.Equal(new Vector3(1, 2, 3), read.GetInChildren<JumpTrigger>()!.m_targetPosition);
    }

    /// <summary>
    /// Each row names the fields that a kind writes besides the five common ones, in ordinal order.
    /// Sorting makes the order in the file irrelevant, but a field that is newly saved or no longer
    /// saved changes the joined text and fails its row.
    /// </summary>
    [Theory]
    [InlineData(typeof(UITrigger), "m_msgContent m_vfxResourcePath")]
    [InlineData(typeof(DialogueTrigger), "enableTrigger m_taskID")]
    [InlineData(typeof(CinematicTrigger), "enableTrigger m_cinematicName m_delayTime m_taskId m_triggerCount m_triggerMonsterId")]
    [InlineData(typeof(SceneObjectHider), "m_objectList")]
    [InlineData(typeof(SafeTrigger), "m_volumeType")]
    [InlineData(typeof(MachineTrap), "running")]
    public void A_map_holds_what_its_maker_decides_of_each_kind(Type kind, string fields)
    {
        var thing = new GameObject("Thing");
        thing.Add<ObjectSerializer>();
        thing.Add(kind);
        // Single demands exactly one part of the type Component, so the test would also fail if
        // the ObjectSerializer mark were written as such a part.
        var written = ObjectSerializer.SerializeGameObject(thing)!.Elements().Single(part => part.Attribute("type")!.Value == "Component");
        Assert.Equal(kind.AssemblyQualifiedName, written.Attribute("valueType")!.Value);
        string[] common = ["m_debugDraw", "m_name", "m_dataId", "m_id", "m_isActive"];
        Assert.Equal(fields, string.Join(' ', written.Elements().Select(field => field.Name.LocalName).Except(common).Order(StringComparer.Ordinal)));
    }

    public static TheoryData<object> Collections => new()
    {
        new[] { 3, 1, 2 },
        new Dictionary<string, float> { ["near"] = 1.5f, ["far"] = 80 },
        new LinkedList<string>(["first", "last"]),
        new List<EAITriggerType> { EAITriggerType.WithHpRun },
    };

    [Theory, MemberData(nameof(Collections))]
    public void Collections_keep_their_kind_and_order(object collection)
    {
        var read = ObjectSerializer.Deserialize(ObjectSerializer.Serialize(collection, "items")!);
        // The exact type is checked apart from the content, so that a linked list cannot come back
        // as a plain list with the same items.
        Assert.IsType(collection.GetType(), read);
        Assert.Equal(collection, read);
    }

    /// <summary>
    /// The sound barrier stands before the element of an unknown type, so a reader that goes in
    /// order has already built it when it fails. The search for any DynamicBlocker then shows that
    /// the half-built tree was taken down again.
    /// </summary>
    [Fact]
    public void A_map_that_cannot_be_built_leaves_nothing_behind()
    {
        var tree = TarselXmlUtils.LoadXmlContent(
            $"""<Object type="Object" name="Half">{MapText.Barrier(1, 0, 0)}<Object type="Nonsense"/></Object>""");
        Assert.ThrowsAny<Exception>(() => ObjectSerializer.DeserializeGameObject(tree, null));
        Assert.Empty(EngineObject.FindAllOfType<DynamicBlocker>());
    }

    [Fact]
    public void What_the_game_does_not_know_costs_only_itself()
    {
        // Number takes an int and cannot write a malformed one, so the text 45 is replaced by
        // "4,5" afterwards. That field then reads as -1, while m_id beside it still arrives as 7.
        var smith = MapText.Element("NpcStub", "Smith", 3, 4, MapText.Number("m_dataId", 45).Replace("45", "4,5") + MapText.Number("m_id", 7));
        var tree = TarselXmlUtils.LoadXmlContent(
            $"""<Object type="Object" name="Newer">{MapText.Element("FlyingCarpet", "Carpet", 0, 0, "")}{smith}</Object>""");
        var read = ObjectSerializer.DeserializeGameObject(tree, null)!.GetInChildren<NpcStub>()!;
        Assert.Equal((-1, 7), (read.m_dataId, read.m_id));
        // The first quoted word of each error is the name of the element concerned: one error for
        // the unknown component, one for the unreadable number, in the order of the file.
        Assert.Equal(["Carpet", "Smith"], Errors.Select(error => error.Split('"')[1]));
        Errors.Clear();
    }

    /// <summary>
    /// The first two rows nest 100,000 levels deep, which would exhaust the stack of a recursive
    /// reader. The third is one empty element that claims 100,000,000 floats, 400 MB if the count
    /// were believed.
    /// </summary>
    [Theory]
    [InlineData("<Object type=\"Object\" name=\"Deep\">", "</Object>", 100_000)]
    [InlineData("<item type=\"List\" valueType=\"System.Collections.Generic.List`1[System.String]\">", "</item>", 100_000)]
    [InlineData("<item type=\"Array\" valueType=\"System.Single[]\" count=\"100000000\">", "</item>", 1)]
    public void A_map_that_wants_all_the_stack_or_memory_is_refused(string start, string end, int times)
    {
        // Parsing stands outside the assertion, so the XML itself must load even at this depth;
        // the refusal has to come from ObjectSerializer.
        var tree = TarselXmlUtils.LoadXmlContent(string.Concat(Enumerable.Repeat(start, times)) + string.Concat(Enumerable.Repeat(end, times)))!;
        Assert.Throws<InvalidDataException>(() => start.StartsWith("<Object") ? ObjectSerializer.DeserializeGameObject(tree, null)
            : ObjectSerializer.Deserialize(tree));
    }

    /// <summary>
    /// The file is two integers, 3 and then -1 as the number of points. Loading must report this as
    /// an error and not let an exception reach the caller.
    /// </summary>
    [Fact]
    public void A_file_with_fewer_points_than_none_is_damaged()
    {
        File.WriteAllBytes(Folder + "/ways.bytes", [.. BitConverter.GetBytes(3), .. BitConverter.GetBytes(-1)]);
        WayPointPlanData.LoadWayPointDate(new GameObject(), Folder + "/ways.bytes");
        ExpectError("OpenFileStream Exception");
    }

    /// <summary>
    /// Links are set in one direction: start to near, and far to near. In creation order the points
    /// are 0, 1 and 2, so near, which names nobody itself, must come back with [0, 2], and the
    /// largest number of neighbours is 2.
    /// </summary>
    [Fact]
    public void Links_between_points_lead_both_ways_and_a_start_looks_along_its_first()
    {
        var (start, near, far) = (Put<WayPoint>("StartPoint1", 2, 2), Put<WayPoint>("WayPoint", 2, 6), Put<WayPoint>("WayPoint", 9, 6));
        start.m_neighbors.Add(near);
        far.m_neighbors.Add(near);
        WayPointPlanData.GenWayPointDate(_map, Folder + "/new/ways.bytes");

        var holder = new GameObject();
        WayPointPlanData.LoadWayPointDate(holder, Folder + "/new/ways.bytes");
        var graph = holder.Get<WayPointPlanData>()!;
        Assert.Equal([[1], [0, 2], [1]], graph.Points.ToArray().Select(point => point.neighbors));
        // The start at (2, 2) has its first neighbour at (2, 6), straight along z, hence the
        // expected Vector3.Forward.
        Assert.Equal((2, Vector3.Forward), (graph.GetMaxNeighborNumber(), Assert.Single(graph.GetAllStartPoint()).forward));
    }

    /// <summary>
    /// Reads the saved bytes by their offsets, so a change in the layout of the header or the
    /// records shows up here even if writer and reader still agree with each other.
    /// </summary>
    [Fact]
    public void The_header_finds_each_kind_of_record()
    {
        // Sizes in bytes: a spawn point's record takes 69, a monster's 69 + 8 = 77, and the first
        // record starts at 124, right after the header.
        const int Common = 69, Header = 124;
        foreach (var kind in (int[])[5, 7, 5]) Put<MonsterStub>("Wolf").m_dataId = kind;
        Put<SpawnPoint>("Here", 4, 8);
        Put<WayPoint>("WayPoint");
        var namesake = Put<WayPoint>("WayPoint");
        Assert.True(MapInfoData.SaveScene(Folder, "Maps/Town.scene", _map, "2"));
        Assert.True(MapInfoData.SavePreLoadMapInfo(Folder, "Town", _map, ""));

        // The folder and extension of "Maps/Town.scene" are dropped and the suffix "2" is put in
        // between; an empty suffix gives Town_MapInfo.bytes.
        var file = File.ReadAllBytes(Folder + "/Town_2_MapInfo.bytes");
        int At(int offset) => BitConverter.ToInt32(file, offset);
        // Saving also renames in the scene: the second way point called WayPoint becomes
        // WayPoint_1, so that names stay distinct.
        Assert.Equal((file.Length, "WayPoint_1"), (At(12), namesake.m_name));
        Assert.Equal((1, Header, 8f), (At(52), At(56), BitConverter.ToSingle(file, Header + 8)));
        // Count, offset and length of the monsters: 3 records, from 124 + 69 = 193 on, 3 * 77 =
        // 231 bytes long.
        Assert.Equal((3, Header + Common, 3 * (Common + 8)), (At(40), At(44), At(48)));
        // The second monster starts at 193 + 77 = 270, with its id at 330 and its kind at 334. The
        // test sets no id, so 102 comes from the numbering on saving, which starts at 101.
        Assert.Equal((102, 7), (At(At(44) + Common + 8 + 60), At(At(44) + Common + 8 + 64)));
        // Little-endian integers: 2 kinds, then 5 and 7, then a zero. The repeated 5 is written
        // once.
        Assert.Equal(Convert.FromHexString("02000000050000000700000000000000"), File.ReadAllBytes(Folder + "/Town_preloadInfo.bytes"));
        Assert.False(MapInfoData.SavePreLoadMapInfo(Folder + "/nowhere", "Town", _map, ""));
    }

    /// <summary>
    /// Covers what the summary reader keeps of a saved map, and how far it gets with a file that is
    /// cut short or shifted.
    /// </summary>
    [Fact]
    public void A_summary_lists_the_records_that_have_a_name_as_far_as_the_file_goes()
    {
        var (box, ball) = (Put<Trigger>("Box"), Put<SpecTrigger>("Ball", 3, 4));
        (box.m_name, box.m_outArgs) = ("box", ["x"]);
        (ball.m_name, ball.m_inArgs, ball.m_volumeType) = ("ball", ["4", "5"], TriggerVolume.VolumeType.Sphere);
        ball.Transform.Rotation = Quaternion.Euler(0, -90, 0);
        foreach (var name in (string[])["wolf", "", "bear"]) Put<MonsterStub>("Stub").m_name = name;
        Put<WayPoint>("WayPoint").m_neighbors.Add(Put<WayPoint>("WayPoint"));
        Put<MachineTrap>("Trap").m_name = "blade";
        MapInfoData.SaveScene(Folder, "Town", _map, "");

        var map = MapInfoData.LoadSceneMsg(Folder, "Maps/Town.scene")!;
        var second = map.mapTriggers[1];
        // The rotation was set to -90 degrees and is read as 270; rounding absorbs the error of
        // the way through the quaternion.
        Assert.Equal(("ball", new Vector3(3, 0, 4), 270f, "4 5"),
            (second.m_name, second.m_pos, MathF.Round(second.m_direction), string.Join(' ', second.m_inArgs!)));
        // The stub without a name is left out of the list but has used up number 102, so bear
        // keeps 103.
        Assert.Equal([("wolf", 101), ("bear", 103)], map.mapMonsterStubs.Select(stub => (stub.m_name, stub.m_id)));
        Assert.Equal(["WayPoint_1", "WayPoint"], map.mapWayPoints.Select(point => point.m_name).OrderDescending());
        Assert.Equal("blade", Assert.Single(map.mapMachineObjs).m_name);

        var file = File.ReadAllBytes(Folder + "/Town_MapInfo.bytes");
        // Without its last 40 bytes the file still yields both way points but no longer the
        // machine.
        File.WriteAllBytes(Folder + "/cut", file[..^40]);
        // One extra byte in front shifts everything, so the header makes no sense any more; the
        // reader must answer with an empty list and not throw.
        File.WriteAllBytes(Folder + "/other", [0, .. file]);
        var cut = MapInfoData.LoadSceneMsg_ForWorldMap(Folder, "Maps/cut")!;
        Assert.Equal((2, 0), (cut.mapWayPoints.Count, cut.mapMachineObjs.Count));
        Assert.Empty(MapInfoData.LoadSceneMsg_ForWorldMap(Folder, "other")!.mapTriggers);
        Assert.Null(MapInfoData.LoadSceneMsg(Folder, "Nowhere"));
    }

    /// <summary>
    /// Runs each kind through its own binary Serialize and Deserialize. Same does the work; the
    /// lambdas set the fields that are particular to a kind.
    /// </summary>
    [Fact]
    public void Each_kind_reads_back_the_record_that_it_wrote()
    {
        Same<Trigger>(t => (t.m_inMessageId, t.m_outArgs, t.m_outDelayTime, t.m_totalTriggerCount) = ("ActiveMapObject", ["1", "2"], 0.5f, 3));
        Same<CinematicJumperTrigger>(t => (t.m_volumeType, t.m_cinematicName, t.m_playerCareerID) = (TriggerVolume.VolumeType.Sphere, "leap", 2));
        Same<CinematicTrigger>(t => (t.m_cinematicName, t.m_delayTime, t.m_triggerMonsterId, t.m_taskId) = ("intro", 1, 2, 3));
        Same<DialogueTrigger>(t => (t.m_cutSceneIDLIst, t.m_taskID) = ([3, 7], 9));
        Same<AITrigger>(t => (t.m_characterID, t.m_data) = (101, [new() { type = EAITriggerType.WithHpRun, active = "5", param = "50" }]));
        Same<SceneObjectHider>(t => (t.m_objectList, t.GameObject.Add<BoxCollider>().IsTrigger) = (["Roof", "Wall"], true));
        Same<MonsterStub>(t => (t.m_reviveTime, t.m_waypointId) = (30, 4));
        Same<CameraStub>(t => (t.m_cameraPitch, t.m_cameraYaw, t.m_cameraDistance, t.m_cameraChangeSpeed) = (1, 2, 3, 4));
        Same<SoundTrigger>(t =>
        {
            // The child is called soundInfo0 because names are part of the XML that is compared,
            // so the name must equal the one that reading gives.
            var brook = Put<SoundTrigger.SoundInfo>("soundInfo0", 1, 2);
            brook.Transform.SetParent(t.Transform, false);
            (brook.soundName, brook.intervalTime, brook.soundType) = ("brook", 5, SoundTrigger.ESoundType.Sound3D);
        });

        // Writes one object to memory, reads the record into a second one and compares both as
        // XML. The second starts at the origin with unset fields, so whatever matches must have
        // come from the record.
        void Same<T>(Action<T> fill) where T : SceneObject, new()
        {
            var (written, read) = (Put<T>("Element", 3, 4), Put<T>("Element"));
            (written.m_name, written.m_id, written.m_dataId, written.m_isActive) = ("名字", 7, 8, false);
            fill(written);
            var record = new MemoryStream();
            written.Serialize(new BinaryWriter(record));
            record.Position = 0;
            read.Deserialize(new BinaryReader(record));
            // Reading must end exactly where writing did; a leftover or missing byte would
            // displace the record that follows in a real file.
            Assert.Equal(record.Length, record.Position);
            // Children that Deserialize created may have no mark and would be missing from the
            // XML, so the whole tree is marked before the comparison.
            foreach (var part in read.GameObject.GetAllInChildren<Transform>())
                part.GameObject.GetOrAdd<ObjectSerializer>();
            Assert.Equal(ObjectSerializer.SerializeGameObject(written.GameObject)!.ToString(),
                ObjectSerializer.SerializeGameObject(read.GameObject)!.ToString());
        }
    }

    /// <summary>
    /// Row 5 leads to model 1 and a multiple of 200, which gives the scale 2. The weapon of the
    /// model's row must hang in slot_handR01, and a second load must replace the first body,
    /// leaving one child.
    /// </summary>
    [Fact]
    public void A_stub_shows_its_person_with_a_weapon_in_the_place_of_what_it_showed()
    {
        Table("Npc", "ID,name,modelid,multiple\n5,wolf,1,200");
        Table("Model", "ID,Model,Weaponr\n1,Models/Wolf,Models/Club");
        Write("resources/Prefabs/Models/Wolf.tree.xml", """<Node name="Wolf"><Node name="slot_handR01"/></Node>""");
        Write("resources/Prefabs/Models/Club.tree.xml", """<Node name="Club"/>""");
        // Refreshed after the prefab files are written and before the first load, so that the
        // loader can find them.
        PackagedResources.Refresh();
        var stub = Put<NpcStub>("Stub");
        // No m_dataId is set yet, so there is no row to take a model from.
        Assert.False(stub.LoadModel());
        stub.m_dataId = 5;
        Assert.True(stub.LoadModel() && stub.LoadModel());
        Assert.Equal((1, 2f, 1), (stub.Transform.ChildCount, stub.Transform.LocalScale.x, stub.Transform.Child(0).Find("slot_handR01")!.ChildCount));
    }
}
