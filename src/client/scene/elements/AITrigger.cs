namespace MapElement;

public enum EAITriggerType
{
    BrithTalk = 0, WithHpAddSkill = 1, WithHpCutScene = 2, TalkEndActiveTrigger = 3, WithHpCinema = 4, WithHpActiveTrigger = 5,
    WithHpActiveTeamUI = 6, DeleteActiveTrigger = 7, WithArmorEmptyTrigger = 8, SkillEndTalk = 9, CinemaEndTrigger = 10, WithHpAddBuff = 11,
    StandUpTalk = 12, FeatureEndTrigger = 13, VideoEndTrigger = 14, WithHpGiveUp = 15, WithHpRun = 16, WayPointInBattle = 17,
    WayPointActiveTrigger = 18, BrithAnimationEnd = 19, CutsenceUICloseTrigger = 20, WithHpAddGuidePlayer = 21,
}

/// <summary>One rule: what has to happen, when, and what it sets off.</summary>
public sealed class AITriggerData
{
    public EAITriggerType type;
    public string active = "", param = "";
}

/// <summary>The rules of a monster, or of the player. They act through whom they belong to.</summary>
public sealed class AITrigger : SceneObject
{
    /// <summary>The monster's id in the map; 0 for the player.</summary>
    public int m_characterID;
    public List<AITriggerData> m_data = [];

    public override ESceneElementType GetElementType() => ESceneElementType.AITrigger;
}
