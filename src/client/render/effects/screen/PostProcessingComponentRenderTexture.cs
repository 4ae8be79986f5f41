namespace VisualEffect.PostProcessing;

/// <summary>An effect on the finished picture. All active ones set their values in one material, which draws them in a single pass.</summary>
public abstract class PostProcessingComponentRenderTexture<T> : PostProcessingComponent<T> where T : PostProcessingModel
{
    /// <summary>Sets the effect's values in the material that draws the picture.</summary>
    /// <param name="source">The camera's picture.</param>
    public abstract void Prepare(RenderTexture source, Material uberMaterial, Camera camera);
}
