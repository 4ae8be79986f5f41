namespace GBUI;

/// <summary>Hands an alpha to a listener, in every frame from its start on.</summary>
public sealed class UIAlpha : UIFloatAnim
{
    public Color mColor = Color.White;

    public Action<float>? ActionProp { private get; set; }

    protected override void OnFirstFrame() => OrgainValue = mColor.a;

    protected override void Apply(float value) => ActionProp?.Invoke(value);
}
