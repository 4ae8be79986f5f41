namespace Mirad.Engine;

/// <summary>Reads only the first mesh of a model, for objects with their own materials.</summary>
internal sealed class ModelMeshReader() : AssetReader(typeof(Mesh), ".glb", ".gltf")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var template = (GameObject?)file.Store.Load(AssetReaders.WithoutExtension(file.Path), typeof(GameObject));
        return template?.GetInChildren<MeshFilter>(true)?.SharedMesh ?? throw new AssetException($"{file.Place}: the model has no mesh.");
    }
}
