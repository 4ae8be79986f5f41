namespace Mirad;

/// <summary>A light that a scene file sets.</summary>
public partial class LightingInfo
{
    public float intensity;
}
