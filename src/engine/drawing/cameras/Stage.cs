namespace Mirad.Engine;

/// <summary>The cameras, lights and sound listeners of a world, and all visuals by layer.</summary>
internal sealed class Stage
{
    private readonly List<Visual>[] _layers = [.. Enumerable.Range(0, 32).Select(_ => new List<Visual>())];

    public static Stage Current => World.Current.Stage;

    /// <summary>Enabled cameras. Sorted by depth once a frame.</summary>
    public List<Camera> Cameras { get; } = [];

    public List<Light> Lights { get; } = [];

    public List<SoundListener> Listeners { get; } = [];

    public List<SoundSource> Sources { get; } = [];

    /// <summary>Renderers with visibility listeners.</summary>
    public List<Renderer> Watched { get; } = [];

    public List<Visual> On(int layer) => _layers[layer];

    public void Add(Visual visual, int layer)
    {
        visual.ListIndex = _layers[layer].Count;
        _layers[layer].Add(visual);
    }

    public void Remove(Visual visual, int layer)
    {
        var list = _layers[layer];
        var last = list[^1];
        list[visual.ListIndex] = last;
        last.ListIndex = visual.ListIndex;
        list.RemoveAt(list.Count - 1);
        visual.ListIndex = -1;
    }
}
