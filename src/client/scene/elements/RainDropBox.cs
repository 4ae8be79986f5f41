/*
 * Hands the WeatherManager the area for the splashes, or nothing when memory is low.
 */
using Mirad;

namespace MapElement;

/// <summary>The splashes of the rain.</summary>
public sealed class RainDropBox : SceneObject
{
    public float m_boxHeight = 3, m_boxSize = 5;
    public string m_rainDropMesh = "Effects/RainMesh/";
    public List<string> m_objectList = [];

    public override ESceneElementType GetElementType() => ESceneElementType.RainBox;

    protected override void OnInitilaize()
    {
        if (OptimizeManager.Instance.OnLowMemory()) return;
        // Computed as for RainBox, so with equal sizes and position the splashes fill the same box
        // as the rain.
        var box = RainBox.Above(Transform, m_boxHeight, m_boxSize);
        WeatherManager.Instance.CreateRainDrop(Transform, m_rainDropMesh, box.Center, box.Size);
    }
}
