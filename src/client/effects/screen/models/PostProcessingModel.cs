namespace VisualEffect.PostProcessing;

/// <summary>The settings of one effect on the whole picture. The template of the profile may give them other values to begin with.</summary>
public abstract class PostProcessingModel : Component
{
    public bool enabled;
}
