/*
 * Gives the ParticleCloud its material and properties anew at each draw, then lets it draw itself.
 */
namespace Mirad.Engine;

/// <summary>Draws the particles of the <see cref="ParticleSystem"/> on the same object. Defaults to an additive glow.</summary>
public sealed class ParticleRenderer : Renderer
{
    private static readonly int s_mainTexture = Shader.PropertyId("_MainTex");
    /// <summary>
    /// Shared by all renderers without a material of their own, and created at the first such draw.
    /// </summary>
    private static Material? s_plain;
    private readonly PropertyBlock _withGlow = new();

    internal ParticleCloud Cloud { get; } = new();

    public override Bounds Bounds => Cloud.Bounds;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        var material = PartMaterial(0) ?? (s_plain ??= new(Shader.Find("Carvane/VFX/VFX-Base")!));
        (Cloud.Material, Cloud.Properties) = (material, Properties);
        if (material.MainTexture == null && Properties?.Has(s_mainTexture) != true)
        {
            // The glow goes into a separate block, so that Properties doesn't gain a texture;
            // clearing drops what the previous draw left.
            _withGlow.Clear();
            if (Properties != null) _withGlow.Add(Properties);
            _withGlow.Set(s_mainTexture, StockTextures.Glow);
            Cloud.Properties = _withGlow;
        }
        Cloud.Draw(list, camera, order);
    }
}
