namespace VisualEffect.PostProcessing;

/// <summary>Lets some layers shine beyond their edges.</summary>
public sealed class GlowComponent : PostProcessingComponentBase
{
    private static readonly int s_light = Shader.PropertyId("_CombineTex");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[GrowRenderCamera]");
    private float _intensity = 0.5f, _pixelOffset = 1;
    private int _iterations = 2, _layers;
    private bool _halves;

    public override bool active => enabled && _intensity > 0;

    /// <param name="layers">A bit for each layer that shines.</param>
    public void Set(float intensity, float pixelOffset, int iterations, bool downSample, int layers) =>
        (_intensity, _pixelOffset, _iterations, _halves, _layers) = (intensity, pixelOffset, iterations, downSample, layers);

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        var light = _passes.Rent(source.Width, source.Height);
        _camera.Draw(camera, _layers, light, source);
        if (_halves) light = _passes.HalfSize(light);
        for (var i = 0; i < _iterations; i++) light = _passes.Blur(_passes.HalfSize(light), _pixelOffset, _intensity);
        compose.EnableKeyword("USE_COMBINE_TEX");
        compose.Set(s_light, light);
    }

    public override void Release() => _passes.Release();
}
