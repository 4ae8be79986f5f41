namespace Mirad;

/// <summary>The shader tags that select what casts a shadow.</summary>
public static class ShadowDepthConfig
{
    public const string OpaqueObjectTag = "RenderType", LocalPlayeTag = "ShadowMapRange";
}
