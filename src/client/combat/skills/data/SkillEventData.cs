namespace Mirad;

/// <summary>An event at a frame of a skill's timeline.</summary>
public sealed record SkillEventData(int m_frame, SkillEventID m_eventID, SE_Base? m_data);

public enum SkillEventID
{
    None = 0, PlayVFX = 1, Hit = 2, Missile = 3, TimeScale = 4, PostProcess = 5, ChangePoint = 6, HideBody = 7, BodyScale = 8, TriggerBuff = 9,
    TriggerSkill = 10, StopVFX = 11, ChangeDir = 12, HitLight = 13, FrameFreeze = 14, Recal = 15,
}
