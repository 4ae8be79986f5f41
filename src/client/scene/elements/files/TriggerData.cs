/*
 * Keeps only the first list of texts from a trigger's own fields and reads past the others, in the
 * order of the record.
 */
using Network.Messages;

namespace MapElement;

/// <summary>The summary of a trigger's record.</summary>
public sealed class TriggerData : ElementData
{
    private const int MessageTexts = 4, DelaysAndCount = 3, SphereNumbers = 4, BoxNumbers = 6;

    public List<string>? m_inArgs;

    protected override void ReadOwnFields(BinaryReader reader)
    {
        var shape = (TriggerVolume.VolumeType)reader.ReadInt32();
        for (var i = 0; i < MessageTexts; i++) reader.ReadName();
        SkipNumbers(reader, DelaysAndCount);
        m_inArgs = MessageSerializer.ReadList_String(reader);
        MessageSerializer.ReadList_String(reader);
        // The shape read at the start decides what is left: four numbers for a sphere, six for a
        // box, otherwise none.
        SkipNumbers(reader, shape switch { TriggerVolume.VolumeType.Sphere => SphereNumbers, TriggerVolume.VolumeType.Box => BoxNumbers, _ => 0 });
    }
}
