namespace Mirad;

/// <summary>Moves an object straight ahead, to compare a speed with a walking animation.</summary>
public sealed class DebugMoveSpeed : Behaviour
{
    public GameObject? target;

    /// <summary>In centimetres per second.</summary>
    public float walkspeed = 300, runspeed = 500;

    public bool m_walk, m_run;

    protected override void OnFrame()
    {
        if (target == null) return;
        var speed = (m_walk ? walkspeed : 0) + (m_run ? runspeed : 0);
        target.Transform.Position += target.Transform.Forward * (speed / 100 * Clock.Delta);
    }
}
