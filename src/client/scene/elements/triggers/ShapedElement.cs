namespace MapElement;

/// <summary>A volume whose shape is set in the map. All other kinds have a fixed shape.</summary>
public abstract class ShapedElement : VolumeElement
{
    public TriggerVolume.VolumeType m_volumeType = TriggerVolume.VolumeType.Box;

    protected sealed override TriggerVolume.VolumeType Shape { get => m_volumeType; set => m_volumeType = value; }
}
