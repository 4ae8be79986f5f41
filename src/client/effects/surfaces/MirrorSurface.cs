namespace VisualEffect;

/// <summary>A surface that has other pictures drawn just before it is drawn itself.</summary>
public abstract class MirrorSurface : Behaviour
{
    protected Renderer? m_render;

    protected override void OnCreated()
    {
        m_render = Get<Renderer>();
        if (m_render != null) m_render.WillDraw += OnWillDraw;
    }

    private void OnWillDraw(Camera viewer)
    {
        if (!IsActiveAndEnabled || RTCameraUtils.IsRendering || m_render!.Material.OrNull() is not { } material) return;
        // It cannot be drawn into a picture that it reads.
        m_render.Enabled = false;
        try
        {
            Prepare(material, viewer);
        }
        finally
        {
            m_render.Enabled = true;
        }
    }

    protected abstract void Prepare(Material material, Camera viewer);
}
