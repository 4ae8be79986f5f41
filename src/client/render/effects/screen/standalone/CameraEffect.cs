namespace VisualEffect.PostProcessing;

/// <summary>A separate effect on a camera, which draws its picture through a material from the camera's template.</summary>
public abstract class CameraEffect<T> : Behaviour, IVisualEffect where T : CameraEffect<T>, new()
{
    /// <summary>The camera's own component, disabled. Null without a camera.</summary>
    public static T? Get(Camera? cam)
    {
        var effect = cam.OrNull()?.GameObject.GetOrAdd<T>();
        effect?.EnableVisualEffect(false);
        return effect;
    }

    public void EnableVisualEffect(bool enable) => Enabled = enable;

    /// <summary>The material with the values of this frame. Null leaves the picture unchanged.</summary>
    protected abstract Material? Prepare();

    protected override void OnAfterRender(RenderTexture source, RenderTexture? target) => Painter.Copy(source, target, Prepare());
}
