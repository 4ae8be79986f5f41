namespace Mirad.Engine;

/// <summary>The depth buffer of a render texture, readable as a texture.</summary>
internal sealed class DepthTexture : Texture
{
    public DepthTexture(RenderTexture owner) => (Owner, Width, Height, Filter) = (owner, owner.Width, owner.Height, TextureFilter.Point);

    public RenderTexture Owner { get; }
}
