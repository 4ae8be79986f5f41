/*
 * Exposes the terrain that a derived component assigns; it is null until then.
 */
using Mirad.Engine;

namespace Mirad;

/// <summary>Provides walkable terrain.</summary>
public abstract class PathTerrainComponent : Behaviour
{
    protected Trevan.IPathTerrain? m_pathTerrain;

    public Trevan.IPathTerrain? PathTerrain => m_pathTerrain;
}
