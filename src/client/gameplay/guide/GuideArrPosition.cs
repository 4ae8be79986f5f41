namespace Mirad;

/// <summary>Moves a speech bubble back and forth between two local points.</summary>
public sealed class GuideArrPosition : Behaviour
{
    public bool stop;

    /// <summary>Movements per second.</summary>
    public float speed = 1;

    private float _ways;

    public Vector3 from { get; set; }
    public Vector3 to { get; set; }

    public void Begin() => stop = false;

    protected override void OnDisabled() => stop = true;

    protected override void OnFrame()
    {
        if (stop || from == Vector3.Zero || to == Vector3.Zero || from == to) return;
        _ways = Numbers.Repeat(_ways + speed * Clock.Delta, 2);
        Transform.LocalPosition = Vector3.Lerp(from, to, Numbers.PingPong(_ways, 1));
    }
}
