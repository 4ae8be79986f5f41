namespace VisualEffect.PostProcessing;

/// <summary>An effect together with the kind of its settings.</summary>
public abstract class PostProcessingComponent<T> : PostProcessingComponentBase where T : PostProcessingModel, new()
{
    public T model { get; private set; } = null!;

    /// <summary>Before anything else.</summary>
    public virtual void Init(PostProcessingContext pcontext, T pmodel) => (context, model) = (pcontext, pmodel);

    internal override void Init(PostProcessingContext pcontext)
    {
        var pmodel = pcontext.profile!.Get<T>();
        if (!ReferenceEquals(pmodel, model)) Init(pcontext, pmodel);
    }

    public override PostProcessingModel? GetModel() => model;
}
