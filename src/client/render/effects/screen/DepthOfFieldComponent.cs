using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>Blurs everything except what is at a certain distance.</summary>
public sealed class DepthOfFieldComponent : PostProcessingComponentRenderTexture<DepthOfFieldModel>
{
    private const int DepthBits = 24;

    private static readonly int s_soft = Shader.PropertyId("_DofSampler"), s_depth = Shader.PropertyId("_DofDepthSampler"),
        s_intensity = Shader.PropertyId("_DofInstensity"), s_distance = Shader.PropertyId("_DofFocusDistance"),
        s_range = Shader.PropertyId("_DofRange"), s_planes = Shader.PropertyId("_DofPlanes");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[RenderDepthCamera]");
    private VisualEffectAction? endCall;

    private ref DepthOfFieldModel.Settings Settings => ref model.m_Settings;

    /// <param name="focusDistance">The distance at which things are sharp, in metres.</param>
    /// <param name="range">How far from the focus things are still sharp, in metres.</param>
    /// <param name="endCall">Called after the next frame has been drawn.</param>
    public void Set(float piexlOffset, int sampleLevel, float focusDistance, float range, float intensify, VisualEffectAction? endCall = null)
    {
        (Settings.pixelOffset, Settings.downSampeLevel, this.endCall) = (piexlOffset, sampleLevel, endCall);
        (Settings.dofFocusDistance, Settings.dofRange, Settings.dofIntensity) = (focusDistance, range, intensify);
    }

    /// <summary>The depth texture; valid until the frame is drawn. Null without the shader for it.</summary>
    public RenderTexture? RenderDepth(int sceneWidth, int sceneHeight, Camera mainCamera)
    {
        if (MaterialManager.Instance.GenerateShader(MaterialManager.ShaderDepth) is not { } depthShader) return null;
        var depthBuffer = _passes.Rent(sceneWidth, sceneHeight, DepthBits);
        var own = _camera.CopyOf(mainCamera);
        (own.Target, own.Background, own.ClearFlags) = (depthBuffer, Color.White, ClearFlags.Color);
        own.RenderWith(depthShader, ShadowDepthConfig.OpaqueObjectTag);
        own.Target = null;
        return depthBuffer;
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        if (RenderDepth(source.Width, source.Height, camera) is not { } depth) return;

        uberMaterial.EnableKeyword(MaterialManager.DofFocusKeyWords);
        uberMaterial.Set(s_soft, _passes.Blur(_passes.DownSample(source, Settings.downSampeLevel), null, Settings.pixelOffset));
        uberMaterial.Set(s_depth, depth);
        uberMaterial.Set(s_intensity, Settings.dofIntensity);
        uberMaterial.Set(s_distance, Settings.dofFocusDistance);
        uberMaterial.Set(s_range, Settings.dofRange);
        uberMaterial.Set(s_planes, new Vector4(camera.Near, camera.Far, 0, 0));
    }

    public override void Release()
    {
        _passes.Release();
        CallOnce(ref endCall);
    }
}
