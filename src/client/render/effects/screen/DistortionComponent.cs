/*
 * Gives the compose material a mask of the chosen layers and a noise texture that drifts with
 * time. Prepare draws those layers into a rented texture, using the scene's depth, and passes it
 * on with the noise, while OnUpdate advances the drift. The mask is still needed when the compose
 * pass is drawn, so Release has to come after that.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The picture shimmers where objects of certain layers are, like hot air.</summary>
public sealed class DistortionComponent : PostProcessingComponentRenderTexture<DistortionModel>
{
    private const float SecondsOfADrift = 20;

    private static readonly int s_length = Shader.PropertyId("_DistortionLength"), s_place = Shader.PropertyId("_DistortionUVFactor"),
        s_mask = Shader.PropertyId("_DistortionMask"), s_noise = Shader.PropertyId("_DistortionNoise");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[DistortionRenderCamera]");
    private Texture2D? texture;
    private float time;

    private ref DistortionModel.Settings Settings => ref model.m_Settings;

    public void Set(float distortionXLength, float distortionYLength, int layerMask) =>
        (Settings.distortionLength, Settings.cullingMask) = (new(distortionXLength, distortionYLength), layerMask);

    public override void OnUpdate(float dt) => time += dt;

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        if (texture == null) texture = TextureLoader.SyncloadTexture("Textures/png/noise_1", AssetsUtils.m_extPng);
        // Without the noise the keyword stays off and this effect isn't drawn; the next Prepare
        // tries to load it again.
        if (texture == null) return;
        texture.Wrap = TextureWrap.Repeat;
        var mask = _passes.Rent(source.Width, source.Height);
        _camera.Draw(camera, Settings.cullingMask, mask, source);
        uberMaterial.EnableKeyword("USE_DISTORTION");
        uberMaterial.Set(s_length, new Vector4(Settings.distortionLength.x, Settings.distortionLength.y, 0, 0));
        // Moves by distortionFactor every 20 seconds: a factor of 2 gives 0.5 after 5 seconds. The
        // value keeps growing, so the noise has to repeat.
        uberMaterial.Set(s_place, new Vector4(Settings.distortionFactor.x, Settings.distortionFactor.y, 0, 0) * (time / SecondsOfADrift));
        uberMaterial.Set(s_mask, mask);
        uberMaterial.Set(s_noise, texture);
    }

    public override void Release() => _passes.Release();
}
