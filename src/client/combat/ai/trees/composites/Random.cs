using Mirad;

namespace CharacterBT;

/// <summary>Runs its children in random order until one succeeds.</summary>
public sealed class Random() : Composite(NodeType.Random)
{
    private readonly List<int> _order = [];
    private Node? m_lastRunningNode;

    /// <summary>The numbers below the count in random order. The list is reused by the next call.</summary>
    public List<int> GetRandom(int count)
    {
        _order.Clear();
        for (var i = 0; i < count; i++) _order.Insert(Mirad.Maths.Dice.Range(0, i + 1), i);
        return _order;
    }

    public override EStatus Tick(float dt)
    {
        var order = GetRandom(Childs.Count);
        if (m_lastRunningNode != null && Childs.IndexOf(m_lastRunningNode) is >= 0 and var resumed)
            order.Insert(0, resumed);
        m_lastRunningNode = null;
        var result = EStatus.Failure;
        foreach (var index in order)
        {
            var child = Childs[index];
            result = child.Tick(dt);
            if (result == EStatus.Running) m_lastRunningNode = child;
            if (result is EStatus.Success or EStatus.Running) return result;
        }
        return result;
    }
}
