namespace Mirad;

public static class CanvasUtils
{
    public const string NoBreakingSpace = "\u00A0";

    /// <summary>Prevents line breaks at spaces.</summary>
    public static string ModifyBreakingSpace(string s) => s.Replace(" ", NoBreakingSpace);
}
