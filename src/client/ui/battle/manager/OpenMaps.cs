namespace Mirad;

/// <summary>Walks over those of the map panels that are there. Every step of every character comes this way, so it makes no garbage.</summary>
internal struct OpenMaps(MapPanel? world, MapPanel? mini, MapPanel? ghost)
{
    private int _next;

    public MapPanel Current { get; private set; } = null!;

    public readonly OpenMaps GetEnumerator() => this;

    public bool MoveNext()
    {
        while (_next < 3)
        {
            if (_next++ switch { 0 => world, 1 => mini, _ => ghost } is not { } map) continue;
            Current = map;
            return true;
        }
        return false;
    }
}
