using Mirad;

namespace CharacterBT;

/// <summary>Runs its children in a new order each time, until one succeeds.</summary>
public sealed class Random() : Composite(NodeType.Random)
{
    readonly List<Node> _order = [];
    Node? m_lastRunningNode;

    public override EStatus Tick(float dt)
    {
        _order.Clear();
        _order.AddRange(Childs);
        for (int i = _order.Count - 1; i > 0; i--)
        {
            int other = Mirad.Maths.Dice.Range(0, i + 1);
            (_order[i], _order[other]) = (_order[other], _order[i]);
        }
        if (m_lastRunningNode != null) _order.Insert(0, m_lastRunningNode);
        m_lastRunningNode = null;
        var result = EStatus.Failure;
        foreach (var child in _order)
        {
            result = child.Tick(dt);
            if (result == EStatus.Running) m_lastRunningNode = child;
            if (result is EStatus.Success or EStatus.Running) return result;
        }
        return result;
    }
}
