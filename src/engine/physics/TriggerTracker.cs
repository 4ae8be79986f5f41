/*
 * Compares the capsule and trigger pairs that overlap now with those of the previous step, and
 * turns the difference into enter, stay and exit hooks. Colliders register through Add and Remove,
 * Step rebuilds the pairs through FindInside, and CallHooks then informs both objects.
 */
namespace Mirad.Engine;

/// <summary>Raises the events of triggers and capsules that overlap, once per fixed step, and in between on a long frame's walk.</summary>
internal sealed class TriggerTracker
{
    private readonly List<CapsuleCollider> _capsules = [];
    private readonly List<Collider> _triggers = [];
    private readonly List<(CapsuleCollider Capsule, Collider Trigger)> _inside = [];
    private readonly List<(CapsuleCollider Capsule, Collider Trigger)> _before = [];
    /// <summary>
    /// One mask per layer: ignoring 3 and 5 sets bit 5 of entry 3 and bit 3 of entry 5. FindInside
    /// reads only the trigger's entry, so both have to be set.
    /// </summary>
    private readonly int[] _ignored = new int[32];

    public void Ignore(int first, int second, bool ignore)
    {
        Set(first, second);
        Set(second, first);

        void Set(int layer, int other) => _ignored[layer] = ignore ? _ignored[layer] | 1 << other : _ignored[layer] & ~(1 << other);
    }

    // A collider's IsTrigger may change while it is enabled, so capsules are in both lists.
    public void Add(Collider collider)
    {
        if (collider is CapsuleCollider capsule) _capsules.Add(capsule);
        if (collider is not MeshCollider) _triggers.Add(collider);
    }

    /// <summary>
    /// Pairs in _inside stay, so the next Step still raises the exit for a collider that was only
    /// disabled.
    /// </summary>
    public void Remove(Collider collider)
    {
        if (collider is CapsuleCollider capsule) _capsules.Remove(capsule);
        _triggers.Remove(collider);
    }

    public void Step()
    {
        _before.Clear();
        _before.AddRange(_inside);
        _inside.Clear();
        foreach (var trigger in _triggers)
            if (trigger.IsTrigger) FindInside(trigger);
        // Hooks may enable and disable colliders, so they run over the finished list.
        foreach (var (capsule, trigger) in _before)
            if (!_inside.Contains((capsule, trigger))) CallHooks(capsule, trigger, Behaviour.Call.TriggerExit);
        for (var i = 0; i < _inside.Count; i++)
        {
            var (capsule, trigger) = _inside[i];
            // A pair in both lists stays, and one only in _inside has just entered.
            CallHooks(capsule, trigger, _before.Contains(_inside[i]) ? Behaviour.Call.TriggerStay : Behaviour.Call.TriggerEnter);
        }
    }

    private void FindInside(Collider trigger)
    {
        var bounds = trigger.Bounds;
        foreach (var capsule in _capsules)
        {
            // Skipping capsules that are triggers also keeps a capsule from pairing with itself.
            // The cheap box test spares most exact ones.
            if (capsule.IsTrigger || (_ignored[trigger.GameObject.Layer] >> capsule.GameObject.Layer & 1) != 0 || !bounds.Intersects(capsule.Bounds))
                continue;
            capsule.GetLine(out var from, out var to, out var radius);
            if (trigger.Overlaps(from, to, radius)) _inside.Add((capsule, trigger));
        }
    }

    private static void CallHooks(CapsuleCollider capsule, Collider trigger, Action<Behaviour, Collider> hook)
    {
        CallHook(trigger, capsule, hook);
        CallHook(capsule, trigger, hook);
    }

    private static void CallHook(Collider one, Collider other, Action<Behaviour, Collider> hook)
    {
        // Checked before each side, because a hook on the first object may have destroyed either
        // collider.
        if (one.IsDestroyed || other.IsDestroyed) return;
        var parts = one.GameObject.Components;
        for (var i = 0; i < parts.Count; i++)
        {
            if (parts[i] is not Behaviour { IsOn: true } behaviour || (behaviour.Overrides & Hook.Trigger) == 0)
                continue;
            try
            {
                hook(behaviour, other);
            }
            catch (Exception e)
            {
                // Caught per behaviour, so one failing hook doesn't keep the others from running.
                Log.Exception(e, behaviour);
            }
        }
    }
}
