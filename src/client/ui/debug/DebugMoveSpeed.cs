namespace Mirad;

/// <summary>Drives a thing straight on, to compare a speed with the steps of an animation.</summary>
public sealed class DebugMoveSpeed : Behaviour
{
    public GameObject? target;

    /// <summary>In hundredths of a metre a second.</summary>
    public float walkspeed = 300, runspeed = 500;

    public bool m_walk, m_run;

    protected override void OnFrame()
    {
        if (target == null) return;
        var speed = (m_walk ? walkspeed : 0) + (m_run ? runspeed : 0);
        target.Transform.Position += target.Transform.Forward * (speed / 100 * Clock.Delta);
    }
}
