namespace CharacterBT;

/// <summary>Runs its children until one succeeds.</summary>
public sealed class Selector() : OrderedComposite(NodeType.Selector, EStatus.Success);
