namespace Mirad.Engine;

/// <summary>An area that fingers meet and nobody sees.</summary>
public class HitReceiver : Graphic
{
    public override Texture? Texture => null;

    protected override void FillMesh(CanvasMesh mesh)
    {
    }
}
