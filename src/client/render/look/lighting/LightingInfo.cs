namespace Mirad;

/// <summary>A light without shadows: one of the scene's, or the light that a skill casts on a character.</summary>
public sealed class LightingInfo
{
    public Vector3 position;
    public Color lightColor = Color.White;
    public float intensity = 2;
    /// <summary>The height of a scene light above the player.</summary>
    public float lightOffsetY = 5;
    public float atten = 1;
    public float minRange = 1, maxRange = 2;
    public float disapearTime = 1;
    /// <summary>What a fading light loses in a frame.</summary>
    public float intensityDisapearRate;
    public float characterAmbientIntensity = 1;
    /// <summary>On the ground, at the last <see cref="CalculateDistance"/>.</summary>
    public float distanceSQ;

    public void CalculateDistance(Vector3 targetPosition)
    {
        float x = targetPosition.x - position.x, z = targetPosition.z - position.z;
        distanceSQ = x * x + z * z;
    }
}
