/*
 * Blurs the source picture in place, so the compose material isn't touched. The model's type
 * chooses the way: Blur runs repeated rounds on a quarter-size picture, the other types go through
 * BlurPasses.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Softens the whole picture.</summary>
public sealed class BlurComponent : PostProcessingComponent<BlurModel>
{
    private readonly BlurPasses _passes = new();

    public void Set(float pixelOffset, int downSampeLevel, BlurModel.BlurType type = BlurModel.BlurType.FakeGaussBlur5x5) =>
        (model.pixelOffset, model.downSampeLevel, model.type) = (pixelOffset, downSampeLevel, type);

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        if (model.type == BlurModel.BlurType.Blur) BlurInRounds(source);
        else _passes.Blur(_passes.DownSample(source, model.downSampeLevel), source, model.pixelOffset,
            wide: model.type == BlurModel.BlurType.GaussBlur5x5);
    }

    private void BlurInRounds(RenderTexture source)
    {
        var (soft, spare) = (Quarter(), Quarter());
        GraphicsUtils.DownSampleFourTapCone(source, soft);
        // Here the level counts rounds rather than halvings. The two pictures swap after each, so
        // soft holds the newest result; with 0 rounds it is just the reduced source.
        for (int round = 0; round < model.downSampeLevel; round++)
        {
            GraphicsUtils.FourTapCone(soft, spare, round, model.pixelOffset);
            (soft, spare) = (spare, soft);
        }
        Painter.Copy(soft, source);

        RenderTexture Quarter() => _passes.Rent(source.Width / 4, source.Height / 4, 0, RenderFormat.HalfFloat);
    }

    public override void Release() => _passes.Release();
}
