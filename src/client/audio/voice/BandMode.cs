namespace Mirad;

/// <summary>8,000 or 16,000 samples a second. A message doesn't say which, so all clients use the first.</summary>
public enum BandMode { Narrow, Wide }
