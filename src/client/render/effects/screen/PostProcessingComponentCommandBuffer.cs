namespace VisualEffect.PostProcessing;

/// <summary>An effect that draws through a command buffer at a certain event of the camera.</summary>
public abstract class PostProcessingComponentCommandBuffer<T> : PostProcessingComponent<T> where T : PostProcessingModel
{
    public abstract CameraEvent GetCameraEvent();

    public abstract string GetName();

    public abstract void PopulateCommandBuffer(CommandBuffer cb);
}
