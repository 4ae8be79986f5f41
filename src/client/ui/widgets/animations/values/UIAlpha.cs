namespace GBUI;

/// <summary>Passes an alpha to a listener in every frame.</summary>
public sealed class UIAlpha : UIFloatAnim
{
    public Color mColor = Color.White;

    private Action<float>? mAction;

    public Action<float>? ActionProp { set => mAction = value; }

    protected override void OnFirstFrame() => OrgainValue = mColor.a;

    protected override void Apply(float value) => mAction?.Invoke(value);
}
