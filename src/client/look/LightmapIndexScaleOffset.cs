namespace Mirad;

/// <summary>Which lightmap lights an object, and where in it the object's own part lies: scale in x and y, offset in z and w.</summary>
public readonly record struct LightmapIndexScaleOffset(int lightmapIndex, Vector4 lightmapScaleOffset);
