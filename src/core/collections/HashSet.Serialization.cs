using System.Runtime.Serialization;

namespace Common.Collections.Generic;

public partial class HashSet<T>
{
    private const string CapacityName = "Capacity";
    private const string ComparerName = "Comparer";
    private const string ElementsName = "Elements";
    private const string VersionName = "Version";

    private NamedValues? m_siInfo;

    /// <summary>A set that stays empty until <see cref="OnDeserialization"/> fills it.</summary>
    public HashSet(NamedValues info) : this() => m_siInfo = Guard.NotNull(info);

    /// <summary>Serialises the set. Elements are stored by reference.</summary>
    public virtual void GetObjectData(NamedValues info)
    {
        Guard.NotNull(info).Add(VersionName, m_version);
        info.Add(ComparerName, Comparer);
        info.Add(CapacityName, m_buckets.Length);
        if (m_buckets.Length > 0) info.Add(ElementsName, ToArray());
    }

    /// <summary>Fills a set that was created from serialised data. Does nothing for others.</summary>
    public virtual void OnDeserialization(object? sender = null)
    {
        if (m_siInfo is not { } info) return;
        var capacity = info.Get<int>(CapacityName);
        if (capacity != 0 && !info.Has(ElementsName)) throw new SerializationException("Serialization_MissingKeys");
        m_comparer = info.Get<IEqualityComparer<T>>(ComparerName);
        Clear();
        Rebuild([], capacity);
        if (capacity != 0) UnionWith(info.Get<T[]>(ElementsName));
        m_version = info.Get<int>(VersionName);
        m_siInfo = null;
    }
}
