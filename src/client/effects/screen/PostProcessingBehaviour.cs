/*
 * Owns the screen effects and merges those that are active into one final copy of the camera's
 * picture. Init must come first, as it gives the components their profile and fetches the two
 * compose materials. After that, each late frame updates the active effects, and each render lets
 * the chosen ones write into one material, copies the picture through it and releases their
 * textures. When no effect is active any more, the behaviour switches itself off.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>
/// Stands on the main camera and draws its picture anew with all effects that are on. Without any it is off, and the camera draws straight to
/// the window.
/// </summary>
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
    /// <summary>
    /// Decides who is initialised, updated and released. A new effect also needs an entry in Find
    /// and a place in a PrepareFirst call, or it can't be looked up or drawn. The order here sets
    /// the order of updates, not which rival wins.
    /// </summary>
    private readonly PostProcessingComponentBase[] m_components;
    private Camera? m_camera;
    private Material? m_composeMaterial, m_composeInstantMaterial;

    public PostProcessingBehaviour() => m_components =
    [
        m_depthOfField, m_ripple, m_blur, m_radiaBlur, m_motionBlur, m_fade, m_screen, m_gray, m_lutColorCorrection, m_wiggle, m_glow, m_distortion,
    ];

    public PostProcessingProfile profile { get; private set; } = null!;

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

    /// <summary>Before anything else. Asking again changes nothing.</summary>
    public void Init(Camera camera)
    {
        // Repeating this for the same camera would clone another profile and lose the settings
        // made so far.
        if (m_camera == camera) return;
        (m_camera, profile) = (camera, PostProcessingProfile.Load(camera));
        m_composeMaterial = MaterialManager.Instance.Get("Carvane/PostProcessing/Compose");
        m_composeInstantMaterial = MaterialManager.Instance.Get("Carvane/PostProcessing/ComposeInstant");
        foreach (var component in m_components) component.Init(profile);
    }

    protected override void OnFixedStep()
    {
        // Only the ripple moves in fixed steps; the other effects advance in OnLateFrame.
        if (m_ripple.active) m_ripple.OnFixUpdate();
    }

    protected override void OnLateFrame()
    {
        bool any = false;
        foreach (var component in m_components)
        {
            if (component.active) component.OnUpdate(Clock.Delta);
            // Asked again after the update, because an effect may end in it, as the fade does when
            // its time is over. It then no longer keeps the behaviour on.
            any |= component.active;
        }
        // Nothing in this class switches it on again, so whoever starts an effect has to enable
        // the behaviour too.
        if (!any) Enabled = false;
    }

    /// <summary>
    /// Manual clearing does not come back when the behaviour is enabled again; the caller has to
    /// ask for it anew.
    /// </summary>
    protected override void OnDisabled()
    {
        // Nobody clears the picture by hand any more.
        if (UseManualClear && m_camera != null) (m_camera.ClearFlags, UseManualClear) = (ClearFlags.Color, false);
    }

    protected override void OnDestroyed()
    {
        // Called directly and not through Enable, so the hook runs even if the ripple is already
        // off, and has to bear being called twice.
        m_ripple.OnDisable();
    }

    protected override void OnBeforeRender()
    {
        if (UseManualClear && m_camera != null) Painter.Clear(RenderTexture.Active, true, true, m_camera.Background);
    }

    protected override void OnAfterRender(RenderTexture source, RenderTexture? target)
    {
        // If any of these four is active, the whole frame is composed with the other material,
        // including effects such as fade or gray that are drawn along with them.
        bool isInstant = m_wiggle.active || m_radiaBlur.active || m_ripple.active || m_depthOfField.active;
        if (m_camera.OrNull() is not { } camera || (isInstant ? m_composeInstantMaterial : m_composeMaterial).OrNull() is not { } compose)
        {
            // Without a camera or material the picture still has to reach the target, so it is
            // copied unchanged. Nothing has been prepared yet, so nothing needs releasing.
            Painter.Copy(source, target);
            return;
        }
        // The material is used again in each frame, and keywords of effects that have ended would
        // otherwise stay on.
        compose.ClearKeywords();
        // Those in a row need the same place in the material; the first that is on gets it.
        PrepareFirst(m_glow);
        // With ripple and motion blur both active, the ripple is prepared and the motion blur is
        // left out of this frame, though it still gets its updates.
        PrepareFirst(m_depthOfField, m_ripple, m_radiaBlur, m_motionBlur);
        PrepareFirst(m_fade);
        PrepareFirst(m_lutColorCorrection, m_screen);
        PrepareFirst(m_wiggle, m_distortion);
        PrepareFirst(m_gray);
        PrepareFirst(m_blur);
        Painter.Copy(source, target, compose);
        // Only after the copy, which still reads the textures that the effects have rented.
        foreach (var component in m_components) component.Release();

        void PrepareFirst(params ReadOnlySpan<PostProcessingComponentBase> rivals)
        {
            foreach (var component in rivals)
            {
                // A rival that is active takes the place even if its Prepare returns early, as the
                // depth of field does without its shader.
                if (!component.active) continue;
                component.Prepare(source, compose, camera);
                return;
            }
        }
    }
}
