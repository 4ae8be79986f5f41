namespace Mirad;

/// <summary>Scales an object designed for 16:9 to a wider screen, also when the window is resized.</summary>
public abstract class WideScreenAdapter : Behaviour
{
    private float _appliedWidth = 1;

    /// <summary>How many times wider than 16:9 the screen is; 1 for all others.</summary>
    protected virtual float Width => UIManager.Instance.WideScreenFactor;

    protected override void OnCreated() => UpdateWidth();

    protected override void OnFrame() => UpdateWidth();

    /// <summary>Rescales from the old width factor to the new one. Initially the factor is 1.</summary>
    protected abstract void Fit(float from, float to);

    private void UpdateWidth()
    {
        var width = Width;
        if (width == _appliedWidth) return;
        Fit(_appliedWidth, width);
        _appliedWidth = width;
    }
}
