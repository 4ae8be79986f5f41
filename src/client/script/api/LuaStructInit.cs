/*
 * Gives scripts factory methods for C# values and lists, and methods to fill the lists, which are
 * created empty and then passed on as arguments.
 */
using Network.Messages;

namespace Mirad;

/// <summary>Creates C# vectors, lists and other values that scripts need as arguments.</summary>
public static class LuaStructInit
{
    public static Color GetColor(float r, float g, float b, float a) => new(r, g, b, a);
    public static Color GetColor(float r, float g, float b) => new(r, g, b);
    public static Vector2 GetVector2(float x, float y) => new(x, y);
    public static Vector3 GetVector3(float x, float y, float z) => new(x, y, z);

    public static List<int> GetIntList() => [];
    public static List<uint> GetUIntList() => [];
    public static List<ulong> GetUInt64List() => [];
    public static List<float> GetFloatList() => [];

    /// <summary>
    /// Appends to the list that was passed in. A null list is ignored without an error, so the
    /// value is then lost.
    /// </summary>
    public static void IntAddList(List<int>? list, int value) => list?.Add(value);
    public static void UInit64AddList(List<ulong>? list, ulong value) => list?.Add(value);
    public static void FloatAddList(List<float>? list, float value) => list?.Add(value);

    public static SurrenderID GetSurrenderID() => new();
}
