namespace Mirad.Engine;

/// <summary>Scales a root canvas, so that its units are those of a reference screen whatever the window's size.</summary>
[Needs(typeof(RectTransform))]
public sealed class CanvasScaler : Behaviour
{
    /// <summary>The screen size that panels are designed for, in units.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1280, 720);

    /// <summary>0 matches the reference width, 1 its height; values between them are a mean.</summary>
    public float Match { get; set; }

    /// <summary>Screen pixels per unit.</summary>
    internal float FactorFor(Vector2 screen)
    {
        float width = MathF.Log2(screen.x / ReferenceSize.x), height = MathF.Log2(screen.y / ReferenceSize.y);
        return MathF.Pow(2, Numbers.Lerp(width, height, Match));
    }
}
