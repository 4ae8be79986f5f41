/*
 * Holds the list of line ids it is given; the state and the three steps go through Unbuilt.Report.
 */
namespace Mirad;

/// <summary>
/// Apart from Null, each value is its own bit.
/// </summary>
public enum TaskActionState { Null = 0, Ready = 1, Doing = 2, Finish = 4, Exception = 8 }

/// <summary>Shows a dialogue, one line after another.</summary>
public partial class DialogueAction(List<int> lines)
{
    public List<int> Lines { get; } = lines;
    public TaskActionState State => Unbuilt.Report<TaskActionState>();
    public void Enter() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void Exit() => Unbuilt.Report();
}
