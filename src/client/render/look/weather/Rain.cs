/*
 * Moves a rain mesh straight down from where it started and lifts it again after it has sunk by
 * more than its height, so that the fall loops.
 */
namespace Mirad;

/// <summary>Drops that repeatedly fall through their box.</summary>
public sealed class Rain : WeatherBase
{
    private static Material? m_rainMaterial;

    private float m_cachedMinY, m_cachedAreaHeight, m_cachedFallingSpeed;
    private Vector3 m_lastPosition;
    private Quaternion m_quaternion = Quaternion.Identity;

    public void Start(Transform transform, string meshPath, float height, float fallingSpeed)
    {
        Start(transform, meshPath, ref m_rainMaterial, "Weather/Rain");
        (m_lastPosition, m_quaternion) = (transform.Position, transform.Rotation);
        (m_cachedMinY, m_cachedAreaHeight, m_cachedFallingSpeed) = (m_lastPosition.y, height, fallingSpeed);
    }

    protected override void OnUpdate(float dt)
    {
        if (m_cachedTransform == null) return;
        m_lastPosition.y -= dt * m_cachedFallingSpeed;
        // With a start at 20 and a height of 10, sinking to 9.9 lifts the mesh by 20, to 29.9.
        if (m_cachedMinY > m_lastPosition.y + m_cachedAreaHeight) m_lastPosition.y += 2 * m_cachedAreaHeight;
        m_cachedTransform.SetPositionAndRotation(m_lastPosition, m_quaternion);
    }
}
