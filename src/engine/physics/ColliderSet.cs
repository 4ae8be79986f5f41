/*
 * Keeps an unordered list of colliders for each of 32 layers, with each collider storing its own
 * index so that removal needs no search.
 */
namespace Mirad.Engine;

/// <summary>The enabled colliders by layer.</summary>
internal sealed class ColliderSet
{
    private readonly List<Collider>[] _layers = [.. Enumerable.Range(0, 32).Select(_ => new List<Collider>())];

    public List<Collider> On(int layer) => _layers[layer];

    public void Add(Collider collider, int layer)
    {
        collider.ListIndex = _layers[layer].Count;
        _layers[layer].Add(collider);
    }

    public void Remove(Collider collider, int layer)
    {
        var list = _layers[layer];
        var last = list[^1];
        // Removing index 1 of 4 moves entry 3 there.
        list[collider.ListIndex] = last;
        last.ListIndex = collider.ListIndex;
        list.RemoveAt(list.Count - 1);
    }
}
