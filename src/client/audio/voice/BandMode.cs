namespace Mirad;

/// <summary>8,000 or 16,000 samples per second. Messages don't contain the mode, so all clients use the first.</summary>
public enum BandMode { Narrow, Wide }
