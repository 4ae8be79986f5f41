/*
 * Keeps one effect object together with its bounds and its switch. EnableActive is the one place
 * that changes IsActived.
 */
namespace ZuzOzidi.VFX;

/// <summary>Shows a scene's effect only near the camera.</summary>
public partial class VFXActiveController(GameObject effect)
{
    public GameObject Effect { get; } = effect;
    public Bounds VFXBounds { get; set; }
    public bool VFXEnable { get; set; }
    /// <summary>
    /// Starts as true without touching the object, so an object handed over inactive disagrees
    /// until the first EnableActive.
    /// </summary>
    public bool IsActived { get; private set; } = true;

    public void EnableActive(bool enable)
    {
        IsActived = enable;
        Effect.SetActive(enable);
    }
}
