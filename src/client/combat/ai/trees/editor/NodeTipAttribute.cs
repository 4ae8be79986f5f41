namespace CharacterBT;

/// <summary>What an editor of trees calls this kind of node.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NodeTipAttribute(string name) : Attribute
{
    public string Name => name;
}
