namespace CharacterBT;

/// <summary>Runs its children until one returns the deciding result. A child that is still running continues in the next frame.</summary>
public abstract class OrderedComposite(NodeType type, EStatus decides) : Composite(type)
{
    private int _next;

    public override EStatus Tick(float dt)
    {
        var result = EStatus.Failure;
        var first = _next;
        _next = 0;
        for (var i = first; i < Childs.Count; i++)
        {
            result = Childs[i].Tick(dt);
            if (result == decides) return result;
            if (result != EStatus.Running) continue;
            _next = i;
            return result;
        }
        return result;
    }
}
