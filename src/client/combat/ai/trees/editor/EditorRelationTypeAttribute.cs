namespace CharacterBT;

/// <summary>The label of an enum value in a tree editor.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EditorRelationTypeAttribute(string tip) : Attribute
{
    public string Tip => tip;
}
