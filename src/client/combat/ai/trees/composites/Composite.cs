/*
 * Holds the children and saves or loads them recursively through Exchange, one method for both
 * directions. The Tick of a subclass decides how they run. The kind and subtype of a child come
 * before its own fields, so that reading can create the right class first.
 */
using Mirad;

namespace CharacterBT;

/// <summary>A node with children, which determines the order in which they run.</summary>
public abstract class Composite(NodeType type) : Node
{
    private readonly NodeType m_nodeType = type;
    private readonly List<Node> m_childs = [];

    public override NodeType NodeType => m_nodeType;
    public List<Node> Childs => m_childs;

    public void AddChild(Node node)
    {
        node.NodeIndex = Childs.Count;
        Childs.Add(node);
    }

    public void RemoveChild(Node node) => Childs.Remove(node);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        // Sorts the live list, so after saving the children also run in the order of their
        // NodeIndex.
        if (!stream.Reads) Childs.Sort(static (a, b) => a.NodeIndex.CompareTo(b.NodeIndex));
        var count = Childs.Count;
        stream.Value(ref count);
        var below = count > 0 ? stream.Below() : stream;
        for (var i = 0; i < count; i++)
        {
            int kind = stream.Reads ? 0 : (int)Childs[i].NodeType, subtype = stream.Reads ? 0 : Childs[i].NodeTypeEx();
            stream.Value(ref kind);
            stream.Value(ref subtype);
            if (stream.Reads)
            {
                // The size of an unknown node isn't known, so nothing after it could be read.
                var child = NodeManager.CreateNode(kind, subtype)
                    ?? throw new InvalidDataException($"There is no node of kind {kind} and subtype {subtype}.");
                // Set before the child's own Exchange, which passes the Owner on to the
                // grandchildren in the same way.
                child.Owner = Owner;
                AddChild(child);
            }
            Childs[i].Exchange(below);
        }
    }
}
