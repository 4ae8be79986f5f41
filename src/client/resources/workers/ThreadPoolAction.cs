namespace Mirad;

/// <summary>Processes one item, on one of a pool's threads.</summary>
public delegate void ThreadPoolAction<in T>(T state);
