namespace CharacterBT;

/// <summary>Runs its children up to one whose answer decides, and goes on with the one that was not done.</summary>
public abstract class OrderedComposite(NodeType type, EStatus decides) : Composite(type)
{
    int _next;

    public override EStatus Tick(float dt)
    {
        var result = EStatus.Failure;
        int first = _next;
        _next = 0;
        for (int i = first; i < Childs.Count; i++)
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
