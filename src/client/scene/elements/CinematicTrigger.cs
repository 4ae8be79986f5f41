using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Starts a film, once: when the player comes in, when its monster does, or when anybody does during a task.</summary>
public class CinematicTrigger : VolumeElement
{
    public enum ETriggerCount { Always = 0, Once = 1 }

    // The end of the first lesson, which the operator counts.
    private const int LastLesson = 9998, LastLessonPoint = 3032;

    public ETriggerCount m_triggerCount = ETriggerCount.Once;
    public string m_cinematicName = "";
    public int m_delayTime;
    public int m_triggerMonsterId = -1, m_taskId = -1;
    public bool enableTrigger = true;

    protected MessageId m_msgId = MessageId.CinematicTrigger;
    private readonly Message.Params m_msgParams = [];

    public override ESceneElementType GetElementType() => ESceneElementType.CinematicTrigger;

    protected override void OnInitilaize()
    {
        m_volumeType = TriggerVolume.VolumeType.Box;
        InitCollider();
    }

    /// <summary>Makes the message ready. The scene asks for it once it has told the element who the player is.</summary>
    public virtual void InitParams() => m_msgId = Resolve(nameof(CinematicTrigger), m_msgParams, $"{m_cinematicName},{m_delayTime}");

    protected override void OnTriggerEnter(Collider other)
    {
        bool isPlayer = IsLocalPlayer(other) && other.GameObject.Layer == LayerUtils.LocalPlayer;
        if (isPlayer && m_taskId < 1 || CheckMonster(other) || m_taskId >= 1 && m_taskId == TaskManager.Instance.GetCurrentTaskID()) DoTriggerIn();
    }

    /// <summary>Is it the body of the monster that the film waits for?</summary>
    public bool CheckMonster(Collider collider)
    {
        if (m_triggerMonsterId < 1) return false;
        ulong code = CharacterUtils.GenerateCode(m_triggerMonsterId, ObjectType.Monster);
        foreach (var monster in Scene.monsters)
            if (monster.code == code && !monster.IsDead() && monster.Controller.OrNull() is { } body && body == collider) return true;
        return false;
    }

    public virtual void DoTriggerIn()
    {
        if (m_msgId == MessageId.UnDefine) InitParams();
        if (m_msger == null) return;
        Post(m_msger, MessageId.CinematicTrigger, m_msgParams);
        GameObject.SetActive(false);
        enableTrigger = false;
        if (m_id == LastLesson && Scene.IsGuideScene) GuideSteps.Count(LastLessonPoint);
    }
}

/// <summary>Has a film for each career; its name lists careers and films in turn.</summary>
public sealed class CinematicTriggerWithCareer : CinematicTrigger
{
    public override void InitParams()
    {
        m_msgId = MessageId.UnDefine;
        if (m_localPlayer is not Player player) return;
        var parts = m_cinematicName.Split('|');
        if (parts.Length < 2) return;
        int own = Array.FindIndex(parts, part => int.TryParse(part, out int career) && career == player.dataId);
        if (own == parts.Length - 1)
        {
            Log.Error($"The film of career {player.dataId} has no name: {m_cinematicName}");
            return;
        }
        if (own >= 0) m_cinematicName = parts[own + 1].Trim();
        base.InitParams();
    }
}
