/*
 * Collects one sweep action per registration and runs them in that order; an exception stops the
 * remaining sweeps.
 */
namespace Common;

/// <summary>Clears all instances of <see cref="SimplePool{T}"/>.</summary>
public static class SimplePoolSweeper
{
    private static readonly List<Action> sweepActionList = [];

    public static void Register(Action sweepAction) => sweepActionList.Add(sweepAction);

    public static void Sweep()
    {
        foreach (var sweep in sweepActionList) sweep();
    }
}
