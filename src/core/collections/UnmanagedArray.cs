namespace Mirad;

/// <inheritdoc/>
public sealed unsafe class UnmanagedArray<T>(int count) : UnmanagedArrayBase(count, sizeof(T)) where T : unmanaged
{
    public T this[int index]
    {
        get => Get<T>(Checked(index));
        set => Set(value, Checked(index));
    }

    /// <summary>The elements in order; only valid until the array is disposed.</summary>
    public IEnumerable<T> GetElements()
    {
        for (var i = 0; i < Count; i++) yield return this[i];
    }

    private int Checked(int index) =>
        (uint)index < (uint)Count ? index : throw new IndexOutOfRangeException("index of UnmanagedArray is out of range");
}
