namespace Mirad.Engine;

/// <summary>
/// Resolves references between assets: in the same store, then in open bundles, then in the packaged resources. Primitive
/// meshes are called Stock/cube, Stock/quad and so on.
/// </summary>
internal static class AssetSearch
{
    public static EngineObject? Find(AssetStore own, string path, Type type)
    {
        if (type == typeof(Mesh) && path.StartsWith("Stock/", StringComparison.Ordinal)
            && Enum.TryParse<PrimitiveShape>(path[6..], true, out var shape))
            return StockMeshes.Of(shape);
        if (own.Load(path, type) is { } near) return near;
        foreach (var bundle in Bundle.AllOpen)
            if (bundle.Load(path, type) is { } found) return found;
        return PackagedResources.Load(path, type);
    }
}
