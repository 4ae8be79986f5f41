namespace Tamsik.Update.Download;

/// <summary>The priority of a download before the game starts. <see cref="All"/> stands for every level.</summary>
public enum DataLevel { High, CurScene, NextScene, Low, All }
