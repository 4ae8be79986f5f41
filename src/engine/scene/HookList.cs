namespace Mirad.Engine;

/// <summary>The behaviours that override a hook, in the order of their creation.</summary>
/// <param name="fromCreation">If true, it is also called for those that still wait for their OnFirstFrame.</param>
internal sealed class HookList(Action<Behaviour> hook, bool fromCreation = false)
{
    private Behaviour?[] _items = new Behaviour?[64];
    private int _count;

    public void Add(Behaviour behaviour)
    {
        if (_count == _items.Length) Array.Resize(ref _items, _count * 2);
        _items[_count++] = behaviour;
    }

    /// <summary>Calls the hook of all that are enabled and, as a rule, started. Those created meanwhile follow in the next run.</summary>
    public void Run()
    {
        var end = _count;
        var i = 0;
        while (i < end)
        {
            // The try block is outside of the inner loop, so that it costs nothing as long as no hook throws.
            try
            {
                for (; i < end; i++)
                {
                    var behaviour = _items[i]!;
                    if (behaviour.IsOn && (behaviour.IsStarted || fromCreation)) hook(behaviour);
                }
            }
            catch (Exception e)
            {
                Log.Exception(e, _items[i]);
                i++;
            }
        }
    }

    /// <summary>Removes destroyed behaviours.</summary>
    public void RemoveDestroyed()
    {
        var kept = 0;
        for (var i = 0; i < _count; i++)
            if (!_items[i]!.IsDestroyed) _items[kept++] = _items[i];
        Array.Clear(_items, kept, _count - kept);
        _count = kept;
    }
}
