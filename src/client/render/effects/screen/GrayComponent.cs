namespace VisualEffect.PostProcessing;

/// <summary>Gradually removes the colours from the picture, or restores them.</summary>
public sealed class GrayComponent : PostProcessingComponentRenderTexture<GrayModel>
{
    private static readonly int s_amount = Shader.PropertyId("_GrayTime");

    private float m_time;

    private ref GrayModel.Settings Settings => ref model.m_Settings;

    /// <param name="speed">The change of saturation per second; below 0 the colours come back.</param>
    public void SetGraySpeed(float speed) => (Settings.graySpeed, m_time) = (speed, speed > 0 ? 0 : 1);

    public override void Enable(bool enable)
    {
        base.Enable(enable);
        if (enable) m_time = 0;
    }

    public override void OnUpdate(float dt) => m_time = Math.Clamp(m_time + Settings.graySpeed * dt, 0, 1);

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.EnableKeyword("USE_GRAYSCALE");
        uberMaterial.Set(s_amount, m_time);
    }
}
