namespace Mirad;

/// <summary>The rules that hold in every fight.</summary>
public sealed class GameBattleManager : Singleton<GameBattleManager>
{
    /// <summary>A whirl: where it pulls to, how fast, and how near.</summary>
    public sealed record SuctionData(Vector2 SuctionPos, float Speed, float Radius);

    /// <summary>The pull of a whirl that drags everybody in; null while there is none.</summary>
    public SuctionData? Suction { get; set; }
}
