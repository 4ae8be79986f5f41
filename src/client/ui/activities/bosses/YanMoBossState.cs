namespace Mirad;

/// <summary>Whether the demon has appeared on its map yet.</summary>
public enum YanMoBossState { WillOpen = 1, Opened = 2 }
