namespace Tamsik.Update.Download;

/// <summary>How urgent a download before the game is. <see cref="All"/> only names every level at once.</summary>
public enum DataLevel { High, CurScene, NextScene, Low, All }
