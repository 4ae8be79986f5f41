namespace MapElement;

/// <summary>A volume whose shape the map chooses. The other kinds have one shape, of which a map says nothing.</summary>
public abstract class ShapedElement : VolumeElement
{
    public TriggerVolume.VolumeType m_volumeType = TriggerVolume.VolumeType.Box;

    protected sealed override TriggerVolume.VolumeType Shape { get => m_volumeType; set => m_volumeType = value; }
}
