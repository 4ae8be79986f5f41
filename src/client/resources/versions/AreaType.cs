namespace Mirad;

/// <summary>Where an edition is sold.</summary>
public enum AreaType { China, TaiWan, KR, Global, SouthAsia }
