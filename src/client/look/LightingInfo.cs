namespace Mirad;

/// <summary>A light without shadows: one of the scene's, or the one that a hit casts on a character.</summary>
public sealed class LightingInfo
{
    public Vector3 position;
    public Color lightColor = Color.White;
    public float intensity = 2;
    /// <summary>How high above the player a light of the scene shines.</summary>
    public float lightOffsetY = 5;
    public float atten = 1;
    public float minRange = 1, maxRange = 2;
    public float disapearTime = 1;
    /// <summary>What a fading light loses in a frame.</summary>
    public float intensityDisapearRate;
    public float characterAmbientIntensity = 1;
    /// <summary>Over the ground, since the last <see cref="CalculateDistance"/>.</summary>
    public float distanceSQ;

    public void CalculateDistance(Vector3 targetPosition)
    {
        float x = targetPosition.x - position.x, z = targetPosition.z - position.z;
        distanceSQ = x * x + z * z;
    }
}
