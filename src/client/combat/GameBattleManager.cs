namespace Mirad;

/// <summary>The rules that hold in every fight.</summary>
public sealed class GameBattleManager : Singleton<GameBattleManager>
{
    public override void Initialize() => Unbuilt.Report();
    /// <summary>The pull of a whirl that drags everybody in.</summary>
    public SuctionInfo? Suction => null;
}
