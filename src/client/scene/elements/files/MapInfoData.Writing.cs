using Network.Messages;

namespace MapElement;

// For the tools that make maps: the elements of a map as records for others to read, and what the game should load ahead for it.
public sealed partial class MapInfoData
{
    public const string MapInfoFileName = "_MapInfo.bytes", PreLoadMapInfoData = "_preloadInfo.bytes";

    private const int Version = 1, HeaderSize = 124;
    private const int FirstSpawnPoint = 1, FirstMonster = 101;

    // In the order of the file.
    private enum Block { Triggers, SpawnPoints, Npcs, Monsters, Collections, UseableObjects, WayPoints, MonsterWayPoints, Machines, Doors }

    // The header has another order, and no entry for the doors.
    private static readonly Block[] s_header =
    [
        Block.Triggers, Block.Npcs, Block.Monsters, Block.SpawnPoints, Block.WayPoints, Block.MonsterWayPoints, Block.Collections,
        Block.UseableObjects, Block.Machines,
    ];

    /// <summary>Numbers the spawn points, monsters and way points under the root anew. False when the file cannot be written.</summary>
    public static bool SaveScene(string pathName, string sceneName, GameObject root, string suffix)
    {
        var elements = root.GetAllInChildren<SceneObject>(true).ToLookup(BlockOf);
        if (!elements[Block.WayPoints].Any()) Log.Error("No WayPoint for this scene! Please add WayPoint for this scene: " + sceneName);
        Number(elements[Block.SpawnPoints], FirstSpawnPoint);
        Number(elements[Block.Monsters], FirstMonster);
        Number(elements[Block.WayPoints], 0);
        Number(elements[Block.MonsterWayPoints], 0);
        foreach (var (index, namesake) in elements[Block.WayPoints].Where(point => point.GameObject.Name == nameof(WayPoint)).ToList().Index().Skip(1))
            namesake.GameObject.Name += $"_{index}";
        return Save(PathOf(pathName, sceneName, suffix, MapInfoFileName), writer => WriteBlocks(writer, elements));
    }

    private static Block? BlockOf(SceneObject element) => element switch
    {
        Trigger => Block.Triggers,
        SpawnPoint => Block.SpawnPoints,
        NpcStub => Block.Npcs,
        MonsterStub => Block.Monsters,
        CollectionStub => Block.Collections,
        UseableObjStub => Block.UseableObjects,
        MonsterWayPoint => Block.MonsterWayPoints,
        WayPoint => Block.WayPoints,
        MachineTrap => Block.Machines,
        TransferDoorTrap => Block.Doors,
        _ => null,
    };

    private static void Number(IEnumerable<SceneObject> elements, int first)
    {
        foreach (var element in elements) element.m_id = first++;
    }

    private static void WriteBlocks(BinaryWriter writer, ILookup<Block?, SceneObject> elements)
    {
        var file = writer.BaseStream;
        var entries = new Dictionary<Block, int[]>();
        writer.Write(new byte[HeaderSize]);
        foreach (var block in Enum.GetValues<Block>())
        {
            int start = (int)file.Position;
            foreach (var element in elements[block]) element.Serialize(writer);
            entries[block] = [elements[block].Count(), start, (int)file.Position - start];
        }
        writer.Write("EOF\0"u8);

        int[] header = [Version, HeaderSize, (int)file.Position, .. s_header.SelectMany(block => entries[block])];
        file.Position = 0;
        writer.Write("SCEN"u8);
        foreach (int number in header) writer.Write(number);
    }

    /// <summary>The kinds of monsters and of machines under the root, each once. False when the file cannot be written.</summary>
    public static bool SavePreLoadMapInfo(string pathName, string sceneName, GameObject root, string suffix) =>
        Save(PathOf(pathName, sceneName, suffix, PreLoadMapInfoData), writer =>
        {
            WriteKinds(writer, root.GetAllInChildren<MonsterStub>(true));
            WriteKinds(writer, root.GetAllInChildren<MachineTrap>(true));
        });

    private static void WriteKinds(BinaryWriter writer, IEnumerable<SceneObject> elements)
    {
        int[] kinds = [.. elements.Select(element => element.m_dataId).Distinct()];
        writer.Write(kinds.Length);
        foreach (int kind in kinds) MessageSerializer.Write_Int32(writer, kind);
    }

    private static string PathOf(string folder, string sceneName, string suffix, string ending) =>
        $"{folder}/{sceneName.Split('/')[^1].Split('.')[0]}{(suffix.Length > 0 ? "_" : "")}{suffix}{ending}";

    private static bool Save(string path, Action<BinaryWriter> write)
    {
        try
        {
            using var writer = new BinaryWriter(File.Create(path));
            write(writer);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }
}
