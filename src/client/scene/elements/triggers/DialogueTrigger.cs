/*
 * Posts a message with the ids of a dialogue's scenes, then switches its object off. OnInitilaize
 * builds the volume and the message once, so later changes to the id list don't reach the message.
 * OnEntered decides by player or by task and calls DoTriggerIn.
 */
using Mirad;
using Network.Messages;
using ZuzOzidi;

namespace MapElement;

/// <summary>Starts a dialogue, once: when the player enters, or when anybody does during a task.</summary>
public sealed class DialogueTrigger : VolumeElement
{
    public List<int>? m_cutSceneIDLIst;
    public int m_taskID = -1;
    public bool enableTrigger = true;

    private Message.Params m_msgParams = [];

    public override ESceneElementType GetElementType() => ESceneElementType.DialogueTrigger;

    protected override void OnInitilaize()
    {
        InitCollider();
        // Ids 3 and 7 are sent as "3-7"; a null list gives an empty text.
        m_msgParams = [(Message.DataType.String, string.Join('-', m_cutSceneIDLIst ?? []))];
    }

    protected override void OnEntered(Collider other)
    {
        var isPlayer = IsLocalPlayer(other) && other.GameObject.Layer == LayerUtils.LocalPlayer;
        // The first case needs the player, a non-empty list and a task id below 1. The second
        // accepts whichever collider enters while the current task matches; -1 rules it out.
        if (isPlayer && m_cutSceneIDLIst is { Count: > 0 } && m_taskID < 1 || m_taskID >= 0 && m_taskID == TaskManager.Instance.GetCurrentTaskID())
            DoTriggerIn();
    }

    public void DoTriggerIn()
    {
        if (m_msger == null) return;
        Post(m_msger, MessageId.DialogueTrigger, m_msgParams);
        GameObject.SetActive(false);
        enableTrigger = false;
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        MessageSerializer.WriteList_Int32(writer, m_cutSceneIDLIst);
        writer.Write(m_taskID);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        m_cutSceneIDLIst = MessageSerializer.ReadList_Int32(reader);
        m_taskID = reader.ReadInt32();
    }
}
