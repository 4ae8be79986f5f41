namespace CharacterBT;

/// <summary>What an editor of trees calls this value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EditorRelationTypeAttribute(string tip) : Attribute
{
    public string Tip => tip;
}
