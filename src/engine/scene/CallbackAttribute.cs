namespace Mirad.Engine;

/// <summary>Marks a class whose objects lead into scripts, as delegates do. Destroyed components let go of them.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CallbackAttribute : Attribute;
