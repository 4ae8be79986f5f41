using Mirad.Engine;
using Mirad.Maths;

namespace Trevan;

/// <summary>An A* search. Its memory is reused from one search to the next.</summary>
public sealed class AStarPlanner : Planner
{
    /// <summary>The weight of a step's cost relative to the heuristic.</summary>
    public const float StepWeight = 4f;

    private readonly ReachedGoalNode_SuccessCondition m_reachedGoalNodeSuccessCondition = new();
    private readonly List<Node> m_solution = new(32);
    private BinaryHeap<OpenEntry> m_openNodes = new();
    private NodePool m_nodePool = new(1, 0);

    // Indexed by the world's node index, and never cleared: an entry is valid if its node still has that index in this search.
    private Node?[] m_expandedNodes = [];
    private int _search;
    private int[] m_neighborsPerFrameCache = [];
    private Node? m_startNode;
    private Node? m_goalNode;
    private int m_openNodesMaxCount = 600;

    /// <summary>Called for every new node with true if it comes from the pool unused.</summary>
    public static Action<bool>? delegateAssert;

    /// <summary>Called with the position of every visited grid cell while <see cref="debug"/> is on.</summary>
    public static Action<Vector2>? debugAddPoint;

    public bool debug { get; set; }

    /// <summary>True if dynamic obstacles count.</summary>
    public bool CheckDynamic { get; set; } = true;

    /// <summary>The route, from the goal back to the start.</summary>
    public IReadOnlyList<Node> Solution => m_solution;

    /// <summary>How many more nodes a search may visit.</summary>
    public int GetAvailableSearchNodeCount() => m_nodePool.AvailableCount;

    public int GetExpandedNodeCount() => m_nodePool.ActiveCount;

    /// <summary>How many nodes the next <see cref="Setup"/> allocates in advance.</summary>
    public void SetDefaultOpenNodesMaxCount(int count) => m_openNodesMaxCount = count;

    public static Vector2 ToVector2_XOZ(Vector3 point) => new(point.x, point.z);

    public override void Setup(int maxNumberOfNodes)
    {
        base.Setup(maxNumberOfNodes);
        m_openNodes = new() { Capacity = maxNumberOfNodes };
        m_nodePool = new(maxNumberOfNodes, m_openNodesMaxCount);
        m_expandedNodes = [];
    }

    public void StartANewPlan(int startNodeIndex, int goalNodeIndex)
    {
        if (startNodeIndex == Node.kInvalidIndex || goalNodeIndex == Node.kInvalidIndex)
        {
            m_planStatus = ePlanStatus.kPlanFailed;
            return;
        }
        var world = m_world ?? throw new InvalidOperationException("The planner has no world to plan in.");
        ClearLastSearch(world);

        m_startNode = GetNode(startNodeIndex);
        m_goalNode = GetNode(goalNodeIndex);
        m_reachedGoalNodeSuccessCondition.SetGoal(m_goalNode);
        m_startNode.G = 0f;
        m_startNode.F = m_startNode.H = world.GetHCost(startNodeIndex, goalNodeIndex);
        OpenNode(m_startNode);
        m_planStatus = ePlanStatus.kPlanning;
    }

    public override int Update(int numCyclesToConsume)
    {
        var cycles = 0;
        while (m_planStatus == ePlanStatus.kPlanning && cycles < numCyclesToConsume)
        {
            m_planStatus = RunSingleAStarCycle();
            cycles++;
        }
        return cycles;
    }

    private ePlanStatus RunSingleAStarCycle()
    {
        if (m_openNodes.Count == 0) return ePlanStatus.kPlanFailed;
        var current = m_openNodes.Remove().Node;
        if (debug && debugAddPoint is { } show && m_world is Grid grid)
            show(ToVector2_XOZ(grid.GetCellCenter(current.Index)));

        CloseNode(current);
        if (PlanSucceeded(current))
        {
            ConstructSolution();
            return ePlanStatus.kPlanSucceeded;
        }
        return PlanFailed() ? OutOfNodes() : VisitNeighbors(current, m_world!);
    }

