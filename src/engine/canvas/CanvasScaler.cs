namespace Mirad.Engine;

/// <summary>Lets a root canvas count in units of a reference screen, whatever the window's size.</summary>
[Needs(typeof(RectTransform))]
public sealed class CanvasScaler : Behaviour
{
    /// <summary>The screen that panels are drawn for, in units.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1280, 720);

    /// <summary>0 keeps the reference width on the screen, 1 its height; between them it is a mean.</summary>
    public float Match { get; set; }

    /// <summary>Screen pixels for a unit.</summary>
    internal float FactorFor(Vector2 screen)
    {
        float width = MathF.Log2(screen.x / ReferenceSize.x), height = MathF.Log2(screen.y / ReferenceSize.y);
        return MathF.Pow(2, Numbers.Lerp(width, height, Match));
    }
}
