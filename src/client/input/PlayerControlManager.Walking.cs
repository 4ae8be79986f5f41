namespace Mirad;

public partial class PlayerControlManager
{
    /// <summary>Where the game leads the player.</summary>
    public Vector3 curMoveDestination { get; set; }

    /// <param name="level">How far the player fights by itself: 1 off, 2 half, 3 whole.</param>
    public void SetAIControl(int level) => Unbuilt.Report();
}
