namespace Mirad.Engine;

/// <summary>Adding the marked component first adds the one it cannot work without.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class NeedsAttribute(Type component) : Attribute
{
    public Type Component => component;
}
