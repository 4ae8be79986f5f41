namespace VisualEffect.PostProcessing;

/// <summary>The settings of one post-processing effect. The profile's template may override the defaults.</summary>
public abstract class PostProcessingModel : Component
{
    private bool m_Enabled;

    public bool enabled
    {
        get => m_Enabled;
        set
        {
            m_Enabled = value;
            if (value) OnValidate();
        }
    }

    /// <summary>Back to the built-in values.</summary>
    public abstract void Reset();

    /// <summary>Each time that it is switched on.</summary>
    public virtual void OnValidate() { }
}

/// <typeparam name="TSettings">Has the defaults when newly created.</typeparam>
public abstract class PostProcessingModel<TSettings> : PostProcessingModel where TSettings : struct
{
    internal TSettings m_Settings = defaultSettings;

    public static TSettings defaultSettings => new();

    public TSettings settings { get => m_Settings; set => m_Settings = value; }

    public override void Reset() => m_Settings = defaultSettings;
}
