namespace Mirad;

/// <summary>A tween of a position.</summary>
public abstract class TweenPlace : TweenVector
{
    private const float Rise = 10f;

    /// <summary>
    /// 1 rises a little from the current position, 2 from height 0, each time that the tween is enabled. Both only change the height.
    /// </summary>
    public int type;

    protected override void OnEnabled()
    {
        if (type is not (1 or 2) || IsInterrupted && value == Known) return;
        var here = value;
        from = new(here.x, type == 1 ? here.y : 0f, here.z);
        to = from + new Vector3(0f, Rise, 0f);
    }

    protected override Vector3 EndFor(Vector3 target) => type == 0 ? target : new(value.x, target.y, target.z);
}
