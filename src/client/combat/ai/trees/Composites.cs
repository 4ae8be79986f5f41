using Mirad;

namespace CharacterBT;

/// <summary>Has children, and tells in which order they run.</summary>
public abstract class Composite(NodeType type) : Node
{
    public override NodeType NodeType => type;
    public List<Node> Childs { get; } = [];

    public void AddChild(Node node)
    {
        node.NodeIndex = Childs.Count;
        Childs.Add(node);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        int count = Childs.Count;
        stream.Value(ref count);
        for (int i = 0; i < count; i++)
        {
            int kind = stream.Reads ? 0 : (int)Childs[i].NodeType, subtype = stream.Reads ? 0 : Childs[i].NodeTypeEx();
            stream.Value(ref kind);
            stream.Value(ref subtype);
            if (stream.Reads)
            {
                // Nobody knows how long an unknown node is, so nothing after it could be read.
                var child = NodeManager.CreateNode(kind, subtype) ?? throw new InvalidDataException($"There is no node of kind {kind} and subtype {subtype}.");
                child.Owner = Owner;
                AddChild(child);
            }
            Childs[i].Exchange(stream);
        }
    }
}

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

public sealed class BTRoot() : OrderedComposite(NodeType.Root, EStatus.Success)
{
    public int ID;
    public string Name = "";

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref ID);
        stream.Value(ref Name);
    }
}

/// <summary>Runs its children until one succeeds.</summary>
public sealed class Selector() : OrderedComposite(NodeType.Selector, EStatus.Success);

/// <summary>Runs its children until one fails.</summary>
public sealed class Sequence() : OrderedComposite(NodeType.Sequence, EStatus.Failure);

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

/// <summary>Runs all its children, and succeeds when they all do at once.</summary>
public sealed class Parallel() : Composite(NodeType.Parallel)
{
    public override EStatus Tick(float dt)
    {
        if (Childs.Count == 0) return EStatus.Failure;
        bool done = true;
        foreach (var child in Childs)
        {
            var result = child.Tick(dt);
            if (result == EStatus.Failure) return result;
            done &= result == EStatus.Success;
        }
        return done ? EStatus.Success : EStatus.Running;
    }
}

/// <summary>Changes what its only child answers.</summary>
public abstract class Decorator() : Composite(NodeType.Decorator)
{
    protected EStatus TickChild(float dt) => Childs.Count > 0 ? Childs[0].Tick(dt) : EStatus.Failure;
}

/// <summary>Runs its child up to its first success.</summary>
public sealed class Dec_Once : Decorator
{
    bool m_active;

    public override int NodeTypeEx() => 1;

    public override EStatus Tick(float dt)
    {
        m_active = m_active || TickChild(dt) == EStatus.Success;
        return m_active ? EStatus.Success : EStatus.Failure;
    }
}

/// <summary>Keeps running until its child answers as wished.</summary>
public sealed class Dec_Until : Decorator
{
    public int ResultType = (int)EStatus.Failure;

    public override EStatus Tick(float dt)
    {
        var result = TickChild(dt);
        if ((int)result == ResultType) return result;
        return result == EStatus.Break ? EStatus.Failure : EStatus.Running;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref ResultType);
    }
}
