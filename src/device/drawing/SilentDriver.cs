/*
 * Supplies native function pointers for OpenGL names without any graphics library behind them.
 * FindFunction matches the name and returns the address of a managed stub, or of NoOp for a name
 * it doesn't list. Generate and Create draw on one shared counter, so an object's number is unique
 * across textures, buffers, shaders and the rest; uniform locations have a counter of their own.
 */
using System.Runtime.InteropServices;

namespace Mirad.Devices;

/// <summary>
/// A stub OpenGL driver: every function exists and does nothing, and queries return what a working driver would. Headless runs
/// therefore use the same code as real ones.
/// </summary>
internal static unsafe class SilentDriver
{
    private const uint Complete = 0x8CD5;
    private const uint InfoLogLength = 0x8B84;
    /// <summary>
    /// Kept in native memory and not freed, since GetString gives out this same pointer on each
    /// call.
    /// </summary>
    private static readonly nint _name = Marshal.StringToCoTaskMemUTF8("headless");
    private static uint _lastNumber;
    private static int _lastLocation;

    public static nint FindFunction(string name) => name switch
    {
        "glGenTextures" or "glGenBuffers" or "glGenVertexArrays" or "glGenFramebuffers" => (nint)(delegate* unmanaged<int, uint*, void>)&Generate,
        "glCreateShader" or "glCreateProgram" => (nint)(delegate* unmanaged<uint>)&Create,
        "glGetShaderiv" or "glGetProgramiv" => (nint)(delegate* unmanaged<uint, uint, int*, void>)&GetObjectParameter,
        "glGetIntegerv" => (nint)(delegate* unmanaged<uint, int*, void>)&GetInteger,
        "glGetString" => (nint)(delegate* unmanaged<uint, nint>)&GetString,
        "glCheckFramebufferStatus" => (nint)(delegate* unmanaged<uint, uint>)&CheckFramebufferStatus,
        "glGetUniformLocation" => (nint)(delegate* unmanaged<uint, byte*, int>)&GetLocation,
        _ => (nint)(delegate* unmanaged<nint>)&NoOp,
    };

    [UnmanagedCallersOnly]
    private static nint NoOp()
    {
        // Zero also serves as an answer: for glGetError it means that there was no error.
        return 0;
    }

    [UnmanagedCallersOnly]
    private static void Generate(int count, uint* numbers)
    {
        // Counting before storing makes 1 the first number, because 0 means "no object" in OpenGL.
        // A first request for three textures yields 1, 2 and 3, and a shader created next is 4.
        for (var i = 0; i < count; i++) numbers[i] = ++_lastNumber;
    }

    [UnmanagedCallersOnly]
    private static uint Create()
    {
        return ++_lastNumber;
    }

    [UnmanagedCallersOnly]
    private static void GetObjectParameter(uint id, uint parameter, int* result)
    {
        *result = parameter == InfoLogLength ? 0 : 1;
    }

    [UnmanagedCallersOnly]
    private static void GetInteger(uint parameter, int* result)
    {
        *result = 16384;
    }

    [UnmanagedCallersOnly]
    private static nint GetString(uint parameter)
    {
        return _name;
    }

    [UnmanagedCallersOnly]
    private static uint CheckFramebufferStatus(uint target)
    {
        return Complete;
    }

    [UnmanagedCallersOnly]
    private static int GetLocation(uint program, byte* name)
    {
        // Locations start at 1 and grow with each call, even for a repeated name. A result of -1
        // would mean that the uniform doesn't exist.
        return ++_lastLocation;
    }
}
