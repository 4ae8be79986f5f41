namespace Mirad;

/// <summary>The rules that hold in every fight.</summary>
public sealed class GameBattleManager : Singleton<GameBattleManager>
{
    /// <summary>The pull of a whirl that drags everybody in; null while there is none.</summary>
    public SuctionInfo? Suction => null;
}
