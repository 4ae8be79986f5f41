namespace Mirad.Engine;

public enum AmbientMode { Flat, Gradient, Skybox }

/// <summary>Ambient light, fog and sky of the scene.</summary>
public static class RenderSettings
{
    public static bool Fog { get; set; }

    public static Color FogColor { get; set; } = new(0.5f, 0.6f, 0.7f, 1);

    /// <summary>Metres from the camera; the fog is linear between start and end.</summary>
    public static float FogStart { get; set; } = 20;

    public static float FogEnd { get; set; } = 60;

    public static AmbientMode AmbientMode { get; set; }

    public static Color AmbientColor { get; set; } = new(0.5f, 0.5f, 0.55f, 1);

    /// <summary>Renderers refer to them by index.</summary>
    public static IReadOnlyList<Texture2D> Lightmaps { get; set; } = [];

    /// <summary>Drawn by cameras that clear to the skybox.</summary>
    public static Material? Skybox { get; set; }
}
