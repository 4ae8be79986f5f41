using Mirad;
using ZuzOzidi;

namespace MapElement;

/// <summary>Creates something, once, when the player comes near.</summary>
public abstract class NearStub : SceneObject
{
    public Entity? localPlayer { get; set; }
    /// <summary>The squared distance on the ground.</summary>
    public float validDistance { get; set; }

    protected override void OnFrame()
    {
        if (localPlayer == null || !GameSceneManager.Instance.HasArrived || !MayCreate()) return;
        if (localPlayer.GetSqrDistance2d(Transform.Position) > validDistance) return;
        Create();
        Retire();
    }

    protected virtual bool MayCreate() => true;

    /// <summary>The code of what it creates.</summary>
    internal abstract ulong Code { get; }

    internal abstract void Create();

    protected void Retire()
    {
        m_isActive = Enabled = false;
        GameObject.SetActive(false);
    }

    /// <summary>Lets it wait for the player again.</summary>
    internal void Rearm()
    {
        m_isActive = Enabled = true;
        GameObject.SetActive(true);
    }
}
