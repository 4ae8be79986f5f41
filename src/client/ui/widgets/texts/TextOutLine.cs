namespace Mirad;

/// <summary>Draws nothing. Only stores a colour and a distance for tab bars.</summary>
public sealed class TextOutLine : Shadow
{
    public override void Modify(CanvasMesh mesh) { }
}
