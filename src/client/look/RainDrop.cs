namespace Mirad;

/// <summary>Where the drops meet the ground. Its material makes them come and go.</summary>
public sealed class RainDrop : WeatherBase
{
    private static Material? m_rainDropMaterial;

    public void Start(Transform transform, string meshPath) => Start(transform, meshPath, ref m_rainDropMaterial, "Weather/RainDrop");

    protected override void OnUpdate(float dt) { }
}
