namespace Mirad;

/// <summary>Shows a round part of a texture, and keeps its rectangle square.</summary>
public sealed class ExRoundnessRawImage : RawImage
{
    public int m_segements = Disc.DefaultSegments;

    public void ModifyRectTranform() => Disc.Square(RectTransform);

    protected override void OnLateFrame() => ModifyRectTranform();

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (Picture != null) Disc.Fill(mesh, RectTransform.Rect.Size, UvRect, Color, m_segements);
    }
}
