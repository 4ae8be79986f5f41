namespace Mirad;

/// <summary>The path grids of recent loads. One that isn't used by a load is removed at the next.</summary>
internal sealed class PathGridCache
{
    private readonly Dictionary<string, PathGirdData> _grids = [];

    public bool TryGet(string name, out PathGirdData? grid) => _grids.TryGetValue(name, out grid);

    public void Add(string name, PathGirdData grid) => _grids[name] = grid;

    public int Count => _grids.Count;

    public void Age()
    {
        foreach (var (name, grid) in _grids)
            if (!grid.UpdateLife()) _grids.Remove(name);
    }
}
