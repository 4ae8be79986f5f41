namespace Mirad;

public partial class MarryCruiseManager
{
    /// <summary>A wedding parade is under way.</summary>
    public bool IsOnCurising => Unbuilt.Report<bool>();
}
