namespace Mirad.Engine;

/// <summary>Shows the visible part of a long content, and scrolls it when dragged.</summary>
public class Scrollbar() : SlidingControl(vertical: true)
{
    private float _value;
    private float _length = 0.2f;

    /// <summary>0 at the left or the bottom, 1 at the other end.</summary>
    public float Value
    {
        get => _value;
        set
        {
            value = Numbers.Clamp01(value);
            if (_value == value) return;
            _value = value;
            Show();
            Changed.Invoke(value);
        }
    }

    /// <summary>The handle's length as a fraction of the bar.</summary>
    public float Length
    {
        get => _length;
        set
        {
            value = Numbers.Clamp01(value);
            if (_length == value) return;
            _length = value;
            Show();
        }
    }

    // Centres the handle on the finger.
    protected override void MoveTo(float position)
    {
        if (_length < 1) Value = (position - _length / 2) / (1 - _length);
    }

    protected override void Show()
    {
        if (Handle is not { } handle || handle == null) return;
        var start = _value * (1 - _length);
        handle.AnchorMin = Vertical ? new Vector2(0, start) : new Vector2(start, 0);
        handle.AnchorMax = Vertical ? new Vector2(1, start + _length) : new Vector2(start + _length, 1);
    }
}
