namespace CharacterBT;

/// <summary>Runs its children until one fails.</summary>
public sealed class Sequence() : OrderedComposite(NodeType.Sequence, EStatus.Failure);
