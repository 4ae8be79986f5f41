namespace Mirad;

/// <summary>Actions that wait for deaths. Each runs once, when all of its characters are dead.</summary>
public sealed class DeadTriggers
{
    private readonly List<GameSceneManager.DeadTrigger> _waiting = [];

    public int Count => _waiting.Count;

    /// <summary>With an empty list, the action runs at the next death of anybody.</summary>
    public void Add(List<int> characters, Action callBack) => _waiting.Add(new(characters, callBack));

    /// <param name="isDead">Returns whether the dead object has this id.</param>
    public void Report(Predicate<int> isDead)
    {
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            // An action may have changed the list.
            if (i >= _waiting.Count) continue;
            var (awaited, act) = _waiting[i];
            var found = awaited.FindIndex(isDead);
            if (found >= 0) awaited.RemoveAt(found);
            if (awaited.Count > 0) continue;
            _waiting.RemoveAt(i);
            act();
        }
    }

    public void Clear() => _waiting.Clear();
}
