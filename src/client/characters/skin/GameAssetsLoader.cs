using Mirad;

namespace ZuzOzidi;

/// <summary>Loads models, each out of a pool of its own.</summary>
public static partial class GameAssetsLoader
{
    /// <summary>An empty body, until models load.</summary>
    public static ResHolder LoadModelFromFile(string path)
    {
        Unbuilt.Report();
        return new() { go = new GameObject(Path.GetFileNameWithoutExtension(path)), prefabPath = path, lod = ModelLODLevel.Placeholder };
    }

    public static void PreLoadGameAssets(string path, bool async, int lifeTimes) => Unbuilt.Report();

    public static void Unload(ref Transform? model, bool trimPool)
    {
        Release(model);
        model = null;
    }

    public static void Release(Transform? model)
    {
        if (model != null) EngineObject.Destroy(model.GameObject);
    }

    public static void TrimUnusedPrefabPools() => Unbuilt.Report();
}
