namespace Mirad;

/// <summary>The relics that follow a player.</summary>
public partial class RelicManager
{
    public void SetHide() => Unbuilt.Report();
    public void SetShow() => Unbuilt.Report();
}
