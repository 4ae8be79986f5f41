/*
 * Records the textures that belong to a material's current use, so that UnloadTextures can give
 * them back and restore a replaced main texture. UnloadMaterials calls it before Reset, which
 * forgets the entries without unloading anything.
 */
namespace Mirad;

// Textures loaded for a material are returned to their cache together with it.
public sealed partial class MaterialRender
{
    private Dictionary<Material, List<Texture2D>>? m_referenceTextures;
    // The original main textures of materials whose texture was replaced.
    private Dictionary<Material, Texture>? m_switchTextures;

    public void AddMaterialTextures(Material material, Texture2D texture)
    {
        m_referenceTextures ??= [];
        if (!m_referenceTextures.TryGetValue(material, out var loaded)) m_referenceTextures[material] = loaded = [];
        // Duplicates stay in the list, so each recorded load is matched by one unload.
        loaded.Add(texture);
    }

    /// <summary>
    /// TryAdd keeps the first entry: after a second exchange the original is still the one to
    /// restore.
    /// </summary>
    public void AddSwitchTextures(Material material, Texture texture) => (m_switchTextures ??= []).TryAdd(material, texture);

    public List<Texture2D>? RemoveMaterialTextures(Material material) =>
        m_referenceTextures != null && m_referenceTextures.Remove(material, out var loaded) ? loaded : null;

    public Texture? RemoveSwitchTextures(Material material) =>
        m_switchTextures != null && m_switchTextures.Remove(material, out var before) ? before : null;

    public void UnloadTextures(Material? material)
    {
        if (material is null) return;
        RemoveMaterialTextures(material)?.ForEach(static texture => TextureLoader.UnloadTexture(texture));
        if (RemoveSwitchTextures(material) is not { } before) return;
        // Must come before the restore, while MainTexture is still the replacement.
        if (material.MainTexture is Texture2D exchanged) TextureLoader.UnloadTexture(exchanged);
        material.MainTexture = before;
    }
}
