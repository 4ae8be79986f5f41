/*
 * Gives the compose material what it needs to trace each point back to the previous frame: the
 * last view-projection matrix, the inverse of the current one, and the depth. Prepare stores the
 * current matrix for the next frame, so it depends on being called once per drawn frame.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Blurs the picture along the camera's movement.</summary>
public sealed class MotionBlurComponent : PostProcessingComponentRenderTexture<MotionBlurModel>
{
    private const int DepthTexture = 1;

    private static readonly int s_before = Shader.PropertyId("_PrevViewProj"), s_now = Shader.PropertyId("_CurViewProjInv"),
        s_strength = Shader.PropertyId("_BlurStrength"), s_depth = Shader.PropertyId("_DepthTex");

    private Matrix4x4? m_preViewProj;

    public float blurStrength
    {
        get => (model != null ? model.settings : MotionBlurModel.defaultSettings)._blurStrength;
        set => model.OrNull()?.settings = new() { _blurStrength = value };
    }

    /// <summary>
    /// Combined with the other effects' flags into the camera's depth texture mode while this
    /// effect is active.
    /// </summary>
    public override int GetCameraFlags() => DepthTexture;

    // The view matrix from before a pause can't be used to measure the movement.
    public override void OnDisable() => m_preViewProj = null;

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        var now = camera.Projection * camera.View;
        uberMaterial.EnableKeyword("USE_MOTION_BLUR");
        // Without an earlier matrix both are the same, so the first frame shows no movement.
        uberMaterial.Set(s_before, m_preViewProj ?? now);
        uberMaterial.Set(s_now, now.Inverse);
        uberMaterial.Set(s_strength, blurStrength);
        uberMaterial.Set(s_depth, source.Depth);
        m_preViewProj = now;
    }
}
