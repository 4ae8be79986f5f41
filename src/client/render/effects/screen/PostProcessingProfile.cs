/*
 * Gathers the settings components of the effects on one game object and offers them as fields.
 * Load makes that object for a camera, and the constructor then finds or adds a component for each
 * field. A component that the template already carries keeps its values, while an added one starts
 * with the defaults of its Settings struct.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The settings of all effects, as components of one object. Those missing in its template have the built-in values.</summary>
public sealed class PostProcessingProfile(GameObject holder)
{
    private const string Template = "Effects/PostProcessingSetting";

    public readonly GlowModel grow = holder.GetOrAdd<GlowModel>();
    public readonly DistortionModel distortion = holder.GetOrAdd<DistortionModel>();
    public readonly BlurModel blur = holder.GetOrAdd<BlurModel>();
    public readonly RippleModel ripple = holder.GetOrAdd<RippleModel>();
    public readonly DepthOfFieldModel depthOfField = holder.GetOrAdd<DepthOfFieldModel>();
    public readonly RadiaBlurModel radiaBlur = holder.GetOrAdd<RadiaBlurModel>();
    public readonly MotionBlurModel motionBlur = holder.GetOrAdd<MotionBlurModel>();
    public readonly FadeModel fade = holder.GetOrAdd<FadeModel>();
    public readonly ScreenModel screen = holder.GetOrAdd<ScreenModel>();
    public readonly GrayModel gray = holder.GetOrAdd<GrayModel>();
    public readonly LUTColorCorrectionModel lutColorCorrection = holder.GetOrAdd<LUTColorCorrectionModel>();
    public readonly WiggleModel wiggle = holder.GetOrAdd<WiggleModel>();

    /// <summary>A separate profile for a camera, destroyed together with it.</summary>
    public static PostProcessingProfile Load(Camera camera)
    {
        // Cloned, because effects write to their settings while they run and would otherwise
        // change the loaded template. If no game object is loaded, an empty one gives the
        // defaults.
        var holder = ResourcesManager.sharedInstance.SyncLoadAsset(Template, AssetsUtils.m_extAsset) is GameObject template
            ? EngineObject.Clone(template)
            : new GameObject(Template);
        holder.Transform.SetParent(camera.Transform, false);
        return new(holder);
    }
}
