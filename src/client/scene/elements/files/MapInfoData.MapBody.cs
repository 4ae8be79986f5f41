/*
 * Collects the summary records of a map's binary file in one list per kind. The header passed in
 * has to be read first, because its counts and offsets steer everything and its default counts of
 * 0 make Read skip each block. Read takes the blocks one after another, and ReadBlock lets each
 * record parse itself through FillData.
 */
namespace MapElement;

public static partial class MapInfoData
{
    /// <summary>The positions of everything on a map, by kind, without creating any of it.</summary>
    public sealed class MapBody(MapHeader myHeader)
    {
        private readonly List<TriggerData> triggers = [];
        private readonly List<NpcStubData> npcStubs = [];
        private readonly List<SpawnPointData> spawnPoints = [];
        private readonly List<MonsterStubData> monsterStubs = [];
        private readonly List<WayPointData> wayPoints = [];
        private readonly List<CollectionObjData> collections = [];
        private readonly List<UseableObjData> useableObjs = [];
        private readonly List<MapMachineTrapData> machineObjs = [];

        public IReadOnlyList<TriggerData> mapTriggers => triggers;
        public IReadOnlyList<NpcStubData> mapNpcStubs => npcStubs;
        public IReadOnlyList<SpawnPointData> mapSpawnPoints => spawnPoints;
        public IReadOnlyList<MonsterStubData> mapMonsterStubs => monsterStubs;
        public IReadOnlyList<WayPointData> mapWayPoints => wayPoints;
        public IReadOnlyList<CollectionObjData> mapCollections => collections;
        public IReadOnlyList<UseableObjData> mapUseableObjs => useableObjs;
        public IReadOnlyList<MapMachineTrapData> mapMachineObjs => machineObjs;

        /// <summary>From a truncated file, the records before the cut are kept.</summary>
        public bool Read(BinaryReader reader)
        {
            // One try covers all blocks, so the first read past the end also stops the blocks
            // after it. A cut met among the NPC stubs leaves the triggers complete and the spawn
            // points and later lists empty.
            try
            {
                ReadBlock(reader, myHeader.numTrigger, myHeader.triggerDataOffset, triggers);
                ReadBlock(reader, myHeader.numNpcStub, myHeader.npcDataOffset, npcStubs);
                ReadBlock(reader, myHeader.numSpawnPoint, myHeader.spawnPointDataOffset, spawnPoints);
                ReadBlock(reader, myHeader.numMonsterStub, myHeader.monsterDataOffset, monsterStubs);
                ReadBlock(reader, myHeader.numWaypoint, myHeader.wayPointDataOffset, wayPoints);
                ReadBlock(reader, myHeader.numCollectionStub, myHeader.collectionDataOffset, collections);
                ReadBlock(reader, myHeader.numUseableObjStub, myHeader.useableObjDataOffset, useableObjs);
                ReadBlock(reader, myHeader.numMachineTrap, myHeader.useMachineTrapOffset, machineObjs);
            }
            catch (Exception e) when (e is IOException or InvalidDataException)
            {
            }
            return true;
        }

        private static void ReadBlock<T>(BinaryReader reader, int count, int offset, List<T> records) where T : ElementData, new()
        {
            // An unused kind can still have the header's default offset of -1, which no stream can
            // seek to.
            if (count > 0) reader.BaseStream.Seek(offset, SeekOrigin.Begin);
            for (; count > 0; count--)
            {
                var record = new T();
                // FillData reads a nameless record to its end before refusing it, so the next one
                // starts at the right byte. If it throws, the half-read record is not added.
                if (record.FillData(reader)) records.Add(record);
            }
        }
    }
}
