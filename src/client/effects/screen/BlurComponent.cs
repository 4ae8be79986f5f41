namespace VisualEffect.PostProcessing;

/// <summary>Softens the whole picture.</summary>
public sealed class BlurComponent : PostProcessingComponentBase
{
    private readonly BlurPasses _passes = new();
    private float _pixelOffset = 1;
    private int _level = 2;

    /// <param name="downSampeLevel">How often the picture is halved first; more is softer, and faster.</param>
    public void Set(float pixelOffset, int downSampeLevel) => (_pixelOffset, _level) = (pixelOffset, downSampeLevel);

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        var soft = _passes.Blur(_passes.HalfSize(source, _level), _pixelOffset);
        Painter.Copy(soft, source);
    }

    public override void Release() => _passes.Release();
}
