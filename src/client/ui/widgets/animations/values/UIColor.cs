namespace GBUI;

/// <summary>Hands a colour to a listener; the last one only once.</summary>
public sealed class UIColor : UIColorAnim
{
    /// <summary>The last colour is still owed.</summary>
    private bool mControl = true;

    public Action<Color>? ActionProp { private get; set; }

    protected override void Apply(Color value) => ActionProp?.Invoke(value);

    protected override void Show(Color value)
    {
        var runs = AnimStateProp != eUIAnimState.Over;
        if (runs || mControl) Apply(value);
        mControl = runs;
    }
}
