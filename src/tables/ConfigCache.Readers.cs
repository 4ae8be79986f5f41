/*
 * Maps a type to the row getter that returns it, which is how ConfigCache.Get<T> reads a column
 * without a switch over types. ConfigReader<T> searches the delegates of Getters once per type T
 * and keeps the match.
 */
namespace Mirad;

public partial class ConfigCache
{
    /// <summary>The getter for columns of type T.</summary>
    private static class ConfigReader<T>
    {
        /// <summary>
        /// OfType alone would let covariance through: a getter of List&lt;int&gt; also passes as
        /// one of IList. The comparison of return types demands an exact match.
        /// </summary>
        private static readonly Func<ConfigCache, int, T>? _invoke = Getters().OfType<Func<ConfigCache, int, T>>()
            .FirstOrDefault(getter => getter.Method.ReturnType == typeof(T));

        /// <summary>
        /// Throwing here instead of in the initializer avoids a TypeInitializationException.
        /// </summary>
        public static Func<ConfigCache, int, T> invoke => _invoke ?? throw new NotSupportedException($"No column is of the type {typeof(T)}.");
    }

    /// <summary>
    /// The return types are all different, so the order doesn't matter. A new column type needs an
    /// entry here before Get&lt;T&gt; supports it.
    /// </summary>
    private static Delegate[] Getters() =>
    [
        (ConfigCache row, int index) => row.GetBool(index),
        (ConfigCache row, int index) => row.GetByte(index),
        (ConfigCache row, int index) => row.GetShort(index),
        (ConfigCache row, int index) => row.GetInt(index),
        (ConfigCache row, int index) => row.GetUint(index),
        (ConfigCache row, int index) => row.GetFloat(index),
        (ConfigCache row, int index) => row.GetUInt64(index),
        (ConfigCache row, int index) => row.GetString(index),
        (ConfigCache row, int index) => row.GetSingleByte(index),
        (ConfigCache row, int index) => row.GetSingleShort(index),
        (ConfigCache row, int index) => row.GetSingleInt(index),
        (ConfigCache row, int index) => row.GetSingleUInt(index),
        (ConfigCache row, int index) => row.GetSingleFloat(index),
        (ConfigCache row, int index) => row.GetSingleUInt64(index),
        (ConfigCache row, int index) => row.GetSingleString(index),
        (ConfigCache row, int index) => row.GetMutilByte(index),
        (ConfigCache row, int index) => row.GetMutilShort(index),
        (ConfigCache row, int index) => row.GetMutilInt(index),
        (ConfigCache row, int index) => row.GetMutilUInt(index),
        (ConfigCache row, int index) => row.GetMutilFloat(index),
        (ConfigCache row, int index) => row.GetMutilUInt64(index),
        (ConfigCache row, int index) => row.GetMutilString(index),
    ];
}
