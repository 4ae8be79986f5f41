namespace Mirad;

/// <summary>Fits something that was made for 16:9 to a wider screen, and again when the window takes another shape.</summary>
public abstract class WideScreenAdapter : Behaviour
{
    private float _appliedWidth = 1;

    /// <summary>How many times wider than 16:9 the screen is; 1 for all others.</summary>
    protected virtual float Width => UIManager.Instance.WideScreenFactor;

    protected override void OnCreated() => UpdateWidth();

    protected override void OnFrame() => UpdateWidth();

    /// <summary>Goes from one width to another. What nobody has fitted yet has the width 1.</summary>
    protected abstract void Fit(float from, float to);

    private void UpdateWidth()
    {
        var width = Width;
        if (width == _appliedWidth) return;
        Fit(_appliedWidth, width);
        _appliedWidth = width;
    }
}
