/*
 * Writes the elements below a scene's root to a binary map file, and the distinct data ids of its
 * monsters and machines to another. SaveScene first numbers the elements, which changes the scene
 * itself, then passes WriteBlocks to Save, which opens the file. WriteBlocks puts down a header,
 * the blocks and an end mark, then writes the header again with the numbers gathered on the way.
 */
using Network.Messages;

namespace MapElement;

// For the map editor: writes the elements of a map as records for other programs, and the list of what the game preloads for it.
public static partial class MapInfoData
{
    /// <summary>
    /// Spawn points get 1, 2, 3 and so on, monsters 101, 102 and so on; the two ranges stay apart
    /// for up to 100 spawn points.
    /// </summary>
    private const int FirstSpawnPoint = 1, FirstMonster = 101;

    /// <summary>Renumbers the spawn points, monsters and way points under the root. False when the file can't be written.</summary>
    public static bool SaveScene(string pathName, string sceneName, GameObject root, string suffix)
    {
        var all = root.GetAllInChildren<SceneObject>(true);
        // A MonsterWayPoint is a WayPoint too, so it is taken out here; it has its own numbering
        // and its own block.
        WayPoint[] ways = [.. all.OfType<WayPoint>().Where(point => point is not MonsterWayPoint)];
        // Only a message: the file is still written, with a count of 0 for way points.
        if (ways.Length == 0) Log.Error("No WayPoint for this scene! Please add WayPoint for this scene: " + sceneName);
        Number(all.OfType<SpawnPoint>(), FirstSpawnPoint);
        Number(all.OfType<MonsterStub>(), FirstMonster);
        // Starting at 0 makes each id equal to the point's position in the array, which is also
        // the order of writing.
        Number(ways, 0);
        Number(all.OfType<MonsterWayPoint>(), 0);
        // The first point keeps its name: three points called WayPoint become WayPoint, WayPoint_1
        // and WayPoint_2. FindAll has copied the matches before any is renamed.
        foreach (var (index, namesake) in Array.FindAll(ways, point => point.GameObject.Name == nameof(WayPoint)).Index().Skip(1))
            namesake.GameObject.Name += $"_{index}";
        return Save(PathOf(pathName, sceneName, suffix, MapInfoFileName), writer => WriteBlocks(writer, all, ways));
    }

    private static void Number(IEnumerable<SceneObject> elements, int first)
    {
        foreach (var element in elements) element.m_id = first++;
    }

    private static void WriteBlocks(BinaryWriter writer, SceneObject[] all, WayPoint[] ways)
    {
        var file = writer.BaseStream;
        var h = new MapHeader();
        // Reserves the header's bytes, so that the offsets of the blocks are right from the start.
        h.Save(writer);
        h.headerSize = (int)file.Position;
        (h.numTrigger, h.triggerDataOffset, h.triggerDataLength) = WriteBlock(writer, all.OfType<Trigger>());
        (h.numSpawnPoint, h.spawnPointDataOffset, h.spawnPointDataLength) = WriteBlock(writer, all.OfType<SpawnPoint>());
        (h.numNpcStub, h.npcDataOffset, h.npcDataLength) = WriteBlock(writer, all.OfType<NpcStub>());
        (h.numMonsterStub, h.monsterDataOffset, h.monsterDataLength) = WriteBlock(writer, all.OfType<MonsterStub>());
        (h.numCollectionStub, h.collectionDataOffset, h.collectionLength) = WriteBlock(writer, all.OfType<CollectionStub>());
        (h.numUseableObjStub, h.useableObjDataOffset, h.useableObjLength) = WriteBlock(writer, all.OfType<UseableObjStub>());
        (h.numWaypoint, h.wayPointDataOffset, h.wayPointDataLength) = WriteBlock(writer, ways);
        (h.numMonsterWaypoint, h.monsterWayPointDataOffset, h.monsterWayPointDataLength) = WriteBlock(writer, all.OfType<MonsterWayPoint>());
        (h.numMachineTrap, h.useMachineTrapOffset, h.useMachineTrapLength) = WriteBlock(writer, all.OfType<MachineTrap>());
        (h.numTransferDoorTrap, h.useTransferDoorTrapOffset, h.useTransferDoorTrapLength) = WriteBlock(writer, all.OfType<TransferDoorTrap>());
        writer.Write("EOF\0"u8);
        h.fileSize = (int)file.Position;
        // The counts and offsets are only known now, so the header is written once more over the
        // first one. Its length is the same, so no record is touched.
        file.Position = 0;
        h.Save(writer);
    }

    private static (int count, int offset, int length) WriteBlock(BinaryWriter writer, IEnumerable<SceneObject> elements)
    {
        // Without elements the result is a count and length of 0, with the offset at which the
        // next block starts.
        int offset = (int)writer.BaseStream.Position, count = 0;
        foreach (var element in elements)
        {
            element.Serialize(writer);
            count++;
        }
        return (count, offset, (int)writer.BaseStream.Position - offset);
    }

    /// <summary>Writes the kinds of monsters and machines under the root, without duplicates. False when the file can't be written.</summary>
    public static bool SavePreLoadMapInfo(string pathName, string sceneName, GameObject root, string suffix) =>
        Save(PathOf(pathName, sceneName, suffix, PreLoadMapInfoData), writer =>
        {
            // Each list begins with its own count, which separates the monsters from the machines
            // that follow.
            WriteKinds(writer, root.GetAllInChildren<MonsterStub>(true));
            WriteKinds(writer, root.GetAllInChildren<MachineTrap>(true));
        });

    private static void WriteKinds(BinaryWriter writer, IEnumerable<SceneObject> elements)
    {
        // The ids 7, 7 and 9 are written as a count of 2 and then 7 and 9.
        int[] kinds = [.. elements.Select(element => element.m_dataId).Distinct()];
        writer.Write(kinds.Length);
        foreach (var kind in kinds) MessageSerializer.Write_Int32(writer, kind);
    }

    /// <summary>
    /// Keeps what follows the last slash, up to its first dot: "maps/city.v2.x" with the suffix "a"
    /// gives "city_a" and the ending.
    /// </summary>
    private static string PathOf(string folder, string sceneName, string suffix, string ending) =>
        $"{folder}/{sceneName.Split('/')[^1].Split('.')[0]}{(suffix.Length > 0 ? "_" : "")}{suffix}{ending}";

    private static bool Save(string path, Action<BinaryWriter> write)
    {
        try
        {
            // Opening empties an existing file. The writer and its stream are closed even when the
            // callback throws.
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
