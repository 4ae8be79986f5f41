namespace VisualEffect.PostProcessing;

/// <summary>An effect together with the kind of its settings.</summary>
public abstract class PostProcessingComponent<T> : PostProcessingComponentBase where T : PostProcessingModel, new()
{
    public T model { get; private set; } = null!;

    public override void Init(PostProcessingProfile profile) => model = profile.Get<T>();

    public override PostProcessingModel GetModel() => model;
}
