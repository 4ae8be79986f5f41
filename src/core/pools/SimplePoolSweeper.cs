namespace Common;

/// <summary>Empties every <see cref="SimplePool{T}"/> with one call.</summary>
public static class SimplePoolSweeper
{
    private static readonly List<Action> sweepActionList = [];

    public static void Register(Action sweepAction) => sweepActionList.Add(sweepAction);

    public static void Sweep()
    {
        foreach (var sweep in sweepActionList) sweep();
    }
}
