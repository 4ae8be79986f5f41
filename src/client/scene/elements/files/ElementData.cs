namespace MapElement;

/// <summary>The summary of an element's record. The classes below differ in the fields after the common part.</summary>
public abstract class ElementData
{
    public string m_name = "";
    public int m_id = -1;
    public Vector3 m_pos;
    /// <summary>The way the element faces, in degrees.</summary>
    public float m_direction;

    /// <summary>Reads a complete record. False if it has no name.</summary>
    public bool FillData(BinaryReader reader)
    {
        m_pos = reader.ReadVector();
        // The rotation's axis, which always points upwards.
        reader.ReadVector();
        m_direction = reader.ReadSingle();
        m_name = reader.ReadName();
        m_id = reader.ReadInt32();
        // The id of the element's row, and whether it is active.
        reader.ReadInt32();
        reader.ReadBoolean();
        ReadOwnFields(reader);
        return m_name.Length > 0;
    }

    protected virtual void ReadOwnFields(BinaryReader reader) { }

    // Reads the values instead of seeking, so that the end of the file is detected.
    protected static void SkipNumbers(BinaryReader reader, int count)
    {
        for (; count > 0; count--) reader.ReadInt32();
    }
}

public sealed class NpcStubData : ElementData;

public sealed class SpawnPointData : ElementData;

public sealed class CollectionObjData : ElementData;

public sealed class UseableObjData : ElementData;

public sealed class MapMachineTrapData : ElementData;

public sealed class MonsterStubData : ElementData
{
    // Its respawn time and its route.
    protected override void ReadOwnFields(BinaryReader reader) => SkipNumbers(reader, 2);
}

public sealed class WayPointData : ElementData
{
    // Its neighbours, and a 0.
    protected override void ReadOwnFields(BinaryReader reader) => SkipNumbers(reader, reader.ReadInt32() + 1);
}
