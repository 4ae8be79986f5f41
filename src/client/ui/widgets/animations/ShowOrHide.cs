namespace Mirad;

/// <summary>Fades the images and texts below its object in or out, and deactivates the object at the end of a fade-out.</summary>
public sealed class ShowOrHide : Behaviour
{
    /// <summary>The alpha when faded out.</summary>
    public float endValue;

    /// <summary>The graphics with their original colours.</summary>
    private readonly List<(Graphic Graphic, Color Own)> _graphics = [];
    private float showTime, goneTime;
    private bool running, m_show;

    /// <param name="dtime">In seconds.</param>
    public void Show(bool show, float dtime)
    {
        _graphics.RemoveAll(known => known.Graphic == null);
        foreach (var graphic in GetAllInChildren<Graphic>(true))
            if (graphic is Image or Text && !_graphics.Exists(known => known.Graphic == graphic))
                _graphics.Add((graphic, graphic.Color));
        (m_show, showTime, running) = (show, dtime, true);
        if (!show) return;
        GameObject.SetActive(true);
        Paint(0);
    }

    protected override void OnFrame()
    {
        if (!running) return;
        goneTime += Clock.Delta;
        running = goneTime < showTime;
        var progress = running ? goneTime / showTime : 1;
        Paint(m_show ? progress : 1 - progress);
        if (running) return;
        goneTime = 0;
        GameObject.SetActive(m_show);
    }

    private void Paint(float strength)
    {
        foreach (var (graphic, own) in _graphics)
            if (graphic != null) graphic.Color = own with { a = Numbers.Lerp(endValue, own.a, strength) };
    }
}
