namespace Mirad;

public partial class BattleManager
{
    /// <summary>The server was asked to settle the fight.</summary>
    public bool RequestServer { get; set; }

    /// <summary>Tells the server which boss's area the player is in, where the two may differ after a reconnect.</summary>
    public void CheakAreaWhenReConnet() => Unbuilt.Report();
}
