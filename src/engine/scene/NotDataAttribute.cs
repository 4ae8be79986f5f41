namespace Mirad.Engine;

/// <summary>Excludes a public member from a component's data, because it is derived from others: templates and clones don't set it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotDataAttribute : Attribute;
