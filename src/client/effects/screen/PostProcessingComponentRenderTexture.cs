namespace VisualEffect.PostProcessing;

/// <summary>An effect that works on the finished picture. All that are on write into one material, and a single pass draws them together.</summary>
public abstract class PostProcessingComponentRenderTexture<T> : PostProcessingComponent<T> where T : PostProcessingModel
{
    /// <summary>Writes the effect into the material that draws the picture.</summary>
    /// <param name="source">The picture as the camera has drawn it.</param>
    public abstract void Prepare(RenderTexture source, Material uberMaterial, Camera camera);
}
