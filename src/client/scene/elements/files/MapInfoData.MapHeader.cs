/*
 * Holds the fixed header at the start of a map's binary file and converts it in both directions.
 * The tag comes first, then version, header size and file size, then nine entries of count, offset
 * and length. Nothing in the file names an entry, so Read and Save must keep the same order.
 */
namespace MapElement;

public static partial class MapInfoData
{
    /// <summary>For each kind of record in a map's binary file: their number, their offset and their length.</summary>
    public sealed class MapHeader
    {
        public const int Version = 1;

        public static readonly byte[] Tag = [.. "SCEN"u8];

        public byte[] tag = new byte[Tag.Length];
        public int version = Version, headerSize, fileSize;
        /// <summary>
        /// Offsets count bytes from the start of the file. A count of 0 means that there is nothing
        /// to read, whatever the offset says.
        /// </summary>
        public int numTrigger, triggerDataOffset = -1, triggerDataLength;
        public int numNpcStub, npcDataOffset = -1, npcDataLength;
        public int numMonsterStub, monsterDataOffset = -1, monsterDataLength;
        public int numSpawnPoint, spawnPointDataOffset = -1, spawnPointDataLength;
        public int numWaypoint, wayPointDataOffset = -1, wayPointDataLength;
        public int numMonsterWaypoint, monsterWayPointDataOffset = -1, monsterWayPointDataLength;
        public int numCollectionStub, collectionDataOffset = -1, collectionLength;
        public int numUseableObjStub, useableObjDataOffset = -1, useableObjLength;
        public int numMachineTrap, useMachineTrapOffset = -1, useMachineTrapLength;
        // The file contains doors, but its header has no fields for them.
        public int numTransferDoorTrap, useTransferDoorTrapOffset = -1, useTransferDoorTrapLength;

        /// <summary>False for a file with another format or version.</summary>
        public bool Read(BinaryReader reader)
        {
            // At the end of the file ReadBytes returns fewer bytes instead of throwing, so a file
            // shorter than the tag gives false. A file cut later in the header makes ReadInt32
            // throw an EndOfStreamException.
            tag = reader.ReadBytes(Tag.Length);
            // The version is only read after a matching tag. When it is refused, the field keeps
            // the number found and the entries below keep the values they had.
            if (!IsArrayEqual(tag, Tag) || (version = reader.ReadInt32()) != Version) return false;
            (headerSize, fileSize) = (reader.ReadInt32(), reader.ReadInt32());
            (numTrigger, triggerDataOffset, triggerDataLength) = ReadEntry(reader);
            (numNpcStub, npcDataOffset, npcDataLength) = ReadEntry(reader);
            (numMonsterStub, monsterDataOffset, monsterDataLength) = ReadEntry(reader);
            (numSpawnPoint, spawnPointDataOffset, spawnPointDataLength) = ReadEntry(reader);
            (numWaypoint, wayPointDataOffset, wayPointDataLength) = ReadEntry(reader);
            (numMonsterWaypoint, monsterWayPointDataOffset, monsterWayPointDataLength) = ReadEntry(reader);
            (numCollectionStub, collectionDataOffset, collectionLength) = ReadEntry(reader);
            (numUseableObjStub, useableObjDataOffset, useableObjLength) = ReadEntry(reader);
            (numMachineTrap, useMachineTrapOffset, useMachineTrapLength) = ReadEntry(reader);
            return true;
        }

        /// <summary>
        /// C# evaluates the parts of a tuple from left to right, which gives the order in the file:
        /// count, offset, length, 12 bytes in all.
        /// </summary>
        private static (int, int, int) ReadEntry(BinaryReader reader) => (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());

        public void Save(BinaryWriter writer)
        {
            // Thirty numbers of 4 bytes and the 4 bytes of the tag make 124 bytes, whatever the
            // values are. That lets a second Save cover the first one exactly. The constant
            // Version is written, not the field.
            ReadOnlySpan<int> numbers =
            [
                Version, headerSize, fileSize,
                numTrigger, triggerDataOffset, triggerDataLength,
                numNpcStub, npcDataOffset, npcDataLength,
                numMonsterStub, monsterDataOffset, monsterDataLength,
                numSpawnPoint, spawnPointDataOffset, spawnPointDataLength,
                numWaypoint, wayPointDataOffset, wayPointDataLength,
                numMonsterWaypoint, monsterWayPointDataOffset, monsterWayPointDataLength,
                numCollectionStub, collectionDataOffset, collectionLength,
                numUseableObjStub, useableObjDataOffset, useableObjLength,
                numMachineTrap, useMachineTrapOffset, useMachineTrapLength,
            ];
            writer.Write(Tag);
            foreach (var number in numbers) writer.Write(number);
        }

        /// <summary>
        /// Compares the contents, where == would compare references. A null on either side gives
        /// false, even when both are null.
        /// </summary>
        public static bool IsArrayEqual(byte[]? array1, byte[]? array2) => array1 != null && array2 != null && array1.AsSpan().SequenceEqual(array2);
    }
}
