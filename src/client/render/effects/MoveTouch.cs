using Mirad;
using ZuzOzidi;

namespace VeRazov.VFX;

/// <summary>Marks the points on the ground that the player taps.</summary>
public static class MoveTouch
{
    private const string VFX_TOUCH_YES = "scene/dianji/ef_dianji01", VFX_TOUCH_NO = "scene/dianji/ef_dianji02";
    private const int MAX_COUNT = 5;

    private static readonly uint[] m_clickEffectIds = new uint[MAX_COUNT];
    private static int m_curIndex;

    /// <summary>When a sixth mark appears, the oldest disappears.</summary>
    /// <param name="yes">Whether the player can go there.</param>
    public static void Play(Vector3 point, bool yes)
    {
        VFXManager.Instance.Remove(m_clickEffectIds[m_curIndex]);
        m_clickEffectIds[m_curIndex] = VFXManager.Instance.Play(yes ? VFX_TOUCH_YES : VFX_TOUCH_NO, point, async: true);
        m_curIndex = (m_curIndex + 1) % MAX_COUNT;
    }

    public static void StopAll()
    {
        m_curIndex = 0;
        foreach (var id in m_clickEffectIds) VFXManager.Instance.Remove(id);
        Array.Clear(m_clickEffectIds);
    }
}
