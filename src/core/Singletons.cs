namespace Mirad;

/// <summary>All existing managers, so that a new game in the same process can start without them.</summary>
public static class Singletons
{
    private static readonly List<Action> s_destroy = [];

    internal static void Add(Action destroy) => s_destroy.Add(destroy);

    /// <summary>Destroys all of them, the latest first. Exceptions don't stop the others, and are returned.</summary>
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
