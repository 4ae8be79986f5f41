namespace Mirad.Sample;

/// <summary>A player's character as saved to disk.</summary>
public sealed class Hero
{
    public uint Id { get; init; }
    public string Account { get; init; } = "";
    public string Name { get; init; } = "";
    public byte Sex { get; init; }
    public uint Career { get; init; }
    public ushort Level { get; set; } = 1;
    public uint Map { get; set; }
    public float X { get; set; }
    public float Z { get; set; }
    public ulong Hp { get; set; }
    public bool WearsWings { get; set; }
    public ulong Gold { get; set; }

    /// <summary>The pet that follows the hero; 0 for none.</summary>
    public uint Pet { get; set; }
    public uint Relic { get; set; }
    public uint Shield { get; set; }

    /// <summary>The main task: null before the first is done, 0 after the last.</summary>
    public uint? Task { get; set; }
    public List<uint> DoneTasks { get; init; } = [];
    public uint TaskProgress { get; set; }
}
