namespace Mirad.Engine;

/// <summary>Marks a class that holds callbacks into scripts, as delegates do. Destroyed components release their fields of such types.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CallbackAttribute : Attribute;
