/*
 * Rasterizes footprints into the grid of the PathGridComponent, which is looked up on the first
 * frame; without one, nothing happens.
 */
using Mirad.Engine;

namespace Mirad;

/// <summary>Blocks the cells under all objects with a <see cref="FootprintComponent"/>, in the grid on the same object.</summary>
public sealed class ObstacleGridComponent : Behaviour
{
    private Trevan.PathGrid? m_pathGrid;

    public bool m_rasterizeEveryFrame = true;

    public void Rasterize()
    {
        if (m_pathGrid is not { } grid) return;
        // Freed first, so that cells an obstacle has left don't stay solid.
        for (var cell = 0; cell < grid.NumberOfCells; cell++) grid.SetSolidity(cell, false);
        // A footprint without a collider yields null and a count of 0, which AsSpan turns into an
        // empty span.
        foreach (var footprint in EngineObject.FindAllOfType<FootprintComponent>())
            foreach (var cell in footprint.GetObstructedCells(grid, out var count).AsSpan(0, count))
                grid.SetSolidity(cell, true);
    }

    protected override void OnFirstFrame()
    {
        m_pathGrid = GameObject.Get<PathGridComponent>().OrNull()?.PathGrid;
        Rasterize();
    }

    protected override void OnFrame()
    {
        if (m_rasterizeEveryFrame) Rasterize();
    }
}
