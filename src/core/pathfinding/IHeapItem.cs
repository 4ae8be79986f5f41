namespace Trevan;

/// <summary>Stores its index in a <see cref="BinaryHeap{T}"/>, so that it can be removed without a search.</summary>
public interface IHeapItem<T> : IComparable<T>
{
    int HeapIndex { get; set; }
}
