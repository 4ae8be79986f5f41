namespace CharacterBT;

/// <summary>Changes the result of its only child.</summary>
public abstract class Decorator() : Composite(NodeType.Decorator)
{
    protected EStatus TickChild(float dt) => Childs.Count > 0 ? Childs[0].Tick(dt) : EStatus.Failure;
}
