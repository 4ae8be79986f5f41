/*
 * Collects the graphics under a screen point by testing flags, then the graphic's own shape, then
 * its mask. The hits are not sorted here; each carries Front, a key of camera depth, draw order,
 * sibling and item index.
 */
namespace Mirad.Engine;

public sealed partial class Canvas
{
    /// <summary>
    /// Shared by all canvases and set anew for each masked item, so hit tests must not run at the
    /// same time.
    /// </summary>
    private static readonly ClipRegion _hitRegion = new();

    /// <summary>Adds every graphic of this canvas that takes touches and lies under the screen point.</summary>
    internal void HitTest(Vector2 screen, Camera camera, List<UiHit> hits)
    {
        var world = ScreenToWorld(screen);
        var toCanvas = Transform.WorldToLocal;
        var picture = 0;
        for (var i = 0; i < _items.Count; i++)
        {
            var item = _items[i];
            if (item.Graphic is not { } graphic)
            {
                // An item without a graphic ends a picture, which keeps this index into _pictures
                // in step with the items.
                picture++;
                continue;
            }
            if (item.PassesTouches || !graphic.TakesHits || !graphic.IsActiveAndEnabled) continue;
            Vector2 point = graphic.RectTransform.InverseTransformPoint(world);
            if (!graphic.RectTransform.Rect.Contains(point) || !graphic.Hits(point)) continue;
            if (item.Mask != null)
            {
                _hitRegion.Set(item.Mask, toCanvas);
                if (!_hitRegion.Contains(toCanvas.MultiplyPoint(world))) continue;
            }
            hits.Add(new UiHit(graphic, camera) { Front = (camera.Depth, DrawOrder, _pictures[picture].Sibling, i) });
        }
    }
}
