namespace UIWF;

/// <summary>The side by which a step of a work flow is left.</summary>
public interface IWFUnitWayOut
{
    /// <summary>Tells whether the step has finished.</summary>
    Func<bool>? ActionFinishJudge { get; set; }

    void LinkUnitEntry(IWFUnitEntry next);

    bool Run();
}
