namespace Mirad.Engine;

public enum AmbientMode { Flat, Gradient, Skybox }

/// <summary>Ambient light, fog and sky of the whole scene.</summary>
public static class RenderSettings
{
    public static bool Fog { get; set; }

    public static Color FogColor { get; set; } = new(0.5f, 0.6f, 0.7f, 1);

    /// <summary>Metres from the camera; between start and end the fog thickens evenly.</summary>
    public static float FogStart { get; set; } = 20;

    public static float FogEnd { get; set; } = 60;

    public static AmbientMode AmbientMode { get; set; }

    public static Color AmbientColor { get; set; } = new(0.5f, 0.5f, 0.55f, 1);

    /// <summary>Renderers name theirs by number.</summary>
    public static IReadOnlyList<Texture2D> Lightmaps { get; set; } = [];

    /// <summary>What cameras that clear to the sky show.</summary>
    public static Material? Skybox { get; set; }
}
