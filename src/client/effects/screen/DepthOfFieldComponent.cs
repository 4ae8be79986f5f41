/*
 * Renders the scene's depth with a second camera, blurs a smaller copy of the frame, and gives
 * both to the compose material along with the focus values. Set only stores numbers, which Prepare
 * reads when the effect gets its turn in a frame. The rented textures must last until the final
 * copy, so Release is called after it.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>Only what lies at one distance is sharp.</summary>
public sealed class DepthOfFieldComponent : PostProcessingComponentBase
{
    private const int DepthBits = 24;

    private static readonly int s_soft = Shader.PropertyId("_DofSampler"), s_depth = Shader.PropertyId("_DofDepthSampler"),
        s_intensity = Shader.PropertyId("_DofInstensity"), s_distance = Shader.PropertyId("_DofFocusDistance"), s_range = Shader.PropertyId("_DofRange");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[RenderDepthCamera]");
    private float _pixelOffset = 1, _distance = 10, _range, _intensity = 1;
    private int _level = 2;

    /// <param name="distance">Of what is sharp, in metres.</param>
    /// <param name="range">How far from there things still are.</param>
    public void Set(float pixelOffset, int sampleLevel, float distance, float range, float intensity) =>
        (_pixelOffset, _level, _distance, _range, _intensity) = (pixelOffset, sampleLevel, distance, range, intensity);

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        // Leaves before the keyword is set, so without the shader this effect adds nothing to the
        // composed frame.
        if (MaterialManager.Instance.GenerateShader(MaterialManager.ShaderDepth) is not { } shader) return;
        var depth = _passes.Rent(source.Width, source.Height, DepthBits);
        // CopyOf takes over the main camera's settings anew each time, so target, background and
        // clear flags have to be set after it.
        var own = _camera.CopyOf(camera);
        (own.Target, own.Background, own.ClearFlags) = (depth, Color.White, ClearFlags.Color);
        own.RenderWith(shader, "RenderType");
        // The camera lives on after this frame while the depth texture is given back, so it must
        // not keep it as its target.
        own.Target = null;

        compose.EnableKeyword(MaterialManager.DofFocusKeyWords);
        compose.Set(s_soft, _passes.Blur(_passes.HalfSize(source, _level), _pixelOffset));
        compose.Set(s_depth, depth);
        compose.Set(s_intensity, _intensity);
        compose.Set(s_distance, _distance);
        compose.Set(s_range, _range);
    }

    public override void Release() => _passes.Release();
}
