using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The settings of all effects: the components of one object. What its template does not have gets the built-in values.</summary>
public sealed class PostProcessingProfile(GameObject holder)
{
    private const string Template = "Effects/PostProcessingSetting";

    /// <summary>A profile of its own for a camera, with which it goes.</summary>
    public static PostProcessingProfile Load(Camera camera)
    {
        var holder = ResourcesManager.sharedInstance.SyncLoadAsset(Template, AssetsUtils.m_extAsset) is GameObject template
            ? EngineObject.Clone(template)
            : new GameObject(Template);
        holder.Transform.SetParent(camera.Transform, false);
        return new(holder);
    }

    public T Get<T>() where T : PostProcessingModel, new() => holder.GetOrAdd<T>();
}
