using Tamsik.Update.Manager;

namespace Tamsik.UpdateForm.Center;

/// <summary>Ticks the update each frame and aborts it when the program quits.</summary>
public sealed class RootScript : Behaviour
{
    public static Action? UpdateEventLisenter { get; set; }

    protected override void OnFrame() => UpdateEventLisenter?.Invoke();

    protected override void OnQuit() => UpdateManager.Instance.AbortFlows();
}
