namespace System.Runtime.CompilerServices;

/// <summary>Records want this type, and the generators' target lacks it.</summary>
internal static class IsExternalInit;
