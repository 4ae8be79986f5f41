namespace Mirad;

/// <summary>Draws nothing. It only holds a colour and a distance, which tab bars read and set.</summary>
public sealed class TextOutLine : Shadow
{
    public override void Modify(CanvasMesh mesh) { }
}
