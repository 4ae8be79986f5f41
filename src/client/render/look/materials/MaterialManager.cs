namespace Mirad;

/// <summary>Finds shaders by name, and lends materials: pooled ones by shader, and counted copies of material assets.</summary>
public partial class MaterialManager : Singleton<MaterialManager>
{
    private const string Folder = "Materials/";

    private readonly Dictionary<string, Shader> m_dicShaders = [];
    private readonly Dictionary<string, MaterialCacheSet> m_dicMaterialCache = [];
    private readonly Dictionary<string, MateiralRefSet> m_dicMaterials = [];
    private readonly List<ShaderVariantCollection> m_shaderVariantCollections = new(10);

    public IReadOnlyDictionary<string, Shader> DicShaders => m_dicShaders;
    public IReadOnlyDictionary<string, MaterialCacheSet> DicMaterialCache => m_dicMaterialCache;
    public IReadOnlyDictionary<string, MateiralRefSet> DicMaterials => m_dicMaterials;

    public IReadOnlyList<ShaderVariantCollection> ShaderVariantCollections => m_shaderVariantCollections;

    /// <summary>Shaders are built into the engine; the bundles only list which variants to compile during the start.</summary>
    public override void Initialize()
    {
        var resources = ResourcesManager.sharedInstance;
        foreach (var entry in resources.ResClasses?.Values.Where(static entry => entry.m_type == ClassesType.SHADER).ToArray() ?? [])
        {
            var record = resources.GetBundleInfo(entry) ?? AssetBundleLoader.Instance.SyncLoadAssetBundle(entry, true);
            if (record?.bundle is not { } bundle) continue;
            record.RefCount = AssetBundleInfo.Pinned;
            m_shaderVariantCollections.AddRange(bundle.LoadAll<ShaderVariantCollection>());
        }
        foreach (var variants in m_shaderVariantCollections) variants.WarmUp();
    }

    public override void Uninitialize() => m_dicShaders.Clear();

    /// <summary>Null when no shader has this name.</summary>
    public Shader? GenerateShader(string shaderName)
    {
        if (m_dicShaders.TryGetValue(shaderName, out var known)) return known;
        var found = Shader.Find(shaderName);
        if (found != null) m_dicShaders.Add(shaderName, found);
        return found;
    }

    public MaterialCacheSet? GetMaterialCache(string key) => m_dicMaterialCache.GetValueOrDefault(key);

    /// <summary>A material with this shader. A reused one keeps the values of its last user, except for the main texture.</summary>
    public Material? Get(string shaderName)
    {
        if (GetMaterialCache(shaderName)?.PopMaterial() is { } spare) return spare;
        return GenerateShader(shaderName) is { } shader ? new Material(shader) : null;
    }

    /// <summary>The same, without anything of its last user.</summary>
    public Material? GetPlain(string shaderName)
    {
        if (Get(shaderName) is not { } material) return null;
        material.ClearKeywords();
        material.Color = Color.White;
        // That of the shader.
        material.RenderQueue = -1;
        return material;
    }

    /// <summary>A copy of a material asset. Null when there is none with this name.</summary>
    public Material? Load(string? materialName)
    {
        if (string.IsNullOrEmpty(materialName)) return null;
        if (m_dicMaterials.TryGetValue(materialName, out var known)) return known.Get();
        if (ResourcesManager.sharedInstance.SyncLoadAsset(Folder + materialName, AssetsUtils.m_extMat, out var entry) is not Material asset)
            return null;
        var loaded = new MateiralRefSet(asset) { materialFileClasses = entry };
        UpdateDependencyBundleRef(entry, 1);
        m_dicMaterials.Add(materialName, loaded);
        return loaded.Get();
    }

    /// <summary>Returns a material, and sets the caller's variable to null.</summary>
    public void Free(ref Material? material)
    {
        Free(material);
        material = null;
    }

    /// <summary>Returns a material. Null and destroyed materials are ignored.</summary>
    public void Free(Material? material)
    {
        if (material == null) return;
        foreach (var shared in m_dicMaterials.Values)
            if (shared.Free(material)) return;
        var shader = material.Shader.Name;
        if (!m_dicMaterialCache.TryGetValue(shader, out var spares))
            m_dicMaterialCache.Add(shader, spares = new(shader));
        spares.PushMaterial(material);
    }

    /// <summary>Before loading another scene: destroys the pooled materials, and releases assets without copies.</summary>
    public void Release()
    {
        foreach (var spares in m_dicMaterialCache.Values) spares.Clear();
        m_cachedGrayMaterials.Clear();
        foreach (var (name, shared) in m_dicMaterials)
        {
            if (!shared.CanRelease()) continue;
            UpdateDependencyBundleRef(shared.materialFileClasses, -1);
            shared.Release();
            m_dicMaterials.Remove(name);
        }
    }

    public void UpdateDependencyBundleRef(FileClasses? fileClasses, int addCount)
    {
        if (fileClasses != null)
            ResourcesManager.sharedInstance.UpdateDepengdencyBundleReferenceCount(fileClasses, addCount);
    }
}
