/*
 * Changes the current look in two ways: on the materials that Active has chosen, or through a
 * property block put on the renderers. Until Active has run there is no current set, and the
 * methods for materials do nothing or return false or 0. Values set on one look's materials don't
 * carry over to another set.
 */
namespace Mirad;

// What changes while a look shows.
public sealed partial class MaterialRender
{
    public void EnableKeyword(string keyword, bool enabled) => EnableKeyword(m_curMaterials, keyword, enabled);

    public bool IsEnableKeyword(string keyword)
    {
        if (m_curMaterials == null) return false;
        foreach (var material in m_curMaterials)
            if (material?.IsKeywordEnabled(keyword) == true) return true;
        return false;
    }

    /// <summary>Only has an effect in the fading look.</summary>
    public void SetAlpha(float alpha)
    {
        // Prepare gives the fading set its alpha keyword and the transparent queue.
        if (m_visualType != VisualMaterialConfig.Fade || m_curMaterials == null) return;
        foreach (var material in m_curMaterials)
            if (material != null) material.Color = material.Color.WithAlpha(alpha);
    }

    /// <summary>
    /// In the normal look this can reach the model's own materials, which is why UnloadMaterials
    /// sets the value back to 1.
    /// </summary>
    public void SetAmbientLightIntensity(float value) =>
        SetMaterialFloatProterty(m_curMaterials, MaterialManager.ShaderPropId_ModelAmbientIntensity, value);

    public void SetSwipeLightDirControl(float value)
    {
        var propertyId = MaterialManager.ShaderPropId_SwipeDirControl;
        if (m_curMaterials == null) return;
        foreach (var material in m_curMaterials)
            if (material != null && material.HasProperty(propertyId)) material.Set(propertyId, value);
    }

    /// <summary>The id of the curve that moves the equipment's glow.</summary>
    public int GetSwipLightDirCurveID()
    {
        // The first material with the property decides; 0 when none has it.
        foreach (var material in m_curMaterials ?? [])
            if (material != null && material.HasProperty(MaterialManager.ShaderPropId_SwipeCurveIndex))
                return material.GetInt(MaterialManager.ShaderPropId_SwipeCurveIndex);
        return 0;
    }

    public void SetSwipLightDirTexture()
    {
        foreach (var material in m_curMaterials ?? [])
        {
            // The empty slot is tested before loading, or a texture would be loaded with no
            // material to record it under.
            if (material == null || TextureLoader.SyncloadTexture(EquipUtils.SwipeTexture) is not { } texture) continue;
            material.Set(MaterialManager.ShaderPropId_SwipeDirTex, texture);
            AddMaterialTextures(material, texture);
        }
    }

    public void ClearMaterialPropertyBlock() => m_materialPropertyBlock.Clear();
    public void SetMaterialPropertyBlock(int propertyId, Texture texture) => m_materialPropertyBlock.Set(propertyId, texture);
    public void SetMaterialPropertyBlock(int propertyId, Vector4 value) => m_materialPropertyBlock.Set(propertyId, value);
    public void SetMaterialPropertyBlock(int propertyId, Color value) => m_materialPropertyBlock.Set(propertyId, value);
    public void SetMaterialPropertyBlock(int propertyId, float value) => m_materialPropertyBlock.Set(propertyId, value);

    public void ApplyMaterialPropertyBlock()
    {
        // Covers the whole array, also beyond MaxRenderers: of 8 renderers, 6 can get materials
        // but 8 get the block.
        foreach (var renderer in Renderers)
            if (renderer != null) renderer.SetProperties(m_materialPropertyBlock);
    }

    public void ResetMaterialProperty()
    {
        // Clearing comes first: the block is static and may still hold values filled in for
        // another model.
        ClearMaterialPropertyBlock();
        ApplyMaterialPropertyBlock();
    }
}
