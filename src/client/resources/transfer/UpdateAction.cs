namespace Mirad;

/// <summary>Called at the end of a file's download with its path, the success and its data.</summary>
public delegate void UpdateAction<in T1, in T2, in T3>(T1 path, T2 result, T3 obj);
