using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Tarsel.Xml;
using Xunit;

namespace Mirad.Tests;

/// <summary>What the tools write, the game reads.</summary>
public sealed class MapFileTests : SceneTest
{
    private readonly GameObject _map;

    public MapFileTests() => _map = new("Map");

    private T Put<T>(string name, float x = 0, float z = 0, bool marked = true) where T : Component, new()
    {
        var thing = new GameObject(name);
        thing.Transform.SetParent(_map.Transform);
        thing.Transform.Position = new Vector3(x, 0, z);
        if (marked) thing.Add<ObjectSerializer>();
        return thing.Add<T>();
    }

    [Fact]
    public void Marked_objects_come_back_as_they_were_written()
    {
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
        Assert.Equal(("Step <1>", step.Transform.Position, step.m_volumeType, 0.25f), (copy.Name, copy.Transform.Position, copy.m_volumeType, copy.m_inDelayTime));
        Assert.Equal(["4", "5"], copy.m_inArgs);
        Assert.Equal(3, copy.Get<SphereCollider>()!.Radius);
        Assert.Equal(EAITriggerType.WithHpRun, Assert.Single(read.GetInChildren<AITrigger>()!.m_data).type);
        Assert.Equal(new Vector3(1, 2, 3), read.GetInChildren<JumpTrigger>()!.m_targetPosition);
    }

    [Fact]
    public void A_map_that_cannot_be_built_leaves_nothing_behind()
    {
        var tree = TarselXmlUtils.LoadXmlContent($"""<Object type="Object" name="Half">{MapText.Barrier(1, 0, 0)}<Object type="Nonsense"/></Object>""");
        Assert.ThrowsAny<Exception>(() => ObjectSerializer.DeserializeGameObject(tree, null));
        Assert.Empty(EngineObject.FindAllOfType<DynamicBlocker>());
    }

    [Fact]
    public void Links_between_points_lead_both_ways_and_a_start_looks_along_its_first()
    {
        var (start, near, far) = (Put<WayPoint>("StartPoint1", 2, 2), Put<WayPoint>("WayPoint", 2, 6), Put<WayPoint>("WayPoint", 9, 6));
        start.m_neighbors.Add(near);
        far.m_neighbors.Add(near);
        WayPointPlanData.GenWayPointDate(_map, Folder + "/new/ways.bytes");

        var graph = new GameObject().Add<WayPointPlanData>();
        using var reader = new BinaryReader(File.OpenRead(Folder + "/new/ways.bytes"));
        graph.Read(reader);
        Assert.Equal([[1], [0, 2], [1]], graph.Points.ToArray().Select(point => point.neighbors));
        Assert.Equal((2, Vector3.Forward), (graph.GetMaxNeighborNumber(), Assert.Single(graph.GetAllStartPoint()).forward));
    }

    [Fact]
    public void The_header_finds_each_kind_of_record()
    {
        const int Common = 69, Header = 124;
        foreach (int kind in (int[])[5, 7, 5]) Put<MonsterStub>("Wolf").m_dataId = kind;
        Put<SpawnPoint>("Here", 4, 8);
        Put<WayPoint>("WayPoint");
        var namesake = Put<WayPoint>("WayPoint");
        Assert.True(MapInfoData.SaveScene(Folder, "Maps/Town.scene", _map, "2"));
        Assert.True(MapInfoData.SavePreLoadMapInfo(Folder, "Town", _map, ""));

        byte[] file = File.ReadAllBytes(Folder + "/Town_2_MapInfo.bytes");
        int At(int offset) => BitConverter.ToInt32(file, offset);
        Assert.Equal((file.Length, "WayPoint_1"), (At(12), namesake.m_name));
        Assert.Equal((1, Header, 8f), (At(52), At(56), BitConverter.ToSingle(file, Header + 8)));
        Assert.Equal((3, Header + Common, 3 * (Common + 8)), (At(40), At(44), At(48)));
        Assert.Equal((102, 7), (At(At(44) + Common + 8 + 60), At(At(44) + Common + 8 + 64)));
        Assert.Equal(Convert.FromHexString("02000000050000000700000000000000"), File.ReadAllBytes(Folder + "/Town_preloadInfo.bytes"));
        Assert.False(MapInfoData.SavePreLoadMapInfo(Folder + "/nowhere", "Town", _map, ""));
    }
}
