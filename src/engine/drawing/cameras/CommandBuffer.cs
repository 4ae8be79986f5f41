namespace Mirad.Engine;

/// <summary>The points in a camera's rendering at which command buffers run.</summary>
public enum CameraEvent { BeforeImageEffects, AfterEverything }

/// <summary>Copies that a camera repeats whenever it renders. A null target means the camera's image.</summary>
public sealed class CommandBuffer(string name)
{
    private readonly List<(Texture Source, RenderTexture? Target, Material? Material, int Pass)> _copies = [];

    public string Name => name;

    /// <inheritdoc cref="Painter.Copy"/>
    public void Copy(Texture source, RenderTexture? target = null, Material? material = null, int pass = -1) =>
        _copies.Add((source, target, material, pass));

    public void Clear() => _copies.Clear();

    internal void Run(RenderTexture? picture)
    {
        foreach (var (source, target, material, pass) in _copies) Painter.Copy(source, target != null ? target : picture, material, pass);
    }
}
