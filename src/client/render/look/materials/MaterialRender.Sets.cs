namespace Mirad;

// Operations on all materials of a set. Empty entries are skipped.
public sealed partial class MaterialRender
{
    // From this render queue on, materials are blended.
    private const int FirstBlendedQueue = 2500;

    /// <summary>Fills a set with pooled materials and copies the values of another set, except for its keywords.</summary>
    public static void CloneMaterials(Material?[] target, Material?[] source) => CopyProperiesMaterials(target, source, null);

    /// <param name="shaderName">For all copies; null gives each the shader of its original.</param>
    public static void CopyProperiesMaterials(Material?[] target, Material?[] source, string? shaderName)
    {
        if (target.Length != source.Length) return;
        for (var i = 0; i < source.Length; i++)
        {
            if (source[i].OrNull() is not { } original) continue;
            target[i] = MaterialManager.Instance.Get(shaderName ?? original.Shader.Name);
            target[i].OrNull()?.CopyFrom(original);
        }
        ClearKeywords(target);
    }

    public static void ClearKeywords(Material?[]? materials)
    {
        foreach (var material in materials ?? []) material?.ClearKeywords();
    }

    public static void EnableKeyword(Material?[]? materials, string keyword, bool enabled)
    {
        foreach (var material in materials ?? [])
        {
            if (enabled) material?.EnableKeyword(keyword);
            else material?.DisableKeyword(keyword);
        }
    }

    public static void SetMaterialFloatProterty(Material?[]? materials, int propertyId, float value)
    {
        foreach (var material in materials ?? []) material?.Set(propertyId, value);
    }

    /// <summary>A transparent material isn't moved into the opaque queue, or the ground would be drawn over it.</summary>
    public static void SetRenderQueue(Material?[]? materials, int renderQueue)
    {
        foreach (var material in materials ?? [])
            if (material != null && (material.RenderQueue < FirstBlendedQueue || renderQueue >= FirstBlendedQueue))
                material.RenderQueue = renderQueue;
    }
}
