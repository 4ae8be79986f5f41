using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Starts a cinematic, once: when the player enters, when a certain monster does, or when anybody does during a task.</summary>
public class CinematicTrigger : VolumeElement
{
    public enum ETriggerCount { Always = 0, Once = 1 }

    // The end of the guide map, which the operator's statistics count.
    private const int LastGuide = 9998, LastGuidePoint = 3032;

    public ETriggerCount m_triggerCount = ETriggerCount.Once;
    public string m_cinematicName = "";
    public int m_delayTime;
    public int m_triggerMonsterId = -1, m_taskId = -1;
    public bool enableTrigger = true;

    protected MessageId m_msgId = MessageId.CinematicTrigger;
    private Message.Params m_msgParams = [];

    public override ESceneElementType GetElementType() => ESceneElementType.CinematicTrigger;

    protected override void OnInitilaize()
    {
        InitCollider();
    }

    /// <summary>Prepares the message. Called by the scene after it has set the player.</summary>
    public virtual void InitParams()
    {
        m_msgId = MessageId.CinematicTrigger;
        m_msgParams = [(Message.DataType.String, m_cinematicName.Trim()), (Message.DataType.Integer, m_delayTime)];
    }

    protected override void OnEntered(Collider other)
    {
        var isPlayer = IsLocalPlayer(other) && other.GameObject.Layer == LayerUtils.LocalPlayer;
        if (isPlayer && m_taskId < 1 || CheckMonster(other) || m_taskId >= 1 && m_taskId == TaskManager.Instance.GetCurrentTaskID())
            DoTriggerIn();
    }

    /// <summary>Does the collider belong to the monster that the cinematic waits for?</summary>
    public bool CheckMonster(Collider collider)
    {
        if (m_triggerMonsterId < 1) return false;
        var code = CharacterUtils.GenerateCode(m_triggerMonsterId, ObjectType.Monster);
        foreach (var monster in Scene.monsters)
            if (monster.code == code && !monster.IsDead() && monster.Controller.OrNull() is { } body && body == collider)
                return true;
        return false;
    }

    public virtual void DoTriggerIn()
    {
        if (m_msgId == MessageId.UnDefine) InitParams();
        if (m_msger == null) return;
        Post(m_msger, MessageId.CinematicTrigger, m_msgParams);
        GameObject.SetActive(false);
        enableTrigger = false;
        if (m_id == LastGuide && Scene.IsGuideScene) GuideSteps.Count(LastGuidePoint);
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.WriteText(m_cinematicName);
        writer.Write(m_delayTime);
        writer.Write(m_triggerMonsterId);
        writer.Write(m_taskId);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        m_cinematicName = reader.ReadText();
        m_delayTime = reader.ReadInt32();
        m_triggerMonsterId = reader.ReadInt32();
        m_taskId = reader.ReadInt32();
    }
}
