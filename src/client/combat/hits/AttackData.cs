namespace VeRazov;

/// <summary>One hit on one target. The object is reused for the next hit, so it must not be stored.</summary>
public sealed class AttackData
{
    public uint serial;
    public uint skillid;
    public ulong targetCode;
    public ulong skillTarget;
    public Vector2 dir;
    public int index;
    public uint vfxID;
    public float param;
    public uint pursuitSkillID;
}
