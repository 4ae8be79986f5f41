using Common;
using Mirad;

namespace MapElement;

/// <summary>Hides parts of the scenery while the player is inside.</summary>
public sealed class SceneObjectTrigger : SceneryElement
{
    private List<GameObject>? m_sceneObjects;

    public override ESceneElementType GetElementType() => ESceneElementType.SceneObjectTrigger;

    public override void InitObjectRoot() => m_sceneObjects ??= [.. FindScenery()];

    public override void EnableSceneObject(bool enable)
    {
        foreach (var scenery in m_sceneObjects ?? [])
            if (scenery != null)
                KivoUtils.SetLayer(scenery.Transform, enable ? LayerUtils.OnTerrainObjs : LayerUtils.Hide, recursive: true);
    }

    protected override void OnUninitialize()
    {
        EnableSceneObject(true);
        m_sceneObjects = null;
    }
}
