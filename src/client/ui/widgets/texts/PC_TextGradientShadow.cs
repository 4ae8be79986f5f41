namespace Mirad;

/// <summary>Holds the usual colours of the <see cref="PC_GradientImageText"/> beside it, and may give it a shadow.</summary>
public sealed class PC_TextGradientShadow : ShadedLetterColours
{
    private bool _showEffect;

    public bool showEffect { get => _showEffect; set => Set(ref _showEffect, value); }

    public override void Modify(CanvasMesh mesh)
    {
        if (_showEffect) Shade(mesh);
    }
}
