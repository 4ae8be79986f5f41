namespace Mirad;

/// <summary>The splashes on the ground. Their animation is done by the material.</summary>
public sealed class RainDrop : WeatherBase
{
    private static Material? m_rainDropMaterial;

    public void Start(Transform transform, string meshPath) => Start(transform, meshPath, ref m_rainDropMaterial, "Weather/RainDrop");

    protected override void OnUpdate(float dt) { }
}
