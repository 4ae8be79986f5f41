namespace Mirad.Engine;

/// <summary>Finds what one asset names in another: in its own store, then in open bundles, then in the packaged resources.</summary>
static class AssetSearch
{
    public static EngineObject? Find(AssetStore own, string path, Type type)
    {
        if (own.Load(path, type) is { } near)
            return near;
        foreach (var bundle in Bundle.AllOpen)
            if (bundle.Load(path, type) is { } found)
                return found;
        return PackagedResources.Load(path, type);
    }
}
