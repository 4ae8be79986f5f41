namespace VisualEffect;

/// <summary>A surface for which other pictures are rendered just before it is drawn.</summary>
public abstract class MirrorSurface : Behaviour
{
    /// <summary>How far waves move a mirrored picture, as a part of the screen.</summary>
    private const float Sway = 0.03f;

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
        var part = viewer.PartOf(m_render.Bounds);
        RTCameraUtils.GetAssistCamera().NeededPart = Rect.FromEdges(part.XMin - Sway, part.YMin - Sway, part.XMax + Sway, part.YMax + Sway);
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
