namespace VisualEffect.PostProcessing;

/// <summary>An effect that stands on a camera by itself, and draws its picture through a material that the camera's template gives it.</summary>
public abstract class CameraEffect<T> : Behaviour, IVisualEffect where T : CameraEffect<T>, new()
{
    /// <summary>The camera's own, switched off. Null without a camera.</summary>
    public static T? Get(Camera? cam)
    {
        var effect = cam.OrNull()?.GameObject.GetOrAdd<T>();
        effect?.EnableVisualEffect(false);
        return effect;
    }

    public void EnableVisualEffect(bool enable) => Enabled = enable;

    /// <summary>The material with this frame's values. Without one the picture stays as it is.</summary>
    protected abstract Material? Prepare();

    protected override void OnAfterRender(RenderTexture source, RenderTexture? target) => Painter.Copy(source, target, Prepare());
}
