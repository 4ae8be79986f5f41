using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>Characters of one kind that wait for their next life, hidden under one root. The last to come is the first to go.</summary>
public sealed class EntityPool<T> where T : Character
{
    readonly Stack<T> _idle = new();

    public int Count => _idle.Count;

    public T? Pop() => _idle.TryPop(out var character) ? character : null;

    /// <summary>Drops a character whose object is gone, and one that is here already.</summary>
    public void Push(T? character, Transform? root)
    {
        var o = character?.gameObject;
        if (o == null || _idle.Contains(character!)) return;
        o.SetActive(false);
        o.Transform.SetParent(root);
        _idle.Push(character!);
    }
}
