namespace Mirad;

/// <summary>All managers that exist at the moment, so that a second game in one process can start afresh.</summary>
public static class Singletons
{
    private static readonly List<Action> s_destroy = [];

    internal static void Add(Action destroy) => s_destroy.Add(destroy);

    /// <summary>Destroys them, the latest first. What one of them throws does not save the others; it is returned.</summary>
    public static List<Exception> DestroyAll()
    {
        var failures = new List<Exception>();
        while (s_destroy.Count > 0)
        {
            var destroy = s_destroy[^1];
            s_destroy.RemoveAt(s_destroy.Count - 1);
            try
            {
                destroy();
            }
            catch (Exception e)
            {
                failures.Add(e);
            }
        }
        return failures;
    }
}
