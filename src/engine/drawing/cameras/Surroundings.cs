namespace Mirad.Engine;

/// <summary>Sets the scene's ambient light and fog when it is enabled.</summary>
public sealed class Surroundings : Behaviour
{
    public Color Ambient { get; set; } = new(0.58f, 0.6f, 0.68f);

    public Color FogColor { get; set; } = new(0.8f, 0.87f, 0.9f);

    /// <summary>Metres from the camera.</summary>
    public float FogStart { get; set; } = 30;

    public float FogEnd { get; set; } = 110;

    protected override void OnEnabled()
    {
        RenderSettings.AmbientColor = Ambient;
        RenderSettings.Fog = FogEnd > FogStart;
        (RenderSettings.FogColor, RenderSettings.FogStart, RenderSettings.FogEnd) = (FogColor, FogStart, FogEnd);
    }
}
