/*
 * Overwrites the source picture with a blurred version and doesn't use uberMaterial. The type
 * chooses between repeated four-tap rounds at quarter size and one horizontal and one vertical
 * pass after downsampling. Temporary textures stay rented until Release.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Blurs the whole picture.</summary>
public sealed class BlurComponent : PostProcessingComponentRenderTexture<BlurModel>
{
    private readonly BlurPasses _passes = new();

    private ref BlurModel.Settings Settings => ref model.m_Settings;

    public void Set(float pixelOffset, int downSampeLevel, BlurModel.BlurType type = BlurModel.BlurType.FakeGaussBlur5x5) =>
        (Settings.pixelOffset, Settings.downSampeLevel, Settings.type) = (pixelOffset, downSampeLevel, type);

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        if (Settings.type == BlurModel.BlurType.Blur) BlurInRounds(source);
        else _passes.Blur(_passes.DownSample(source, Settings.downSampeLevel), source, Settings.pixelOffset,
            wide: Settings.type == BlurModel.BlurType.GaussBlur5x5);
    }

    private void BlurInRounds(RenderTexture source)
    {
        var (soft, spare) = (Quarter(), Quarter());
        GraphicsUtils.DownSampleFourTapCone(source, soft);
        // Here the level counts rounds, not halvings; at 0 the picture is only shrunk and enlarged
        // again.
        for (var round = 0; round < Settings.downSampeLevel; round++)
        {
            GraphicsUtils.FourTapCone(soft, spare, round, Settings.pixelOffset);
            (soft, spare) = (spare, soft);
        }
        // The swap after each round leaves the newest result in soft, whether the number of rounds
        // is odd or even.
        Painter.Copy(soft, source);

        RenderTexture Quarter() => _passes.Rent(source.Width / 4, source.Height / 4, 0, RenderFormat.HalfFloat);
    }

    public override void Release() => _passes.Release();
}
