namespace VisualEffect.PostProcessing;

/// <summary>An effect together with the kind of its settings.</summary>
public abstract class PostProcessingComponent<T> : PostProcessingComponentBase where T : PostProcessingModel
{
    public T model { get; private set; } = null!;

    /// <summary>Before anything else, and again before each picture.</summary>
    public virtual void Init(PostProcessingContext pcontext, T pmodel) => (context, model) = (pcontext, pmodel);

    public override PostProcessingModel? GetModel() => model;
}
