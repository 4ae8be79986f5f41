namespace CharacterBT;

/// <summary>Runs all its children, and succeeds when all of them succeed in the same frame.</summary>
public sealed class Parallel() : Composite(NodeType.Parallel)
{
    public override EStatus Tick(float dt)
    {
        if (Childs.Count == 0) return EStatus.Failure;
        var done = true;
        foreach (var child in Childs)
        {
            var result = child.Tick(dt);
            if (result == EStatus.Failure) return result;
            done &= result == EStatus.Success;
        }
        return done ? EStatus.Success : EStatus.Running;
    }
}
