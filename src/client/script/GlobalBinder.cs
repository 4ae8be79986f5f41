namespace Mirad;

/// <summary>
/// Registers the script bindings. The classes are listed in "bindings.list", from which the other part
/// of this class is generated.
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

    /// <summary>Finds the type for a script name: a listed class, or any component of the game.</summary>
    internal static Type? FindType(string name) =>
        Classes.TryGetValue(name, out var listed) ? listed : ComponentTypes.Find(name);
}
