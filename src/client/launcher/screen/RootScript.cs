using Tamsik.Update.Manager;

namespace Tamsik.UpdateForm.Center;

/// <summary>Gives the update a call in each frame, and ends it with the program, where no launcher has made the host's object.</summary>
public sealed class RootScript : Behaviour
{
    public static Action? UpdateEventLisenter { get; set; }

    protected override void OnFrame() => UpdateEventLisenter?.Invoke();

    protected override void OnQuit() => UpdateManager.Instance.AbortFlows();
}
