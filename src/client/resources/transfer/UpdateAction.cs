namespace Mirad;

/// <summary>Hears of the end of one file's download: its path, whether it went well, and what belongs to it.</summary>
public delegate void UpdateAction<in T1, in T2, in T3>(T1 path, T2 result, T3 obj);
