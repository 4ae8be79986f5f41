/*
 * Hands out the controller that was released longest ago, or a new one if none is waiting.
 */
namespace Mirad;

/// <summary>Unused controllers, so that changing equipment doesn't allocate new ones.</summary>
public static class MaterialRenderPool
{
    private static readonly List<MaterialRender> m_materialRenders = [];

    public static MaterialRender Get()
    {
        if (m_materialRenders.Count == 0) return new();
        var first = m_materialRenders[0];
        m_materialRenders.RemoveAt(0);
        return first;
    }

    public static void Release(MaterialRender controller)
    {
        // A controller stored twice would later be handed to two users.
        if (!m_materialRenders.Contains(controller)) m_materialRenders.Add(controller);
    }
}
