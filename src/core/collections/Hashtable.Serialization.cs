/*
 * Saves the table to a NamedValues record and restores it in two stages. The constructor only
 * keeps the record; OnDeserialization later reads the settings, makes an empty slot array and adds
 * the pairs again, so they are placed by the restored comparers.
 */
using System.Collections;
using System.Runtime.Serialization;

namespace Common.Collections;

public partial class Hashtable
{
    private NamedValues? serializationInfo;

    /// <summary>A table that stays empty until <see cref="OnDeserialization"/> fills it.</summary>
    public Hashtable(NamedValues info) : this() => serializationInfo = Guard.NotNull(info);

    /// <summary>Serialises the table. Keys and values are stored by reference.</summary>
    public virtual void GetObjectData(NamedValues info)
    {
        Guard.NotNull(info).Add("LoadFactor", loadFactor);
        info.Add("Version", modificationCount);
        // Just one of these two names is written, and OnDeserialization tests which is present to
        // choose the kind of comparer.
        if (EqualityComparer is not null)
            info.Add("KeyComparer", EqualityComparer);
        else
            info.Add("Comparer", comparer);
        if (hcp is not null) info.Add("HashCodeProvider", hcp);
        info.Add("HashSize", table.Length);
        // Keys and values are two walks over the same slots in the same order, so equal indexes
        // belong together.
        info.Add("Keys", Keys.Cast<object>().ToArray());
        info.Add("Values", Values.Cast<object?>().ToArray());
        info.Add("equalityComparer", EqualityComparer);
    }

    /// <summary>Fills a table that was created from serialised data. Does nothing for others.</summary>
    public virtual void OnDeserialization(object? sender = null)
    {
        if (serializationInfo is not { } info) return;
        var keys = info.Get<object[]>("Keys");
        var values = info.Get<object?[]>("Values");
        // Checked before any field is set, so a bad record leaves the table as it was.
        if (keys.Length != values.Length) throw new SerializationException("Keys and values of uneven size");
        loadFactor = info.Get<float>("LoadFactor");
        modificationCount = info.Get<int>("Version");
        EqualityComparer = info.Has("KeyComparer") ? info.Get<IEqualityComparer>("KeyComparer") : null;
        comparer = info.Has("Comparer") ? info.Get<IComparer?>("Comparer") : null;
        hcp = info.Has("HashCodeProvider") ? info.Get<Func<object, int>>("HashCodeProvider") : null;
        SetTable(new Slot[ToPrime(info.Get<int>("HashSize"))]);
        inUse = 0;
        for (var i = 0; i < keys.Length; i++) Add(keys[i], values[i]);
        // Without the record, a second call returns at once and doesn't add the keys again.
        serializationInfo = null;
    }
}
