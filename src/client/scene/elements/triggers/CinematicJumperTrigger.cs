/*
 * Posts one message with a cinematic's name, a delay, a career id and a position when the local
 * player enters the volume. OnInitilaize builds the volume and packs the fields into m_msgParams,
 * so a field changed after that doesn't reach the message. OnEntered filters the collider and
 * calls DoTriggerIn, which posts and then switches the object off.
 */
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Starts a cinematic, once, and moves the player to another position.</summary>
public sealed class CinematicJumperTrigger : ShapedElement
{
    public enum ETriggerCount { Always = 0, Once = 1 }

    public ETriggerCount m_triggerCount = ETriggerCount.Once;
    public string m_cinematicName = "";
    public int m_delayTime, m_playerCareerID;
    public Vector3 m_playerFinalPosition;
    public bool enableTrigger = true;

    private Message.Params m_msgParams = [];

    public override ESceneElementType GetElementType() => ESceneElementType.CinematicJumperTrigger;

    protected override void OnInitilaize()
    {
        InitBoxOrSphere();
        var (x, y, z) = (m_playerFinalPosition.x, m_playerFinalPosition.y, m_playerFinalPosition.z);
        m_msgParams =
        [
            (Message.DataType.String, m_cinematicName.Trim()), (Message.DataType.Integer, m_delayTime), (Message.DataType.Integer, m_playerCareerID),
            (Message.DataType.Float, x), (Message.DataType.Float, y), (Message.DataType.Float, z),
        ];
        GameObject.SetActive(m_isActive);
    }

    protected override bool Watches(Character character) => character.IsLocalPlayer();

    protected override void OnEntered(Collider other)
    {
        // The collider must be the local player's and its object must be on the LocalPlayer layer,
        // so a player moved to another layer doesn't start it.
        if (IsLocalPlayer(other) && other.GameObject.Layer == LayerUtils.LocalPlayer) DoTriggerIn();
    }

    public void DoTriggerIn()
    {
        // Without a messenger nothing is posted, and the trigger stays on for a later entry.
        if (m_msger == null) return;
        Post(m_msger, MessageId.CinematicJumperTrigger, m_msgParams);
        GameObject.SetActive(false);
        enableTrigger = false;
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        SerializeVolumeType(writer);
        writer.WriteText(m_cinematicName);
        writer.Write(m_delayTime);
        writer.Write(m_playerCareerID);
        SerializeShape(writer);
    }

    /// <summary>
    /// Reads the fields in the order in which Serialize writes them; a change to one needs the same
    /// change in the other.
    /// </summary>
    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        DeserializeVolumeType(reader);
        m_cinematicName = reader.ReadText();
        m_delayTime = reader.ReadInt32();
        m_playerCareerID = reader.ReadInt32();
        DeserializeShape(reader);
    }
}
