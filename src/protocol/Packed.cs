using System.Runtime.CompilerServices;

namespace Network.Messages;

/// <summary>Reads and writes values at fixed offsets; used by the generated code.</summary>
internal static class Packed
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Get<T>(ref byte run, int at) where T : unmanaged => Unsafe.ReadUnaligned<T>(ref Unsafe.Add(ref run, at));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Put<T>(ref byte run, int at, T value) where T : unmanaged => Unsafe.WriteUnaligned(ref Unsafe.Add(ref run, at), value);
}
