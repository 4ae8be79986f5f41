namespace VisualEffect.PostProcessing;

/// <summary>The settings of one effect on the whole picture. The template of the profile may give them other values to begin with.</summary>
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

/// <typeparam name="TSettings">A new one holds the built-in values.</typeparam>
public abstract class PostProcessingModel<TSettings> : PostProcessingModel where TSettings : struct
{
    internal TSettings m_Settings = defaultSettings;

    public static TSettings defaultSettings => new();

    public TSettings settings { get => m_Settings; set => m_Settings = value; }

    public override void Reset() => m_Settings = defaultSettings;
}
