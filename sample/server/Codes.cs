namespace Mirad.Sample;

/// <summary>The object ids used in messages: a kind in the upper bits, a number in the lower ones.</summary>
public static class Codes
{
    public static ulong Player(uint id) => Code(1, id);
    public static ulong Monster(uint id) => Code(31, id);
    public static ulong Drop(uint id) => Code(32, id);
    public static ulong Npc(uint id) => Code(33, id);
    public static ulong Teleporter(uint id) => Code(36, id);
    public static ulong Machine(uint id) => Code(37, id);
    public static ulong Collection(uint id) => Code(38, id);

    private static ulong Code(ulong kind, uint id) => (kind << 41) + id;
}
