using VeRazov;

namespace Mirad;

/// <summary>Robot players that fill the main city.</summary>
public sealed class AutoRobotManager : Singleton<AutoRobotManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Unload() => Unbuilt.Report();
    public void EnableRobot(bool enable) => Unbuilt.Report();
    public void AppendRobotPlayer(RobotPlayer player, CharacterUtils.PlayerInitInfo info) => Unbuilt.Report();
    public void SendRequestRobotPlayerMsg() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    /// <summary>The places that the robots know, by the ids of their points.</summary>
    public Dictionary<int, Vector3> placeInfos { get; } = [];
}
