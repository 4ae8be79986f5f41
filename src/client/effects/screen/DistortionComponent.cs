/*
 * Draws the chosen layers into a mask and gives it to the compose material with a noise texture
 * and an offset that grows with time. OnUpdate advances that time, Prepare renders the mask and
 * fills in the material, and Release gives the mask back after the final copy.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The picture shimmers where things of some layers are, as behind hot air.</summary>
public sealed class DistortionComponent : PostProcessingComponentBase
{
    /// <summary>
    /// Offset per second: 0.1 / 20 is 0.005, so after 20 seconds both parts of s_place stand at
    /// 0.1.
    /// </summary>
    private const float Speed = 0.1f / 20;

    private static readonly int s_length = Shader.PropertyId("_DistortionLength"), s_place = Shader.PropertyId("_DistortionUVFactor"),
        s_mask = Shader.PropertyId("_DistortionMask"), s_noise = Shader.PropertyId("_DistortionNoise");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[DistortionRenderCamera]");
    private Texture2D? texture;
    private Vector4 _length = new(0.5f, 0.5f, 0, 0);
    private int _layers = LayerUtils.DistorionMask_Mask;
    private float time;

    public void Set(float distortionXLength, float distortionYLength, int layers) => (_length, _layers) = (new(distortionXLength, distortionYLength, 0, 0), layers);

    public override void OnUpdate(float dt) => time += dt;

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        // Loaded on first use and then kept. After a failed load the effect is left out of this
        // frame and the next Prepare tries again.
        if (texture == null) texture = TextureLoader.SyncloadTexture("Textures/png/noise_1", AssetsUtils.m_extPng);
        if (texture == null) return;
        var mask = _passes.Rent(source.Width, source.Height);
        _camera.Draw(camera, _layers, mask, source);
        compose.EnableKeyword("USE_DISTORTION");
        compose.Set(s_length, _length);
        compose.Set(s_place, new Vector4(time * Speed, time * Speed, 0, 0));
        compose.Set(s_mask, mask);
        compose.Set(s_noise, texture);
    }

    public override void Release() => _passes.Release();
}
