namespace Mirad.Engine;

/// <summary>Draws the particles of the <see cref="ParticleSystem"/> on the same object.</summary>
public sealed class ParticleRenderer : Renderer
{
    internal ParticleCloud Cloud { get; } = new();

    public override Bounds Bounds => Cloud.Bounds;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        (Cloud.Material, Cloud.Properties) = (PartMaterial(0), Properties);
        Cloud.Draw(list, camera, order);
    }
}
