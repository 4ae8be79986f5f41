using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Mirad.Engine;

/// <summary>glTF 2.0 models: a template with the file's nodes, their meshes and skeletons, and a player for its clips.</summary>
sealed class ModelReader() : AssetReader(typeof(GameObject), ".glb", ".gltf")
{
    public override object Prepare(AssetFile file) => Parse(file);

    public override EngineObject Make(AssetFile file, object? prepared) => new ModelBuilder(file, (ModelRoot)prepared!).Build();

    public static ModelRoot Parse(AssetFile file)
    {
        var own = Path.GetFileName(file.Path);
        var context = ReadContext.Create(name => name == own ? file.Bytes : file.ReadBeside(Uri.UnescapeDataString(name)));
        // Tools differ in what they think is proper. What is really wrong fails when it is read.
        context.Validation = ValidationMode.Skip;
        return context.ReadSchema2(own);
    }
}

/// <summary>A model file as a single clip, its first animation.</summary>
sealed class ModelClipReader() : AssetReader(typeof(Clip), ".glb", ".gltf")
{
    public override object Prepare(AssetFile file) => ModelReader.Parse(file);

    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var model = (ModelRoot)prepared!;
        if (model.LogicalAnimations.Count == 0)
            throw new AssetException($"{file.Place}: the model has no animation.");
        var clip = ModelClips.Read(model.LogicalAnimations[0]);
        clip.Name = file.Name;
        return clip;
    }
}
