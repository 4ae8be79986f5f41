namespace Mirad;

/// <summary>A material asset, and its copies in use.</summary>
public sealed class MateiralRefSet(Material asset)
{
    private readonly List<Material> materials = [];
    private Material? materialObj = asset;

    /// <summary>Null for a packaged material.</summary>
    public FileClasses? materialFileClasses { get; init; }

    public int RefCount => materials.Count;

    public Material Get()
    {
        var copy = new Material(materialObj!);
        materials.Add(copy);
        return copy;
    }

    /// <summary>False when the copy doesn't belong to this material.</summary>
    public bool Free(Material material)
    {
        if (!materials.Remove(material)) return false;
        // Destroyed immediately: a model with several meshes frees the same copy once for each of them.
        EngineObject.DestroyNow(material);
        return true;
    }

    public bool CanRelease() => materials.Count == 0;

    /// <summary>The asset itself goes with its bundle.</summary>
    public void Release() => materialObj = null;
}
