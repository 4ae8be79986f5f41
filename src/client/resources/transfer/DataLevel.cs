namespace Mirad;

/// <summary>How urgent a download is. <see cref="All"/> only names every level at once.</summary>
public enum DataLevel { High, Low, All }
