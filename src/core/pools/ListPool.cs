namespace Mirad;

/// <summary>A pool of temporary lists: get, fill, use, release. Main thread only.</summary>
public static class ListPool<T>
{
    private static readonly ObjectPool<List<T>> s_listPool = new(null, list => list.Clear());

    public static List<T> Get() => s_listPool.Get();

    public static void Release(List<T> toRelease, bool clear = true) => s_listPool.Release(toRelease, clear);
}
