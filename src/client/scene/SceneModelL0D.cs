namespace Mirad;

/// <summary>The level of detail of a scene's models and effects.</summary>
public static class SceneModelL0D
{
    public const int LOD0 = 0, LOD1 = 1, MaxLOD = 1;
}
