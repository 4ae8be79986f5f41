namespace VisualEffect.PostProcessing;

/// <summary>An effect with its type of settings.</summary>
public abstract class PostProcessingComponent<T> : PostProcessingComponentBase where T : PostProcessingModel
{
    public T model { get; private set; } = null!;

    /// <summary>Called first, and again before each frame.</summary>
    public virtual void Init(PostProcessingContext pcontext, T pmodel) => (context, model) = (pcontext, pmodel);

    public override PostProcessingModel? GetModel() => model;
}
