namespace GBUI;

public enum eUIAnimState
{
    UNOCCUPIED = 0,
    Ready = 1,

    /// <summary>Started, but it has not made a step yet.</summary>
    Begin = 2,
    Over = 3,
    Flying = 4,
    Paused = 5,

    /// <summary>No mode has been chosen.</summary>
    Error = 6,
}
