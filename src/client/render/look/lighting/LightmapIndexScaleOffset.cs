namespace Mirad;

/// <summary>An object's lightmap, and its part in it: scale in x and y, offset in z and w.</summary>
public readonly record struct LightmapIndexScaleOffset(int lightmapIndex, Vector4 lightmapScaleOffset);
