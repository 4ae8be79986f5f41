using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Mirad.Engine;

/// <summary>Marks a body that is not there yet, and makes sure that nobody passes over it in silence.</summary>
public static class Unbuilt
{
    static readonly ConcurrentDictionary<(string, string), bool> s_reported = new();

    /// <summary>Logs the caller's name the first time it is reached.</summary>
    public static void Report([CallerMemberName] string member = "", [CallerFilePath] string file = "")
    {
        if (s_reported.TryAdd((file, member), true))
            Log.Warning($"Not built yet: {Path.GetFileNameWithoutExtension(file)}.{member}");
    }

    /// <summary>The same, and a neutral result: an empty text or array, or the type's default.</summary>
    public static T Report<T>([CallerMemberName] string member = "", [CallerFilePath] string file = "")
    {
        Report(member, file);
        if (typeof(T) == typeof(string))
            return (T)(object)"";
        return typeof(T).IsArray ? (T)(object)Array.CreateInstance(typeof(T).GetElementType()!, 0) : default!;
    }
}
