namespace Mirad;

/// <summary>How detailed models and effects of a scene are.</summary>
public static class SceneModelL0D
{
    public const int LOD0 = 0, LOD1 = 1, MaxLOD = 1;
}
