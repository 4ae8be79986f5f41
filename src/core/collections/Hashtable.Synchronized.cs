/*
 * Wraps a host table and forwards calls to it. Writers, Clone and the Keys and Values getters go
 * through Locked, which holds the host's SyncRoot; lookups, enumeration and CopyTo go straight to
 * the host. The elements live only in the host, so changes made to it directly show up here too.
 */
using System.Collections;

namespace Common.Collections;

public partial class Hashtable
{
    /// <summary>A thread-safe table: writers are locked, readers don't wait.</summary>
    public sealed class SyncHashtable(Hashtable host) : Hashtable
    {
        private readonly Hashtable host = Guard.NotNull(host);

        /// <summary>Restores the table from data that <see cref="GetObjectData"/> wrote.</summary>
        public SyncHashtable(NamedValues info) : this(Guard.NotNull(info).Get<Hashtable>("ParentTable")) { }

        public override int Count => host.Count;
        public override bool IsFixedSize => host.IsFixedSize;
        public override bool IsReadOnly => host.IsReadOnly;
        public override bool IsSynchronized => true;
        public override object SyncRoot => host.SyncRoot;
        /// <summary>
        /// The lock covers getting the view, which the host creates on first use.
        /// </summary>
        public override ICollection Keys => Locked(() => host.Keys);
        public override ICollection Values => Locked(() => host.Values);

        public override object? this[object key]
        {
            get => host[key];
            // The assignment has a value, which serves as the result that Locked expects.
            set => Locked(() => host[key] = value);
        }

        /// <summary>
        /// Locked takes a function with a result, so the true is only there to satisfy it and is
        /// dropped.
        /// </summary>
        public override void Add(object key, object? value) => Locked(() =>
        {
            host.Add(key, value);
            return true;
        });

        public override void Remove(object key) => Locked(() =>
        {
            host.Remove(key);
            return true;
        });

        public override void Clear() => Locked(() =>
        {
            host.Clear();
            return true;
        });

        public override bool Contains(object key) => host.Contains(key);
        public override bool ContainsKey(object key) => host.ContainsKey(key);
        public override bool ContainsValue(object? value) => host.ContainsValue(value);
        /// <summary>
        /// The host is copied under the lock and the copy gets its own wrapper, so the clone is
        /// synchronised too.
        /// </summary>
        public override object Clone() => Locked(() => new SyncHashtable((Hashtable)host.Clone()));
        public override void CopyTo(Array array, int arrayIndex) => host.CopyTo(array, arrayIndex);
        public override IDictionaryEnumerator GetEnumerator() => host.GetEnumerator();
        public override void GetObjectData(NamedValues info) => Guard.NotNull(info).Add("ParentTable", host);

        /// <summary>
        /// The lock is released even if the work throws. Callers that lock SyncRoot themselves can
        /// group several calls, as the same thread may enter again.
        /// </summary>
        private T Locked<T>(Func<T> work)
        {
            lock (host.SyncRoot)
                return work();
        }
    }
}
