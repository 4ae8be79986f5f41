using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>Pooled characters of one kind, hidden under one root. The last one added is reused first.</summary>
public sealed class EntityPool<T> where T : Character
{
    private readonly Stack<T> _idle = new();

    public int Count => _idle.Count;

    public T? Pop() => _idle.TryPop(out var character) ? character : null;

    /// <summary>Ignores a character whose object was destroyed, and one that is already in the pool.</summary>
    public void Push(T? character, Transform? root)
    {
        var o = character?.gameObject;
        if (o == null || _idle.Contains(character!)) return;
        o.SetActive(false);
        o.Transform.SetParent(root);
        _idle.Push(character!);
    }
}
