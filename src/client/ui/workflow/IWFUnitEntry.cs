namespace UIWF;

/// <summary>The input of a step in a work flow.</summary>
public interface IWFUnitEntry
{
    /// <summary>The step's action in one run.</summary>
    Func<bool>? ActionRunning { get; set; }

    IWFUnitEntry? NextUnit { get; }

    /// <summary>Registers a previous step, and stores if it has finished.</summary>
    void SetFlagBit(IWFUnitWayOut unit);

    bool IsOriginUnit();

    void Reset();
}
