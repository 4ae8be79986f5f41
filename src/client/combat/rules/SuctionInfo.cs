namespace Mirad;

/// <summary>A whirl: where it is, how far it pulls and how fast.</summary>
public sealed record SuctionInfo(Vector2 SuctionPos, float Radius, float Speed);
