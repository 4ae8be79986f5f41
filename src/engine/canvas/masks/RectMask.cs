namespace Mirad.Engine;

/// <summary>Cuts off everything outside of the object's rectangle, as the window of a list does.</summary>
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
