namespace CharacterBT;

/// <summary>The label of a node's setting in a tree editor, and the values that can be chosen.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class EditorNodeAttribute(string name) : Attribute
{
    public EditorNodeAttribute(string name, Type relationType) : this(name) => RelationType = relationType;

    /// <param name="bindField">The setting whose value selects one of the types.</param>
    public EditorNodeAttribute(string name, string bindField, params Type[] bindType) : this(name) => (BindField, BindType) = (bindField, bindType);

    public string Name => name;
    public Type? RelationType { get; }
    public string? BindField { get; }
    public Type[]? BindType { get; }
}