    private ePlanStatus VisitNeighbors(Node current, IPlanningWorld world)
    {
        var count = world.GetNeighbors(current.Index, ref m_neighborsPerFrameCache);
        for (var i = 0; i < count; i++)
        {
            if (m_neighborsPerFrameCache[i] == Node.kInvalidIndex) continue;
            var node = GetNode(m_neighborsPerFrameCache[i]);
            if (PlanFailed()) return OutOfNodes();
            if (node.State == Node.eState.kUnvisited)
            {
                RecordParentNodeAndPathCosts(node, current, CostThrough(current, node));
                OpenNode(node);
            }
            else if (node.State == Node.eState.kOpen && CostThrough(current, node) is var cost && cost < node.G)
            {
                m_openNodes.Remove(new(node));
                RecordParentNodeAndPathCosts(node, current, cost);
                m_openNodes.Add(new(node));
            }
        }
        return ePlanStatus.kPlanning;
    }

    private float CostThrough(Node parent, Node node) => parent.G + StepWeight * m_world!.GetGCost(parent.Index, node.Index);

    private void RecordParentNodeAndPathCosts(Node node, Node parent, float cost)
    {
        node.G = cost;
        // The heuristic doesn't change during a search, so it is computed once per node.
        if (node.H == float.MaxValue) node.H = m_world!.GetHCost(node.Index, m_goalNode!.Index);
        node.F = node.G + node.H;
        node.Parent = parent;
    }

    // Also opens a blocked node: a character that stands in an obstacle has to get out of it.
    private void OpenNode(Node node)
    {
        node.State = Node.eState.kOpen;
        m_openNodes.Add(new(node));
    }

    private static void CloseNode(Node node) => node.State = Node.eState.kClosed;

    private bool PlanSucceeded(Node current) => m_reachedGoalNodeSuccessCondition.Evaluate(current);

    private bool PlanFailed() => m_nodePool.AvailableCount == 0;

    private Node GetNode(int index) => m_expandedNodes[index] is { } node && node.Search == _search && node.Index == index ? node : CreateNode(index);

    private Node CreateNode(int index)
    {
        var node = m_nodePool.Get().Item;
        delegateAssert?.Invoke(node.Search != _search);
        node.Reset(index, m_world!.IsNodeBlocked(index, CheckDynamic) ? Node.eState.kBlocked : Node.eState.kUnvisited);
        node.Search = _search;
        return m_expandedNodes[index] = node;
    }

    private void ClearLastSearch(IPlanningWorld world)
    {
        m_openNodes.Clear();
        m_solution.Clear();
        m_nodePool.Clear();
        _search++;
        if (m_expandedNodes.Length < world.GetNumNodes()) Array.Resize(ref m_expandedNodes, world.GetNumNodes());
        if (m_neighborsPerFrameCache.Length < world.GetMaxNeighborNumber())
            m_neighborsPerFrameCache = new int[world.GetMaxNeighborNumber()];
    }

    private void ConstructSolution()
    {
        for (var node = m_goalNode; node is not null; node = node.Parent) m_solution.Add(node);
    }

    private static ePlanStatus OutOfNodes()
    {
        Log.Warning("Pathplan failed because it reached the max node count.");
        return ePlanStatus.kPlanFailed;
    }

    // A struct that includes the cost, so that the heap compares without calls or access to the nodes.
    private readonly struct OpenEntry(Node node) : IHeapItem<OpenEntry>, IEquatable<OpenEntry>
    {
        public readonly Node Node = node;
        private readonly float _cost = node.F;

        int IHeapItem<OpenEntry>.HeapIndex { get => Node.HeapIndex; set => Node.HeapIndex = value; }

        public int CompareTo(OpenEntry other) => _cost < other._cost ? -1 : _cost > other._cost ? 1 : 0;

        public bool Equals(OpenEntry other) => Node == other.Node;
    }
}
