/*
 * Moves a rain mesh downwards and lifts it again, while the splash mesh stays still; WeatherBase
 * loads both and calls OnUpdate only while they are enabled and in view.
 */
namespace Mirad;

/// <summary>Drops that fall through their box again and again.</summary>
public sealed class Rain(Transform place, string meshPath, float height, float fallingSpeed, Bounds box)
    : WeatherBase(place, meshPath, box, ref m_rainMaterial, "Weather/Rain")
{
    private static Material? m_rainMaterial;

    private readonly float m_cachedMinY = place.Position.y;
    private Vector3 m_lastPosition = place.Position;

    protected override void OnUpdate(float dt)
    {
        if (!HasMesh) return;
        m_lastPosition.y -= dt * fallingSpeed;
        // Starting at y 50 with height 10, the mesh falls until it is below 40 and then jumps up
        // by 20, to just under 60.
        if (m_cachedMinY > m_lastPosition.y + height) m_lastPosition.y += 2 * height;
        Place.Position = m_lastPosition;
    }
}

/// <summary>Where the drops meet the ground.</summary>
public sealed class RainDrop(Transform place, string meshPath, Bounds box)
    : WeatherBase(place, meshPath, box, ref m_rainDropMaterial, "Weather/RainDrop")
{
    private static Material? m_rainDropMaterial;

    protected override void OnUpdate(float dt) { }
}
