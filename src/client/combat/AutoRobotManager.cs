namespace Mirad;

/// <summary>Robot players that fill the main city.</summary>
public sealed class AutoRobotManager : Singleton<AutoRobotManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Unload() => Unbuilt.Report();
    public void EnableRobot(bool enable) => Unbuilt.Report();
}
