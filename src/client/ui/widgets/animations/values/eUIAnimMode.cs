namespace GBUI;

public enum eUIAnimMode
{
    Once = 0,
    Loop = 1,

    /// <summary>To and fro without an end.</summary>
    Spring = 2,

    /// <summary>There and back once.</summary>
    Return = 3,

    /// <summary>None of them.</summary>
    Count = 4,
}
