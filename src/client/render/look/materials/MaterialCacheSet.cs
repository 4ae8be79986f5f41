namespace Mirad;

/// <summary>The unused materials of one shader; the last one added is reused first.</summary>
public sealed class MaterialCacheSet(string materialCacheName)
{
    private readonly List<Material> m_listMaterial = [];

    public Material? PopMaterial()
    {
        if (m_listMaterial.Count == 0) return null;
        var last = m_listMaterial[^1];
        m_listMaterial.RemoveAt(m_listMaterial.Count - 1);
        return last;
    }

    /// <summary>A material that is already in the cache isn't added again, or two users would share it.</summary>
    public void PushMaterial(Material material)
    {
        if (m_listMaterial.Contains(material)) return;
        material.MainTexture = null;
        m_listMaterial.Add(material);
    }

    /// <summary>How many there were.</summary>
    public int Clear()
    {
        var count = m_listMaterial.Count;
        foreach (var material in m_listMaterial) EngineObject.Destroy(material);
        m_listMaterial.Clear();
        return count;
    }

    public string Info() => $"materialCacheName：{materialCacheName}, \tCount:{m_listMaterial.Count}";
}
