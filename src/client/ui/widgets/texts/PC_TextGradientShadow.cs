namespace Mirad;

/// <summary>Contains the default colours for the <see cref="PC_GradientImageText"/> on the same object, and can add a shadow.</summary>
public sealed class PC_TextGradientShadow : ShadedLetterColours
{
    private bool _showEffect;

    public bool showEffect { get => _showEffect; set => Set(ref _showEffect, value); }

    public override void Modify(CanvasMesh mesh)
    {
        if (_showEffect) Shade(mesh);
    }
}
