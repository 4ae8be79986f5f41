namespace Mirad;

public static class CanvasUtils
{
    public const string NoBreakingSpace = "\u00A0";

    /// <summary>Keeps a text from breaking its lines at blanks.</summary>
    public static string ModifyBreakingSpace(string s) => s.Replace(" ", NoBreakingSpace);
}
