namespace Mirad;

/// <summary>Scrolls a label that is wider than its frame back and forth.</summary>
public sealed class TweenL2R : Behaviour
{
    private const int Pace = 2;
    private const float UnitsPerStep = 30;

    private RectTransform? parentRect, transRect;

    /// <summary>The speed in steps of <see cref="UnitsPerStep"/> units a second; negative to the left.</summary>
    private int add = -Pace;

    private bool _slides;

    /// <summary>Sets the label and its frame, which default to this object and its parent.</summary>
    public void SetUI(EngineObject? trans, EngineObject? parent)
    {
        if (trans == null || parent == null) return;
        transRect = LuaCallCS.GetTranformType(trans) as RectTransform;
        parentRect = LuaCallCS.GetTranformType(parent) as RectTransform;
    }

    protected override void OnFirstFrame()
    {
        if (transRect == null) SetUI(Transform, Transform.Parent);
    }

    protected override void OnFrame()
    {
        if (parentRect == null || transRect == null) return;
        var hidden = transRect.SizeDelta.x - parentRect.Rect.Width;
        if (hidden < 0)
        {
            // A previous, longer text may have left the label partly outside.
            if (_slides) transRect.AnchoredPosition = transRect.AnchoredPosition with { x = 0 };
            _slides = false;
            return;
        }
        _slides = true;
        var x = transRect.AnchoredPosition.x + Clock.Delta * add * UnitsPerStep;
        if (x > 0 || x < -hidden) add = x < 0 ? Pace : -Pace;
        transRect.AnchoredPosition = transRect.AnchoredPosition with { x = Math.Clamp(x, -hidden, 0) };
    }
}
