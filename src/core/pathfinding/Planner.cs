namespace Trevan;

/// <summary>A search that can be spread over several calls.</summary>
public abstract class Planner
{
    public enum ePlanStatus { kInvalid = -1, kPlanning, kPlanSucceeded, kPlanFailed }

    protected ePlanStatus m_planStatus = ePlanStatus.kInvalid;
    protected int m_maxNumberOfNodes;
    protected IPlanningWorld? m_world;

    public IPlanningWorld? World => m_world;

    public virtual void Setup(int maxNumberOfNodes) => m_maxNumberOfNodes = maxNumberOfNodes;

    public virtual void Start(IPlanningWorld world) => m_world = world;

    /// <summary>Continues the search for at most this many steps and returns their number.</summary>
    public virtual int Update(int numCyclesToConsume) => 0;

    public bool HasPlanSucceeded() => m_planStatus == ePlanStatus.kPlanSucceeded;
    public bool HasPlanFailed() => m_planStatus == ePlanStatus.kPlanFailed;
    public bool HasPlanCompleted() => HasPlanSucceeded() || HasPlanFailed();
}
