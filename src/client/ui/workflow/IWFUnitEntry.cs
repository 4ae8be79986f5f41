namespace UIWF;

/// <summary>The side by which a step of a work flow is entered.</summary>
public interface IWFUnitEntry
{
    /// <summary>The step's work for one run.</summary>
    Func<bool>? ActionRunning { get; set; }

    IWFUnitEntry? NextUnit { get; }

    /// <summary>Notes a step that comes before this one, and whether it has finished by now.</summary>
    void SetFlagBit(IWFUnitWayOut unit);

    bool IsOriginUnit();

    void Reset();
}
