namespace Mirad;

/// <summary>Textures that many materials share.</summary>
public sealed class TextureArrayManager : Singleton<TextureArrayManager>
{
    public override void Initialize() => Unbuilt.Report();
}
