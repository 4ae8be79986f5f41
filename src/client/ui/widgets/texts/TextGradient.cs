namespace Mirad;

/// <summary>Applies a vertical gradient to each letter.</summary>
public sealed class TextGradient : LetterColours
{
    public override void Modify(CanvasMesh mesh) => Colour(mesh);
}
