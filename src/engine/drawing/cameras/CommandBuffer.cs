namespace Mirad.Engine;

/// <summary>The moments of a camera's turn at which somebody else may draw.</summary>
public enum CameraEvent { BeforeImageEffects, AfterEverything }

/// <summary>Flat draws that a camera repeats in each of its turns. A null target is the picture that it is making.</summary>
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
