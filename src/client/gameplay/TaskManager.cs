namespace Mirad;

/// <summary>Carries out the current task step by step.</summary>
public partial class TaskManager : Singleton<TaskManager>
{
    public override void Initialize() => Unbuilt.Report();
}
