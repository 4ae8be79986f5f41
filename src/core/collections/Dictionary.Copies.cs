namespace Common.Collections.Generic;

public partial class Dictionary<TKey, TValue>
{
    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int index) => Do_CopyTo(array, index, make_pair);

    public void CopyKeysTo(TKey[] array, int index) => Do_CopyTo(array, index, pick_key);

    public void CopyValuesTo(TValue[] array, int index) => Do_CopyTo(array, index, pick_value);

    private static KeyValuePair<TKey, TValue> make_pair(TKey key, TValue value) => new(key, value);

    private static TKey pick_key(TKey key, TValue value) => key;

    private static TValue pick_value(TKey key, TValue value) => value;

    private void Do_CopyTo<T>(T[] array, int index, Func<TKey, TValue, T> make)
    {
        CopyToCheck(array, index);
        for (var slot = 0; slot < touchedSlots; slot++)
            if (IsHeld(slot)) array[index++] = make(keySlots[slot], valueSlots[slot]);
    }

    private void Do_ICollectionCopyTo<T>(Array array, int index, Func<TKey, TValue, T> make)
    {
        CopyToCheck(array, index);
        try
        {
            foreach (var (key, value) in this)
                array.SetValue(make(key, value), index++);
        }
        catch (Exception e) when (e is InvalidCastException or ArgumentException)
        {
            throw new ArgumentException("Cannot copy source collection elements to destination array", nameof(array), e);
        }
    }

    private void CopyToCheck(Array array, int index)
    {
        Guard.NotNull(array);
        if (index < 0) throw new ArgumentOutOfRangeException(nameof(index), "Argument is out of range.");
        if (index > array.Length) throw new ArgumentException("index larger than largest valid index of array");
        if (array.Length - index < count)
            throw new ArgumentException("Destination array cannot hold the requested elements!");
    }
}
