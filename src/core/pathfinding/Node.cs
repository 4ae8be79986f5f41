using System.Globalization;

namespace Trevan;

/// <summary>A node of the graph as one search sees it.</summary>
public sealed class Node : IHeapItem<Node>
{
    public enum eState { kUnvisited, kOpen, kClosed, kBlocked }

    public const int kInvalidIndex = -1;

    /// <summary>The cost so far and the estimate together.</summary>
    public float F { get; internal set; }

    public float G { get; internal set; }
    public float H { get; internal set; }
    public eState State { get; internal set; }
    public Node? Parent { get; internal set; }

    /// <summary>The node's place in the graph.</summary>
    public int Index { get; private set; }

    internal int HeapIndex { get; set; } = -1;

    /// <summary>The search that touched the node last.</summary>
    internal int Search { get; set; }

    int IHeapItem<Node>.HeapIndex { get => HeapIndex; set => HeapIndex = value; }

    public Node() => Reset(kInvalidIndex, eState.kUnvisited);

    public void Reset(int nodeIndex, eState state)
    {
        F = G = H = float.MaxValue;
        Parent = null;
        Index = nodeIndex;
        State = state;
    }

    public int CompareTo(Node? other) => other is null ? 1 : F < other.F ? -1 : F > other.F ? 1 : 0;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"Node:{F}");
}
