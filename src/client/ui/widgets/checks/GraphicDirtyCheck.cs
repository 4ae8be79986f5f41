/*
 * Listens to three dirty events of the graphic beside it while enabled, and logs a warning with
 * the object's path for each. UIRebuildCheck puts it on the graphics below a canvas.
 */
namespace Mirad;

/// <summary>For profiling: logs whenever the graphic on its object has to be rebuilt.</summary>
public sealed class GraphicDirtyCheck : Behaviour
{
    private Graphic? _graphic;

    protected override void OnEnabled()
    {
        _graphic = Get<Graphic>();
        if (_graphic == null) return;
        _graphic.VerticesDirtied += OnRequestRebuild;
        _graphic.MaterialDirtied += OnRequestUpdateMaterial;
        _graphic.LayoutDirtied += OnRequestLayoutRebuild;
    }

    /// <summary>
    /// Unsubscribes from the remembered graphic, the one OnEnabled subscribed to; without one there
    /// is nothing to undo.
    /// </summary>
    protected override void OnDisabled()
    {
        if (_graphic == null) return;
        _graphic.VerticesDirtied -= OnRequestRebuild;
        _graphic.MaterialDirtied -= OnRequestUpdateMaterial;
        _graphic.LayoutDirtied -= OnRequestLayoutRebuild;
        _graphic = null;
    }

    private void OnRequestRebuild() => Log.Warning($"{FullPath}- OnRequestRebuild");

    private void OnRequestUpdateMaterial() => Log.Warning($"{FullPath}- OnUpdateMaterial");

    private void OnRequestLayoutRebuild() => Log.Warning($"{FullPath}- OnRequestLayoutRebuild");

    private string FullPath
    {
        get
        {
            var path = Name;
            // Puts each ancestor's name in front: "Text" becomes "Item/Text", then
            // "Canvas/Item/Text".
            for (var above = Transform.Parent; above != null; above = above.Parent) path = $"{above.Name}/{path}";
            return path;
        }
    }
}
