namespace VisualEffect;

/// <summary>A surface for which other pictures are rendered just before it is drawn.</summary>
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
        // Disabled meanwhile, because it can't be drawn into a texture that it samples.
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
