namespace GBUI;

/// <summary>Hands a colour to a listener; the last one only once.</summary>
public sealed class UIColor : UIColorAnim
{
    /// <summary>The listener has not been given the last colour yet.</summary>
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
