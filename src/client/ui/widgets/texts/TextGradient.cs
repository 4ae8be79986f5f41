namespace Mirad;

/// <summary>Gives every letter one colour at its top and another at its foot.</summary>
public sealed class TextGradient : LetterColours
{
    public override void Modify(CanvasMesh mesh) => Colour(mesh);
}
