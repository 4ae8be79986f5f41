namespace Mirad.Engine;

/// <summary>Adds another component automatically before the marked one.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class NeedsAttribute(Type component) : Attribute
{
    public Type Component => component;
}
