/*
 * Compares before assigning, so that a setter can skip its follow-up work when the value stays the
 * same; null equals null in SetClass.
 */
namespace Common;

/// <summary>Sets a value and returns true if it changed.</summary>
public static class SetPropertyUtility
{
    public static bool SetStruct<T>(ref T current, T value) where T : struct => Set(ref current, value);
    public static bool SetClass<T>(ref T? current, T? value) where T : class => Set(ref current, value);

    /// <summary>
    /// Compares the four channels directly instead of using the default comparer like the other
    /// two.
    /// </summary>
    public static bool SetColor(ref Color current, Color value)
    {
        if (current.r == value.r && current.g == value.g && current.b == value.b && current.a == value.a) return false;
        current = value;
        return true;
    }

    private static bool Set<T>(ref T current, T value)
    {
        if (EqualityComparer<T>.Default.Equals(current, value)) return false;
        current = value;
        return true;
    }
}
