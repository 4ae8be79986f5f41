namespace Mirad;

/// <summary>For teardowns and other sequences in which a failed step must not stop the rest.</summary>
public static class Safely
{
    /// <summary>Runs the step, and logs what it throws.</summary>
    /// <returns>True if it ended without an exception.</returns>
    public static bool Run(Action step) => Run(static step => step(), step);

    /// <summary>As above, without a closure for each call.</summary>
    public static bool Run<T>(Action<T> step, T value)
    {
        try
        {
            step(value);
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }
}
