namespace MapElement;

/// <summary>Scenery that map elements take out of the picture. It is back when the player has left all of them.</summary>
internal abstract class HideableScenery : Behaviour
{
    private readonly HashSet<SceneryElement> _hiders = [];

    public void Hide(SceneryElement element, bool hides)
    {
        var wasHidden = _hiders.Count > 0;
        if (hides) _hiders.Add(element);
        else _hiders.Remove(element);
        if (_hiders.Count > 0 != wasHidden) Show(wasHidden);
    }

    /// <summary>The element's map is left, but the scenery may stay.</summary>
    public void Forget(SceneryElement element)
    {
        Hide(element, false);
        if (_hiders.Count == 0) Restore();
    }

    protected abstract void Show(bool shown);

    /// <summary>Shows it at once, if it isn't yet.</summary>
    protected virtual void Restore() { }
}
