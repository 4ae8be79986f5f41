using Common;
using Mirad;
using VeRazov;

namespace MapElement;

/// <summary>Fades out a roof or a wall while the player is under it.</summary>
public sealed class SceneObjectHider : SceneryElement
{
    private const string Opaque = "Carvane/Environment/TerrainObject", Transparent = "Carvane/Environment/TerrainObject-Transparent";
    private const string ColorName = "_Color";

    private sealed class SSceneHideObject(MeshRenderer renderer, Material material, Texture? texture)
    {
        public readonly MeshRenderer meshRenderer = renderer;
        public readonly Texture? texture = texture;
        public readonly int layer = renderer.GameObject.Layer;
        public Material material = material;
    }

    private List<SSceneHideObject>? m_sceneObjectsRenders;
    private float m_curAlphaValue = 1;
    // The alpha value to fade to; null when idle.
    private float? m_targetAlphaValue;
    private float? m_alphaChangeValue;

    public override ESceneElementType GetElementType() => ESceneElementType.SceneObjectHider;

    public override void InitObjectRoot()
    {
        if (m_sceneObjectsRenders != null || m_objectList.Count == 0) return;
        m_sceneObjectsRenders = ListPool<SSceneHideObject>.Get();
        foreach (var renderer in FindScenery().SelectMany(scenery => scenery.GetAllInChildren<MeshRenderer>()))
            if (renderer.SharedMaterial is { } material && material.Shader.Name.Contains(Opaque))
                m_sceneObjectsRenders.Add(new(renderer, new Material(material), material.MainTexture));
    }

    protected override bool Holds(Character character) => m_triggerVolume?.Intersect(character.LogicBodyBounds) ?? false;

    public override void EnableSceneObject(bool enable)
    {
        m_targetAlphaValue = enable ? 1 : 0;
        ModityMaterial(Transparent);
        ModifyLayer(LayerUtils.Default);
    }

    public void ModityMaterial(string shaderName)
    {
        foreach (var hidden in m_sceneObjectsRenders ?? [])
        {
            if (hidden.meshRenderer == null || hidden.material.Shader.Name == shaderName) continue;
            if (MaterialManager.Instance.Get(shaderName) is not { } material) continue;
            if (material.HasProperty(ColorName)) material.Set(ColorName, Color.White);
            MaterialManager.Instance.Free(hidden.material);
            material.MainTexture = hidden.texture;
            hidden.meshRenderer.SharedMaterial = hidden.material = material;
        }
    }

    public void ModifyLayer(int layer)
    {
        foreach (var hidden in m_sceneObjectsRenders ?? [])
            if (hidden.meshRenderer != null) KivoUtils.SetLayer(hidden.meshRenderer.Transform, layer, recursive: true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_targetAlphaValue is not { } target || m_sceneObjectsRenders == null) return;
        if (m_curAlphaValue == target)
        {
            m_targetAlphaValue = null;
            if (target > 0) Restore();
            else ModifyLayer(LayerUtils.Hide);
            return;
        }
        float step = m_alphaChangeValue ??= FadeStep();
        m_curAlphaValue = Math.Clamp(m_curAlphaValue + (target > 0 ? step : -step), 0, 1);
        foreach (var hidden in m_sceneObjectsRenders)
        {
            if (!hidden.material.HasProperty(ColorName)) continue;
            var color = hidden.material.GetColor(ColorName);
            hidden.material.Set(ColorName, color with { a = m_curAlphaValue });
        }
    }

    private void Restore()
    {
        ModityMaterial(Opaque);
        // Its layer decides from how far away it is seen.
        foreach (var hidden in m_sceneObjectsRenders ?? [])
            if (hidden.meshRenderer != null) hidden.meshRenderer.GameObject.Layer = hidden.layer;
    }

    // The fade is counted in frames, assuming the target frame rate.
    private static float FadeStep() => globalSetupData.Get("SceneObjectHiderSpeed") is { Param: > 0 } row
        ? 1000f / row.Param / Scene.GameFPS : GameConfigManager.Instance.m_hideObjectRate;

    protected override void OnUninitialize()
    {
        if (m_sceneObjectsRenders is not { } renders) return;
        // At the end of the game the materials are gone before the scenery.
        if (MaterialManager.IsCreated)
        {
            EnableSceneObject(true);
            ModityMaterial(Opaque);
        }
        m_sceneObjectsRenders = null;
        ListPool<SSceneHideObject>.Release(renders);
    }
}
