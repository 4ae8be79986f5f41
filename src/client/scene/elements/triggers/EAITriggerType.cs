/*
 * Numbers the events that an AI rule can wait for. AITriggerData stores them as integers in the
 * map's records, so existing values must stay as they are.
 */
namespace MapElement;

public enum EAITriggerType
{
    BrithTalk = 0, WithHpAddSkill = 1, WithHpCutScene = 2, TalkEndActiveTrigger = 3, WithHpCinema = 4, WithHpActiveTrigger = 5,
    WithHpActiveTeamUI = 6, DeleteActiveTrigger = 7, WithArmorEmptyTrigger = 8, SkillEndTalk = 9, CinemaEndTrigger = 10, WithHpAddBuff = 11,
    StandUpTalk = 12, FeatureEndTrigger = 13, VideoEndTrigger = 14, WithHpGiveUp = 15, WithHpRun = 16, WayPointInBattle = 17,
    WayPointActiveTrigger = 18, BrithAnimationEnd = 19, CutsenceUICloseTrigger = 20, WithHpAddGuidePlayer = 21,
}
