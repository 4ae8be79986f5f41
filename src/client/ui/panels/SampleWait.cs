namespace Mirad;

/// <summary>The small indicator that something loads.</summary>
public sealed class SampleWait : UIScene
{
    public void InitEffect() => Unbuilt.Report();
}
