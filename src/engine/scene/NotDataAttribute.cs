namespace Mirad.Engine;

/// <summary>Marks a public member of a component that templates do not set and clones do not copy, because it follows from others.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotDataAttribute : Attribute;
