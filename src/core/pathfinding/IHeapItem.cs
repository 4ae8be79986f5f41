namespace Trevan;

/// <summary>Remembers where a <see cref="BinaryHeap{T}"/> put it last, so that it is found without a search.</summary>
public interface IHeapItem<T> : IComparable<T>
{
    int HeapIndex { get; set; }
}
