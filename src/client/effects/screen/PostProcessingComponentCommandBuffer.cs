namespace VisualEffect.PostProcessing;

/// <summary>An effect that draws by itself, at a moment of the camera's turn.</summary>
public abstract class PostProcessingComponentCommandBuffer<T> : PostProcessingComponent<T> where T : PostProcessingModel
{
    public abstract CameraEvent GetCameraEvent();

    public abstract string GetName();

    public abstract void PopulateCommandBuffer(CommandBuffer cb);
}
