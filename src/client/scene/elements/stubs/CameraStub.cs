/*
 * Holds a camera's view and shake, of which the binary record takes the four view numbers after
 * the base's fields.
 */
namespace MapElement;

/// <summary>The camera position and shake that a message can request.</summary>
public sealed class CameraStub : SceneObject
{
    public float m_cameraPitch, m_cameraYaw, m_cameraDistance = 10, m_cameraChangeSpeed = 30;
    /// <summary>-1 for no shake.</summary>
    public int m_cameraShakeCurveID = -1;
    public float m_cameraShakeTime;
    public int m_maxShakeCount = 1;
    public float m_intervalTime;
    public string m_shakeSound = "";

    public override ESceneElementType GetElementType() => ESceneElementType.CameraStub;

    /// <summary>
    /// The map's XML is written from the public fields instead, so it includes the shake.
    /// </summary>
    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(m_cameraPitch);
        writer.Write(m_cameraYaw);
        writer.Write(m_cameraDistance);
        writer.Write(m_cameraChangeSpeed);
    }

    /// <summary>
    /// The order must match Serialize: the floats have no names, so swapped reads would give wrong
    /// values without any error.
    /// </summary>
    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        m_cameraPitch = reader.ReadSingle();
        m_cameraYaw = reader.ReadSingle();
        m_cameraDistance = reader.ReadSingle();
        m_cameraChangeSpeed = reader.ReadSingle();
    }
}
