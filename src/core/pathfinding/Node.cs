using System.Globalization;

namespace Trevan;

/// <summary>The state of a graph node within a search.</summary>
public sealed class Node : IHeapItem<Node>
{
    public enum eState { kUnvisited, kOpen, kClosed, kBlocked }

    public const int kInvalidIndex = -1;

    /// <summary>Cost so far plus heuristic.</summary>
    public float F { get; internal set; }

    public float G { get; internal set; }
    public float H { get; internal set; }
    public eState State { get; internal set; }
    public Node? Parent { get; internal set; }

    /// <summary>The node's index in the graph.</summary>
    public int Index { get; private set; }

    internal int HeapIndex { get; set; } = -1;

    /// <summary>The last search that visited the node.</summary>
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
