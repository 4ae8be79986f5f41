namespace Mirad.Engine;

/// <summary>Clips the graphics below to the object's rectangle, as in scrolled lists.</summary>
public class RectMask : ClipMask
{
    protected internal override void AddOutline(List<Vector2> corners)
    {
        var rect = RectTransform.Rect;
        corners.Add(new Vector2(rect.XMin, rect.YMax));
        corners.Add(new Vector2(rect.XMax, rect.YMax));
        corners.Add(new Vector2(rect.XMax, rect.YMin));
        corners.Add(new Vector2(rect.XMin, rect.YMin));
    }
}
