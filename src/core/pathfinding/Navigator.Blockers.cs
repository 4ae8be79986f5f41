using Mirad;
using Mirad.Maths;

namespace ZuzOzidi;

// New blockers have no effect until they are enabled.
public sealed partial class Navigator
{
    /// <summary>Returns the id of the new blocker, from 1; 0 on a map without a grid.</summary>
    public int AddCircleBlocker(Vector2 center, float radius, int instId = 0) => Add(grid => PathBlocker.CreateCircle(grid, center, radius, instId));

    /// <inheritdoc cref="AddCircleBlocker"/>
    public int AddAABBBlocker(Vector2 center, Vector2 size, int instId = 0) => Add(grid => PathBlocker.CreateAABB(grid, center, size, instId));

    /// <inheritdoc cref="AddCircleBlocker"/>
    public int AddOBBBlocker(Vector2 center, Vector2 size, Vector2 direction, int instId = 0) =>
        Add(grid => PathBlocker.CreateOBB(grid, center, size, direction, instId));

    /// <summary>False if there is no such blocker or it is already enabled.</summary>
    public bool EnableBlocker(int id) => m_dynamicBlockers.TryGetValue(id, out var blocker) && blocker.Enable();

    /// <summary>False if there is no such blocker or it isn't enabled.</summary>
    public bool DisableBlocker(int id) => m_dynamicBlockers.TryGetValue(id, out var blocker) && Disable(blocker);

    /// <summary>Frees the cells and sets the id to 0.</summary>
    public bool RemoveBlocker(ref int id)
    {
        if (!m_dynamicBlockers.Remove(id, out var blocker)) return false;
        Disable(blocker);
        id = 0;
        return true;
    }

    private bool Disable(PathBlocker blocker)
    {
        if (!blocker.Disable()) return false;
        // It has also freed the cells that it shares with others.
        foreach (var other in m_dynamicBlockers.Values)
            if (other.Disable()) other.Enable();
        return true;
    }

    private int Add(Func<PathGirdData, PathBlocker> create)
    {
        if (m_pathGridData is null) return 0;
        var blocker = create(m_pathGridData);
        m_dynamicBlockers.Add(blocker.instId, blocker);
        return blocker.instId;
    }
}
