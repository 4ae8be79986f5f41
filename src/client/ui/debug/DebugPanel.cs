namespace Mirad;

/// <summary>Frame rate, memory and the log, for testers.</summary>
public partial class DebugPanel : UIScene
{
    public static void Create(bool enableDebug) => Unbuilt.Report();
    public static void ShowSimpleInfo() => Unbuilt.Report();
}
