/*
 * Keeps a number between two limits and shows it as the anchors of a handle and a fill. A drag
 * arrives in MoveTo as a fraction of the track, NormalizedValue converts it to the range, and the
 * Value setter rounds, clamps, redraws and raises Changed.
 */
namespace Mirad.Engine;

/// <summary>Selects a number within a range.</summary>
public class Slider() : SlidingControl(vertical: false)
{
    private float _min;
    private float _max = 1;
    private float _value;
    private bool _wholeNumbers;
    private RectTransform? _fill;

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            Value = _value;
            // Needed even if the value stays: with 5 in 0 to 10, a Max of 20 changes no value, yet
            // the handle has to go from 0.5 to 0.25. The Max setter does the same.
            Show();
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Value = _value;
            Show();
        }
    }

    public float Value
    {
        get => _value;
        set
        {
            // The limits may be reversed, and Math.Clamp throws if its lower bound exceeds the
            // upper. Halves round to the even number, 2.5 to 2.
            value = Math.Clamp(_wholeNumbers ? MathF.Round(value) : value, Math.Min(_min, _max), Math.Max(_min, _max));
            if (_value == value) return;
            _value = value;
            Show();
            Changed.Invoke(value);
        }
    }

    /// <summary>0 at the smallest value, 1 at the largest.</summary>
    [NotData]
    public float NormalizedValue
    {
        // An empty range would divide by zero. Reversed limits work: 2.5 between 10 and 0 gives
        // 0.75.
        get => _max == _min ? 0 : (_value - _min) / (_max - _min);
        set => Value = Numbers.Lerp(_min, _max, value);
    }

    public bool WholeNumbers
    {
        get => _wholeNumbers;
        set
        {
            _wholeNumbers = value;
            Value = _value;
        }
    }

    /// <summary>Stretched from the start of its parent to the value. Defaults to the child "Fill".</summary>
    public RectTransform? Fill
    {
        get => _fill;
        set
        {
            _fill = value;
            Show();
        }
    }

    /// <summary>
    /// Without a handle, the fill's parent serves as the track.
    /// </summary>
    protected override RectTransform? Moved => Handle != null ? Handle : _fill;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (_fill == null) _fill = Transform.Find("Fill") as RectTransform;
    }

    protected override void MoveTo(float position) => NormalizedValue = Numbers.Clamp01(position);

    protected override void Show()
    {
        var position = NormalizedValue;
        var end = Vertical ? new Vector2(1, position) : new Vector2(position, 1);
        if (_fill != null)
        {
            _fill.AnchorMin = Vector2.Zero;
            _fill.AnchorMax = end;
        }
        if (Handle is not { } handle || handle == null) return;
        // Both anchors meet along the track and span it crosswise: a horizontal 0.25 gives (0.25,
        // 0) and (0.25, 1).
        handle.AnchorMin = Vertical ? new Vector2(0, position) : new Vector2(position, 0);
        handle.AnchorMax = end;
    }
}
