using ZuzOzidi;

namespace MapElement;

/// <summary>Makes something, once, when the player comes near.</summary>
public abstract class NearStub : SceneObject
{
    public Entity? localPlayer { get; set; }
    /// <summary>The square of the distance on the ground.</summary>
    public float validDistance { get; set; }

    protected override void OnFrame()
    {
        if (localPlayer == null || !MayCreate() || localPlayer.GetSqrDistance2d(Transform.Position) > validDistance) return;
        Create();
        Retire();
    }

    protected virtual bool MayCreate() => true;

    internal abstract void Create();

    protected void Retire()
    {
        m_isActive = Enabled = false;
        GameObject.SetActive(false);
    }

    /// <summary>Makes it wait for the player once more.</summary>
    internal void Rearm()
    {
        m_isActive = Enabled = true;
        GameObject.SetActive(true);
    }
}
