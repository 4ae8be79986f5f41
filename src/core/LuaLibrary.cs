using System.Reflection;
using System.Runtime.InteropServices;

namespace Mirad;

/// <summary>Finds the Lua 5.3 library, whose file name differs between systems.</summary>
public static class LuaLibrary
{
    /// <summary>The library name for DllImport declarations.</summary>
    public const string Name = "lua5.3";

    private static readonly string[] Names = OperatingSystem.IsWindows()
        ? ["lua53.dll", "lua5.3.dll"]
        : OperatingSystem.IsMacOS()
            ? ["liblua5.3.dylib", "liblua.5.3.dylib"]
            : ["liblua5.3.so.0", "liblua5.3.so", "liblua.so.5.3", "liblua-5.3.so"];

    // Beside the program; all programs that were built in one checkout share a folder.
    private static readonly string Home = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../..")) is var top
        && Path.GetFileName(top) == "artifacts" ? Path.Combine(top, "lua") : AppContext.BaseDirectory;

    // The package managers of macOS use folders that the system doesn't search.
    private static readonly string[] Folders = OperatingSystem.IsMacOS()
        ? [Home, "", "/opt/homebrew/lib", "/opt/homebrew/opt/lua@5.3/lib", "/usr/local/lib", "/usr/local/opt/lua@5.3/lib",
            "/opt/local/lib"]
        : [Home, ""];

    /// <summary>Resolves the library for an assembly's DllImport declarations.</summary>
    public static void Serve(Assembly assembly) => NativeLibrary.SetDllImportResolver(assembly, static (name, assembly, search) =>
    {
        if (name != Name) return 0;
        var library = Find(assembly, search);
        return library != 0 ? library : throw new DllNotFoundException(Advice);
    });

    /// <summary>Null if the library was found, else advice for the player.</summary>
    public static string? Problem => Find(typeof(LuaLibrary).Assembly, null) != 0 ? null : Advice;

    private static nint Find(Assembly assembly, DllImportSearchPath? search)
    {
        foreach (var folder in Folders)
            foreach (var file in Names)
                if (NativeLibrary.TryLoad(Path.Combine(folder, file), assembly, search, out var library))
                    return library;
        return 0;
    }

    private static string Advice
    {
        get
        {
            var source = OperatingSystem.IsLinux() ? "Install it, on Debian with \"apt install liblua5.3-0\", or put"
                : OperatingSystem.IsWindows() ? "Download it for 64-bit Windows, for example from luabinaries.sourceforge.net, and put"
                : "Build it as a shared library, and put";
            return $"Lua 5.3 is missing. {source} {Names[0]} into {Home}";
        }
    }
}
