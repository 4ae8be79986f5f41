namespace Mirad;

/// <summary>Features that temporarily disable or hide something.</summary>
[Flags]
public enum Holder
{
    None = 0,
    Script = 1 << 0,
    Cinematic = 1 << 1,
    Entrance = 1 << 2,
    GreatSkill = 1 << 3,
    CountDown = 1 << 4,
    Aim = 1 << 5,
    Dialogue = 1 << 6,
    Cast = 1 << 7,
    LastBlow = 1 << 8,
    GameEnd = 1 << 9,
    Guide = 1 << 10,
    Duel = 1 << 11,
    Exploration = 1 << 12,
    Weather = 1 << 13,
    Loading = 1 << 14,
    Settings = 1 << 15,
    Photo = 1 << 16,
    IdlePlay = 1 << 17,
    Convoy = 1 << 18,
    Arrival = 1 << 19,
    Carrier = 1 << 20,
    Teleport = 1 << 21,
    Buff = 1 << 22,
    Shape = 1 << 23,
    Rage = 1 << 24,
    Cover = 1 << 25,
    Question = 1 << 26,
}

/// <summary>A switch that several features can hold independently. It is released when the last of them releases it.</summary>
/// <remarks>Stores the holders instead of a count, since a feature may start twice and end once, such as a restarted count-down.</remarks>
public sealed class Hold
{
    private Holder _holders;

    public bool IsHeld => _holders != Holder.None;

    public void Set(Holder who, bool holds) => _holders = holds ? _holders | who : _holders & ~who;

    public Holder Holders => _holders;

    public bool IsHeldBy(Holder who) => (_holders & who) != 0;

    public override string ToString() => _holders.ToString();
}
