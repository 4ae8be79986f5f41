namespace Mirad;

/// <summary>8,000 or 16,000 samples a second. A message does not tell, so all clients keep to the first.</summary>
public enum BandMode { Narrow, Wide }
