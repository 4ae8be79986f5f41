namespace GBUI;

/// <summary>Adds colour tags to texts.</summary>
public static class UIUtility
{
    public static string RedString(string rStr) => Coloured("Red", rStr);
    public static string GreenString(string rStr) => Coloured("Green", rStr);
    public static string BlueString(string rStr) => Coloured("Blue", rStr);
    public static string WhiteString(string rStr) => Coloured("White", rStr);

    /// <summary>Does nothing; a place for a breakpoint or temporary logging.</summary>
    public static void Print(string rDesc) { }

    private static string Coloured(string colour, string words) => $"<color='{colour}'>{words}</color>";
}
