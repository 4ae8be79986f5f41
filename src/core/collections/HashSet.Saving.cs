using System.Runtime.Serialization;

namespace Common.Collections.Generic;

public partial class HashSet<T>
{
    private NamedValues? m_siInfo;

    /// <summary>A set that is empty until <see cref="OnDeserialization"/> fills it from the record.</summary>
    public HashSet(NamedValues info) : this() => m_siInfo = NotNull(info, nameof(info));

    /// <summary>Saves the set. The elements go into the record as they are, not copied.</summary>
    public virtual void GetObjectData(NamedValues info)
    {
        NotNull(info, nameof(info)).Add("Version", m_version);
        info.Add("Comparer", Comparer);
        info.Add("Capacity", _places.Capacity);
        if (_places.Capacity > 0)
            info.Add("Elements", ToArray());
    }

    /// <summary>Fills a set that was made from a record. Other sets stay as they are.</summary>
    public virtual void OnDeserialization(object? sender = null)
    {
        if (m_siInfo is not { } info)
            return;
        var capacity = info.Get<int>("Capacity");
        if (capacity != 0 && !info.Has("Elements"))
            throw new SerializationException("Serialization_MissingKeys");
        Comparer = info.Get<IEqualityComparer<T>>("Comparer");
        _places = new(capacity, new ElementComparer(Comparer));
        _slots.Clear();
        if (capacity != 0)
            UnionWith(info.Get<T[]>("Elements"));
        m_version = info.Get<int>("Version");
        m_siInfo = null;
    }
}
