using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>Stands on the main camera and draws its picture anew with all effects that are on. Without any it is off, and the camera draws straight to the window.</summary>
public sealed class PostProcessingBehaviour : Behaviour
{
    private readonly DepthOfFieldComponent m_depthOfField = new();
    private readonly RippleComponent m_ripple = new();
    private readonly BlurComponent m_blur = new();
    private readonly RadiaBlurComponent m_radiaBlur = new();
    private readonly MotionBlurComponent m_motionBlur = new();
    private readonly FadeComponent m_fade = new();
    private readonly ScreenComponent m_screen = new();
    private readonly GrayComponent m_gray = new();
    private readonly LUTColorCorrectionComponent m_lutColorCorrection = new();
    private readonly WiggleComponent m_wiggle = new();
    private readonly GlowComponent m_glow = new();
    private readonly DistortionComponent m_distortion = new();
    private readonly PostProcessingComponentBase[] m_components;
    private Camera? m_camera;
    private Material? m_composeMaterial;

    public PostProcessingBehaviour() => m_components =
    [
        m_depthOfField, m_ripple, m_blur, m_radiaBlur, m_motionBlur, m_fade, m_screen, m_gray, m_lutColorCorrection, m_wiggle, m_glow, m_distortion,
    ];

    /// <summary>Clears the picture first, for a camera that doesn't.</summary>
    public bool UseManualClear { get; set; }

    internal PostProcessingComponentBase? Find(CVisualEffectType type) => type switch
    {
        CVisualEffectType.Screen => m_screen,
        CVisualEffectType.Blur => m_blur,
        CVisualEffectType.GrayScale => m_gray,
        CVisualEffectType.ColorCorrection => m_lutColorCorrection,
        CVisualEffectType.RadiaBlur => m_radiaBlur,
        CVisualEffectType.Wiggle => m_wiggle,
        CVisualEffectType.DepthOfField => m_depthOfField,
        CVisualEffectType.MotionBlur => m_motionBlur,
        CVisualEffectType.SimgleDistortion => m_distortion,
        CVisualEffectType.Fade => m_fade,
        CVisualEffectType.Ripple => m_ripple,
        CVisualEffectType.Glow => m_glow,
        _ => null,
    };

    protected override void OnCreated()
    {
        m_camera = GameObject.Get<Camera>();
        m_composeMaterial = MaterialManager.Instance.Get("Carvane/PostProcessing/Compose");
    }

    protected override void OnFixedStep()
    {
        if (m_ripple.active) m_ripple.OnFixUpdate();
    }

    protected override void OnLateFrame()
    {
        bool any = false;
        foreach (var component in m_components)
        {
            if (component.active) component.OnUpdate(Clock.Delta);
            any |= component.active;
        }
        if (!any) Enabled = false;
    }

    protected override void OnDisabled()
    {
        foreach (var component in m_components) component.OnDisable();
    }

    protected override void OnBeforeRender()
    {
        if (UseManualClear && m_camera != null) Painter.Clear(RenderTexture.Active, true, true, m_camera.Background);
    }

    protected override void OnAfterRender(RenderTexture source, RenderTexture? target)
    {
        if (m_camera.OrNull() is not { } camera || m_composeMaterial.OrNull() is not { } compose)
        {
            Painter.Copy(source, target);
            return;
        }
        compose.ClearKeywords();
        // Those in a row need the same place in the material; the first that is on gets it.
        PrepareFirst(m_glow);
        PrepareFirst(m_depthOfField, m_ripple, m_radiaBlur, m_motionBlur);
        PrepareFirst(m_fade);
        PrepareFirst(m_lutColorCorrection, m_screen);
        PrepareFirst(m_wiggle, m_distortion);
        PrepareFirst(m_gray);
        PrepareFirst(m_blur);
        Painter.Copy(source, target, compose);
        foreach (var component in m_components) component.Release();

        void PrepareFirst(params ReadOnlySpan<PostProcessingComponentBase> rivals)
        {
            foreach (var component in rivals)
            {
                if (!component.active) continue;
                component.Prepare(source, compose, camera);
                return;
            }
        }
    }
}
