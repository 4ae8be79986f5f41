/*
 * Hands the WeatherManager a box that stands on the element, unless memory is low, in which case
 * there is no rain.
 */
using Mirad;

namespace MapElement;

/// <summary>Rain in a box above the element, turned on and off by the weather.</summary>
public sealed class RainBox : SceneObject
{
    public float m_boxHeight = 3, m_boxSize = 5, m_fallSpeed = 15;
    public string m_rainMesh = "Effects/RainMesh/";

    public override ESceneElementType GetElementType() => ESceneElementType.RainBox;

    protected override void OnInitilaize()
    {
        if (OptimizeManager.Instance.OnLowMemory()) return;
        var box = Above(Transform, m_boxHeight, m_boxSize);
        WeatherManager.Instance.CreateRain(Transform, m_rainMesh, m_boxHeight, m_fallSpeed, box.Center, box.Size);
    }

    /// <summary>
    /// The centre is half the height up, so the element is at the bottom: at y = 10 with height 3,
    /// an upright box reaches from 10 to 13.
    /// </summary>
    internal static Bounds Above(Transform place, float height, float size) =>
        new(place.Position + place.Up * (height / 2), new Vector3(size, height, size));
}
