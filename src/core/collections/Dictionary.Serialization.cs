namespace Common.Collections.Generic;

public partial class Dictionary<TKey, TValue>
{

    private NamedValues? serialization_info;

    /// <summary>A dictionary that stays empty until <see cref="OnDeserialization"/> fills it.</summary>
    public Dictionary(NamedValues info) : this() => serialization_info = Guard.NotNull(info);

    /// <summary>Serialises the dictionary. Keys and values are stored by reference.</summary>
    public virtual void GetObjectData(NamedValues info)
    {
        Guard.NotNull(info).Add("Version", generation);
        info.Add("Comparer", Comparer);
        info.Add("HashSize", table.Length);
        info.Add("KeyValuePairs", Count == 0 ? null : this.ToArray());
    }

    /// <summary>Fills a dictionary that was created from serialised data. Does nothing for others.</summary>
    public virtual void OnDeserialization(object? sender = null)
    {
        if (serialization_info is not { } info) return;
        var pairs = info.Get<KeyValuePair<TKey, TValue>[]?>("KeyValuePairs") ?? [];
        hcp = info.Get<IEqualityComparer<TKey>?>("Comparer") ?? EqualityComparer<TKey>.Default;
        InitArrays(Math.Max(info.Get<int>("HashSize"), INITIAL_SIZE));
        generation = info.Get<int>("Version");
        foreach (var (key, value) in pairs)
            Add(key, value);
        generation++;
        serialization_info = null;
    }
}
