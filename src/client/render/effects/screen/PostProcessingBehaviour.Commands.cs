/*
 * Keeps the command buffers by the type of the effect's model and attaches them to the camera.
 * TryExecuteCommandBuffer is the usual way in: it finds or creates the buffer of an active effect
 * and has it refilled.
 */
namespace VisualEffect.PostProcessing;

// Effects that use command buffers; the camera has one buffer for each type of effect.
public sealed partial class PostProcessingBehaviour
{
    /// <summary>
    /// The event is stored as well because the camera needs it to remove the buffer.
    /// </summary>
    private readonly Dictionary<Type, (CameraEvent Event, CommandBuffer Buffer)> m_commandBuffers = [];

    public CommandBuffer AddCommandBuffer<T>(CameraEvent evt, string name) where T : PostProcessingModel
    {
        // A second entry for the same type would make Add throw, and the old buffer would stay on
        // the camera.
        RemoveCommandBuffer<T>();
        var buffer = new CommandBuffer(name);
        m_commandBuffers.Add(typeof(T), (evt, buffer));
        m_camera.OrNull()?.AddCommandBuffer(evt, buffer);
        return buffer;
    }

    /// <summary>
    /// A different event replaces the buffer, but a different name doesn't: it is used only when a
    /// buffer is created.
    /// </summary>
    public CommandBuffer GetCommandBuffer<T>(CameraEvent evt, string name) where T : PostProcessingModel =>
        m_commandBuffers.TryGetValue(typeof(T), out var known) && known.Event == evt ? known.Buffer : AddCommandBuffer<T>(evt, name);

    public void RemoveCommandBuffer<T>() where T : PostProcessingModel
    {
        if (m_commandBuffers.Remove(typeof(T), out var known))
            m_camera.OrNull()?.RemoveCommandBuffer(known.Event, known.Buffer);
    }

    /// <summary>Lets an effect refill its command buffer, or removes that when the effect is over.</summary>
    public void TryExecuteCommandBuffer<T>(PostProcessingComponentCommandBuffer<T> component) where T : PostProcessingModel
    {
        if (!component.active)
        {
            RemoveCommandBuffer<T>();
            return;
        }
        var buffer = GetCommandBuffer<T>(component.GetCameraEvent(), component.GetName());
        // The buffer is reused, so without this the commands of earlier calls would run again.
        buffer.Clear();
        component.PopulateCommandBuffer(buffer);
    }

    private void RemoveCommandBuffers()
    {
        foreach (var (evt, buffer) in m_commandBuffers.Values) m_camera.OrNull()?.RemoveCommandBuffer(evt, buffer);
        m_commandBuffers.Clear();
    }
}
