/*
 * Lists the scene's mirroring floors as they were found by the last call of
 * InitSceneEnvironmentEffect; later ones are missing until the next call.
 */
namespace VisualEffect;

/// <summary>The mirroring floors of a scene.</summary>
public sealed class EnvironmentEffect
{
    public readonly List<PlaneReflectionHelper> m_planeReflections = [];

    public void InitSceneEnvironmentEffect()
    {
        m_planeReflections.Clear();
        m_planeReflections.AddRange(EngineObject.FindAllOfType<PlaneReflectionHelper>());
    }
}
