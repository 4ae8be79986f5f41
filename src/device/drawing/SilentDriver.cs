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
    private static readonly nint _name = Marshal.StringToCoTaskMemUTF8("headless");
    private static uint _lastNumber;
    private static int _lastPlace;

    public static nint FindFunction(string name) => name switch
    {
        "glGenTextures" or "glGenBuffers" or "glGenVertexArrays" or "glGenFramebuffers" => (nint)(delegate* unmanaged<int, uint*, void>)&Generate,
        "glCreateShader" or "glCreateProgram" => (nint)(delegate* unmanaged<uint>)&Create,
        "glGetShaderiv" or "glGetProgramiv" => (nint)(delegate* unmanaged<uint, uint, int*, void>)&AnswerState,
        "glGetIntegerv" => (nint)(delegate* unmanaged<uint, int*, void>)&AnswerNumber,
        "glGetString" => (nint)(delegate* unmanaged<uint, nint>)&AnswerText,
        "glCheckFramebufferStatus" => (nint)(delegate* unmanaged<uint, uint>)&AnswerComplete,
        "glGetUniformLocation" => (nint)(delegate* unmanaged<uint, byte*, int>)&AnswerPlace,
        _ => (nint)(delegate* unmanaged<nint>)&Nothing,
    };

    [UnmanagedCallersOnly]
    private static nint Nothing()
    {
        return 0;
    }

    [UnmanagedCallersOnly]
    private static void Generate(int count, uint* numbers)
    {
        for (var i = 0; i < count; i++) numbers[i] = ++_lastNumber;
    }

    [UnmanagedCallersOnly]
    private static uint Create()
    {
        return ++_lastNumber;
    }

    [UnmanagedCallersOnly]
    private static void AnswerState(uint thing, uint question, int* answer)
    {
        *answer = question == InfoLogLength ? 0 : 1;
    }

    [UnmanagedCallersOnly]
    private static void AnswerNumber(uint question, int* answer)
    {
        *answer = 16384;
    }

    [UnmanagedCallersOnly]
    private static nint AnswerText(uint question)
    {
        return _name;
    }

    [UnmanagedCallersOnly]
    private static uint AnswerComplete(uint target)
    {
        return Complete;
    }

    [UnmanagedCallersOnly]
    private static int AnswerPlace(uint program, byte* name)
    {
        return ++_lastPlace;
    }
}
