namespace Mirad;

/// <summary>Which targets a skill prefers when it finds more than it can hit.</summary>
public enum SearchRule { DirNear = -1, Radom = 0, HpMin = 1, HpMax = 2, DisNear = 3, DisFar = 4 }
