namespace Mirad;

/// <summary>A gradient with a shadow in one colour.</summary>
public sealed class TextGradientShadow : ShadedLetterColours
{
    public override void Modify(CanvasMesh mesh)
    {
        Colour(mesh);
        Shade(mesh);
    }
}
