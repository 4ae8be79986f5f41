namespace CharacterBT;

/// <summary>The label of a node class in a tree editor.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NodeTipAttribute(string name) : Attribute
{
    public string Name => name;
}
