namespace CharacterBT;

/// <summary>What an editor of trees calls this setting of a node, and which values it offers for it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class EditorNodeAttribute(string name) : Attribute
{
    public EditorNodeAttribute(string name, Type relationType) : this(name) => RelationType = relationType;

    /// <param name="bindField">The setting whose value chooses among the types.</param>
    public EditorNodeAttribute(string name, string bindField, params Type[] bindType) : this(name) => (BindField, BindType) = (bindField, bindType);

    public string Name => name;
    public Type? RelationType { get; }
    public string? BindField { get; }
    public Type[]? BindType { get; }
}
