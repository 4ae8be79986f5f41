namespace Mirad;

/// <summary>A text that rises, fades and then destroys its object.</summary>
public sealed class UIFloatText : Behaviour
{
    private const int RisePerFrame = 3;

    public int uplength = 100;

    /// <summary>Seconds until it has faded out.</summary>
    public float time = 1;

    private int totleLength;
    private float _age;

    public void setText(string str) => LuaCallCS.SetText(Get<Text>(), str);

    protected override void OnFrame()
    {
        _age += Clock.UnscaledDelta;
        if (Get<Text>() is { } text) text.Tint = Color.White with { a = _age < time ? 1 - _age / time : 0 };
        Transform.LocalPosition += Vector3.Up * RisePerFrame;
        totleLength += RisePerFrame;
        if (totleLength >= uplength) Destroy(GameObject);
    }
}
