/*
 * Saves and restores the shape of an element's volume in two steps, the type and then the
 * dimensions. The type must be read first, because DeserializeShape builds the collider from Shape
 * and chooses by it which fields to read.
 */
namespace MapElement;

// The volume in an element's record: first its type, and later its dimensions.
public abstract partial class VolumeElement
{
    protected void SerializeVolumeType(BinaryWriter writer)
    {
        InitCollider();
        // An element without a matching collider is stored as None, and SerializeShape then writes
        // nothing for it.
        if (!CheckCollider()) Shape = TriggerVolume.VolumeType.None;
        writer.Write((int)Shape);
    }

    protected void DeserializeVolumeType(BinaryReader reader) => Shape = (TriggerVolume.VolumeType)reader.ReadInt32();

    protected void SerializeShape(BinaryWriter writer)
    {
        InitCollider();
        switch (m_triggerVolume?.GetCollider())
        {
            case SphereCollider ball:
                writer.Write(ball.Center);
                writer.Write(ball.Radius);
                break;
            case BoxCollider box:
                writer.Write(box.Center);
                writer.Write(box.Size);
                break;
        }
    }

    protected void DeserializeShape(BinaryReader reader)
    {
        InitCollider();
        switch (m_triggerVolume?.GetCollider())
        {
            // The order must mirror SerializeShape; the tuple reads from left to right, the centre
            // first.
            case SphereCollider ball:
                (ball.Center, ball.Radius) = (reader.ReadVector(), reader.ReadSingle());
                break;
            case BoxCollider box:
                (box.Center, box.Size) = (reader.ReadVector(), reader.ReadVector());
                // The turned box was computed from the old dimensions, so it is rebuilt from those
                // just read.
                if (m_useBoundsCheck) m_obb = TurnedBox(box);
                break;
        }
    }
}
