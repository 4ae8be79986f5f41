namespace Mirad.Engine;

/// <summary>Draws an outline around letters and pictures.</summary>
public sealed class Outline : Shadow
{
    public override void Modify(CanvasMesh mesh)
    {
        // Eight copies: four leave gaps at the corners of thick strokes.
        float x = Distance.x, y = Distance.y, dx = x * 0.7f, dy = y * 0.7f;
        AddCopies(mesh, [new(x, 0), new(-x, 0), new(0, y), new(0, -y), new(dx, dy), new(-dx, dy), new(dx, -dy), new(-dx, -dy)]);
    }
}
