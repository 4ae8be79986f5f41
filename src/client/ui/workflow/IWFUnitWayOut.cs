namespace UIWF;

/// <summary>The output of a step in a work flow.</summary>
public interface IWFUnitWayOut
{
    /// <summary>Returns true if the step has finished.</summary>
    Func<bool>? ActionFinishJudge { get; set; }

    void LinkUnitEntry(IWFUnitEntry next);

    bool Run();
}
