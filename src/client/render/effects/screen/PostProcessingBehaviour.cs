/*
 * Drives the effects through a frame. PrepareComponents hands each built-in effect its model, lets
 * all of them report changes and sets the camera's depth mode; OnLateFrame advances the active
 * ones. DoPostProcessing then has them write keywords and values into one shared compose material,
 * draws the picture once with it, and releases their textures. Init must have supplied the camera
 * and the materials, otherwise the picture is just copied.
 */
namespace VisualEffect.PostProcessing;

/// <summary>
/// On the main camera: redraws its picture with all active effects. If none is active it is disabled, and the camera draws directly to
/// the window.
/// </summary>
public sealed partial class PostProcessingBehaviour : Behaviour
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
    /// Every effect in this list is observed, updated, counted for the depth mode and released.
    /// Being listed doesn't get it drawn; DoPostProcessing names its effects one by one.
    /// </summary>
    private readonly List<PostProcessingComponentBase> m_components;
    private readonly PostProcessingContext m_context = new();

    private PostProcessingProfile? m_previousProfile;
    private Camera? m_camera;
    /// <summary>
    /// The base that effects add their flags to, and the value the camera gets back in OnDisabled.
    /// </summary>
    private int m_depthTextureModel;
    private Material? m_composeMaterial, m_composeInstantMaterial;

    public PostProcessingBehaviour() => m_components =
    [
        m_depthOfField, m_ripple, m_blur, m_radiaBlur, m_motionBlur, m_fade, m_screen, m_gray, m_lutColorCorrection, m_wiggle, m_glow, m_distortion,
    ];

    /// <summary>Without a profile the picture stays unchanged.</summary>
    public PostProcessingProfile? profile { get; set; }

    /// <summary>The depth textures that the camera renders even when no effect needs them.</summary>
    public int DepthTextureModel { set => m_depthTextureModel = value; }

    private bool HasEnableComponent => m_components.Exists(static component => component.active);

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

    /// <summary>
    /// The caller has to give the component its model and call its Prepare, for instance through
    /// TryPrepareUberImageEffect, since HandOutModels and DoPostProcessing only cover the built-in
    /// effects. Don't call this from a component's callback: the list can't change while it is
    /// being looped over.
    /// </summary>
    public T AddComponent<T>(T component) where T : PostProcessingComponentBase
    {
        m_components.Add(component);
        return component;
    }

    public T? GetPostProcessingComponent<T>() where T : PostProcessingComponentBase => m_components.Find(static component => component is T) as T;

    /// <summary>Has to be called first. Further calls have no effect.</summary>
    public void Init(Camera camera)
    {
        // Only a repeat with the same camera is ignored. Another camera is taken over, and its
        // depth mode becomes the new base.
        if (m_camera == camera) return;
        (m_camera, m_depthTextureModel) = (camera, camera.DepthTextureMode);
        m_composeMaterial = m_context.materialManager.Get("Carvane/PostProcessing/Compose");
        m_composeInstantMaterial = m_context.materialManager.Get("Carvane/PostProcessing/ComposeInstant");
    }

    /// <summary>Updates the effects' settings, and notifies those that were enabled or disabled.</summary>
    public void PrepareComponents()
    {
        if (profile == null || m_camera == null) return;
        (m_context.Reset().profile, m_context.camera) = (profile, m_camera);
        // Has to come before the new models are handed out, so that the effects are reported as
        // disabled while they still hold the old ones.
        if (profile != m_previousProfile) ChangeProfile();
        // Starts from the base each time, so the flags of an effect that has ended disappear: with
        // base 0, motion blur makes it 1, and without it the next call sets 0 again.
        var flags = m_depthTextureModel;
        HandOutModels(profile);
        CheckObservers();
        foreach (var component in m_components)
            if (component.active) flags |= component.GetCameraFlags();
        m_camera.DepthTextureMode = flags;
    }

    /// <summary>
    /// Runs on each PrepareComponents, so a model replaced in the profile is picked up. An Init
    /// override must therefore cope with getting the same model again, as the one in FadeComponent
    /// does.
    /// </summary>
    private void HandOutModels(PostProcessingProfile models)
    {
        m_depthOfField.Init(m_context, models.depthOfField);
        m_ripple.Init(m_context, models.ripple);
        m_blur.Init(m_context, models.blur);
        m_radiaBlur.Init(m_context, models.radiaBlur);
        m_fade.Init(m_context, models.fade);
        m_motionBlur.Init(m_context, models.motionBlur);
        m_screen.Init(m_context, models.screen);
        m_gray.Init(m_context, models.gray);
        m_lutColorCorrection.Init(m_context, models.lutColorCorrection);
        m_wiggle.Init(m_context, models.wiggle);
        m_glow.Init(m_context, models.grow);
        m_distortion.Init(m_context, models.distortion);
    }

    private void ChangeProfile()
    {
        DisableComponents();
        // Remembered so that the effects are disabled once per change and not before every frame.
        m_previousProfile = profile;
    }

    private void CheckObservers()
    {
        foreach (var component in m_components) component.Observe();
    }

    private void DisableComponents()
    {
        foreach (var component in m_components) component.Report(isEnabled: false);
    }

    /// <summary>
    /// At this point the camera can still take the new depth mode into account for the coming
    /// frame.
    /// </summary>
    protected override void OnBeforeCull() => PrepareComponents();

    protected override void OnFixedStep()
    {
        if (m_ripple.active) m_ripple.OnFixUpdate();
    }

    protected override void OnLateFrame()
    {
        foreach (var component in m_components)
            if (component.active) component.OnUpdate(Clock.Delta);
        // Checked after the updates because an effect can end itself there, as a fade does after
        // its hold. OnDisabled then cleans up.
        if (!HasEnableComponent) Enabled = false;
    }

    protected override void OnDisabled()
    {
        // Removes the flags that effects added, so the camera doesn't go on rendering depth
        // textures for them.
        if (m_camera != null) m_camera.DepthTextureMode = m_depthTextureModel;
        RemoveCommandBuffers();
        DisableComponents();
        // Destroys the shared quad; the Quad property builds a new one when it is next used.
        GraphicsUtils.Dispose();
    }

    protected override void OnDestroyed() => DisableComponents();

    protected override void OnAfterRender(RenderTexture source, RenderTexture? target) => DoPostProcessing(source, target);

    private void DoPostProcessing(RenderTexture source, RenderTexture? target)
    {
        // Any one of these four selects the other compose material for the whole picture. With
        // ripple and fade both active, the fade is drawn through ComposeInstant too.
        var isInstant = m_wiggle.active || m_radiaBlur.active || m_ripple.active || m_depthOfField.active;
        // Without a camera or the chosen material the picture still has to reach the target, so it
        // is copied unchanged.
        if (m_camera.OrNull() is not { } camera || (isInstant ? m_composeInstantMaterial : m_composeMaterial).OrNull() is not { } compose)
        {
            Painter.Copy(source, target);
            return;
        }
        // The material is kept across frames; an effect that has ended would otherwise stay
        // switched on.
        compose.ClearKeywords();
        // Effects joined by || share a slot in the material, so only the first active one is drawn.
        Draws(m_glow);
        // The order is the priority: with ripple and motion blur both active, depth of field
        // returns false, ripple returns true, and Prepare of motion blur isn't called.
        _ = Draws(m_depthOfField) || Draws(m_ripple) || Draws(m_radiaBlur) || Draws(m_motionBlur);
        Draws(m_fade);
        _ = Draws(m_lutColorCorrection) || Draws(m_screen);
        _ = Draws(m_wiggle) || Draws(m_distortion);
        Draws(m_gray);
        Draws(m_blur);
        // The calls above only prepared the material; this pass reads the textures they set, so
        // ReleaseComponents must come after it.
        Painter.Copy(source, target, compose);
        ReleaseComponents();

        bool Draws<T>(PostProcessingComponentRenderTexture<T> component) where T : PostProcessingModel =>
            TryPrepareUberImageEffect(component, source, compose, camera);
    }

    /// <summary>
    /// Tells whether the effect was active, which the || chains use to stop at the first one. True
    /// doesn't promise a visible result: Prepare may return early, for instance when a texture is
    /// missing.
    /// </summary>
    public static bool TryPrepareUberImageEffect<T>(
        PostProcessingComponentRenderTexture<T> component, RenderTexture source, Material material, Camera camera) where T : PostProcessingModel
    {
        if (!component.active) return false;
        component.Prepare(source, material, camera);
        return true;
    }

    private void ReleaseComponents()
    {
        // Tests IsEnabled and not active, since some effects override active to depend on their
        // settings as well.
        foreach (var component in m_components)
            if (component.IsEnabled) component.Release();
    }
}
