namespace Mirad;

/// <summary>
/// Makes the game visible to scripts in one pass. What it registers stands in "bindings.list", from which the other half
/// of this class is made at each build.
/// </summary>
public static partial class GlobalBinder
{
    public static void BindGloble(nint L)
    {
        LuaCallCSEx.Reg(L);
        PropertiesCalculator.Reg(L);
        RegisterClasses(L);
        RegisterTables(L);
    }

    /// <summary>The type that scripts know by a name: a listed class, or any component of the game.</summary>
    internal static Type? FindType(string name) =>
        Classes.TryGetValue(name, out var listed) ? listed : ComponentTypes.Find(name);
}
