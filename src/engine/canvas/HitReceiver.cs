namespace Mirad.Engine;

/// <summary>An invisible area that takes touches.</summary>
public class HitReceiver : Image
{
    /// <summary>Draws the area like any image, for example while designing its panel.</summary>
    public bool m_needDisplay;

    public override Texture? Texture => m_needDisplay ? base.Texture : null;

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (m_needDisplay) base.FillMesh(mesh);
    }
}
