namespace Mirad;

/// <summary>The tags of shaders by which a shadow map chooses who casts a shadow.</summary>
public static class ShadowDepthConfig
{
    public const string OpaqueObjectTag = "RenderType", LocalPlayeTag = "ShadowMapRange";
}
