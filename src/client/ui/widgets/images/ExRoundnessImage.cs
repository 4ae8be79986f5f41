namespace Mirad;

/// <summary>Shows a round part of a sprite, and keeps its rectangle square.</summary>
public sealed class ExRoundnessImage : Image
{
    public int m_segements = Disc.DefaultSegments;

    public void ModifyRectTranform() => Disc.Square(RectTransform);

    protected override void OnLateFrame() => ModifyRectTranform();

    protected override void FillMesh(CanvasMesh mesh)
    {
        var uv = SpriteUv;
        Disc.Fill(mesh, RectTransform.Rect.Size, Rect.FromEdges(uv.Left, uv.Bottom, uv.Right, uv.Top), Color, m_segements);
    }
}
