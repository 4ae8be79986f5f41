namespace GBUI;

/// <summary>Passes a colour to a listener in every frame, and the last one only once.</summary>
public sealed class UIColor : UIColorAnim
{
    /// <summary>True until the last colour was passed.</summary>
    private bool mControl = true;
    private Action<Color>? mAction;

    public Action<Color>? ActionProp { set => mAction = value; }

    protected override void Apply(Color value) => mAction?.Invoke(value);

    protected override void Show(Color value)
    {
        var runs = AnimStateProp != eUIAnimState.Over;
        if (runs || mControl) Apply(value);
        mControl = runs;
    }
}
