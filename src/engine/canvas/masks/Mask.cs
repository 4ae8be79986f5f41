namespace Mirad.Engine;

/// <summary>Clips the graphics below to an ellipse, for portraits.</summary>
public sealed class Mask : ClipMask
{
    /// <summary>Looks round up to about 200 pixels.</summary>
    private const int Corners = 48;

    protected internal override void AddOutline(List<Vector2> corners)
    {
        var rect = RectTransform.Rect;
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2 * MathF.PI / Corners);
            corners.Add(rect.Center + new Vector2(sin * rect.Width, cos * rect.Height) * 0.5f);
        }
    }
}
