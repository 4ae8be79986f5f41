namespace Mirad.Engine;

/// <summary>An area that fingers meet and nobody sees.</summary>
public class HitReceiver : Image
{
    /// <summary>It is drawn like any picture, such as while its panel is laid out.</summary>
    public bool m_needDisplay;

    public override Texture? Texture => m_needDisplay ? base.Texture : null;

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (m_needDisplay)
            base.FillMesh(mesh);
    }
}
