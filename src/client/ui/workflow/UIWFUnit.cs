/*
 * Links steps into a graph in which each step keeps a finished flag for each of its predecessors.
 * LinkUnitEntry registers a step with its successor, and Run acts only when no flag is false.
 */
namespace UIWF;

public enum eWFUnitState { NotReady, Ready, Start, Flying, Over, Pausing }

public enum eWFUnitAtt { Block, CouldBePass }

/// <summary>A step of a work flow. It runs after all previous steps have finished, until it has finished itself.</summary>
public class UIWFUnit : IWFUnitEntry, IWFUnitWayOut
{
    private readonly Dictionary<IWFUnitWayOut, bool> mStartRunFlagBits = [];

    protected UIWFUnit() { }

    public Func<bool>? ActionRunning { get; set; }
    public Func<bool>? ActionFinishJudge { get; set; }
    public IWFUnitEntry? NextUnit { get; private set; }
    public eWFUnitState WFUnitState { get; protected set; }
    public eWFUnitAtt WFUnitAtt { get; protected set; }
    public uint ID { get; protected set; }

    /// <summary>
    /// Also true without predecessors, so an origin step can run at once.
    /// </summary>
    public virtual bool IsEverythingOK() => !mStartRunFlagBits.ContainsValue(false);

    public bool IsOriginUnit() => mStartRunFlagBits.Count == 0;

    /// <summary>
    /// Stores the state at the time of this call; another call for the same step overwrites it.
    /// </summary>
    public void SetFlagBit(IWFUnitWayOut unit) => mStartRunFlagBits[unit] = HasFinished(unit);

    public void LinkUnitEntry(IWFUnitEntry next)
    {
        NextUnit = next;
        next.SetFlagBit(this);
    }

    /// <summary>
    /// A finished step returns true without repeating its action; a missing action counts as false.
    /// </summary>
    public bool Run() => IsEverythingOK() && (HasFinished(this) || ActionRunning?.Invoke() == true);

    public virtual void Reset() { }

    internal static bool HasFinished(IWFUnitWayOut unit) => unit.ActionFinishJudge?.Invoke() == true;
}
