namespace Mirad;

/// <summary>
/// A line that connects the rims of two moving nodes. Its picture is vertical and one metre long,
/// which is 360 canvas units.
/// </summary>
public sealed class FateLine : Behaviour
{
    public FateItem? _item1, _item2;

    /// <summary>Null until the first frame.</summary>
    private Vector3? originalScale;

    public void Init(FateItem? a, FateItem? b) => (_item1, _item2) = (a, b);

    public void Caculate()
    {
        if (_item1 == null || _item2 == null || originalScale is not { } original) return;
        var (from, to) = (_item1.GetPosition(), _item2.GetPosition());
        var along = (Vector3)((Vector2)(to - from)).Normalized;
        (from, to) = (from + along * _item1.GetRadius(), to - along * _item2.GetRadius());
        var length = ((Vector2)(to - from)).Length;
        var scale = Vector3.Scale(original, new Vector3(1, length, length));
        var turn = Quaternion.Euler(0, 0, MathF.Atan2(along.y, along.x) * Numbers.RadiansToDegrees + 90);
        // Only assigns values that have changed, since each change rebuilds the whole canvas.
        if (Transform.LocalScale != scale) Transform.LocalScale = scale;
        if (Transform.Position != (from + to) / 2) Transform.Position = (from + to) / 2;
        if (Transform.Rotation != turn) Transform.Rotation = turn;
    }

    protected override void OnFirstFrame() => originalScale = Transform.LocalScale;

    protected override void OnFrame() => Caculate();
}
