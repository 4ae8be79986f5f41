namespace Mirad;

/// <summary>Iterates the existing map panels without allocating, because it is used for every step of every character.</summary>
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
