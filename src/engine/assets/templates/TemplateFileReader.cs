namespace Mirad.Engine;

internal sealed class TemplateFileReader() : AssetReader(typeof(GameObject), ".tree.xml", ".ui.xml")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var reader = new TemplateReader(file);
        return reader.ReadTree(reader.Parse());
    }
}

/// <summary>Like a template, but the objects within the root element are the scene's roots.</summary>
internal sealed class SceneFileReader() : AssetReader(typeof(SceneTemplate), ".scene.xml")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var reader = new TemplateReader(file);
        return new SceneTemplate([.. reader.Parse().Elements().Select(reader.ReadTree)]);
    }
}
