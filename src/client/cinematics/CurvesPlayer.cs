using Mirad;

namespace Curves3D;

/// <summary>The named paths that cameras and objects follow.</summary>
public sealed class CurvesPlayer : Singleton<CurvesPlayer>
{
    public override void Initialize() => Unbuilt.Report();
}
