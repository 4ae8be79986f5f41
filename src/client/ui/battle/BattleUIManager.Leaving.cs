namespace Mirad;

public partial class BattleUIManager
{
    /// <summary>Asks the player before a map is left.</summary>
    public void ChangeMap(int exitType, uint mapId) => Unbuilt.Report();
}
