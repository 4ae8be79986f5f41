/*
 * Pairs a frame of a timeline with an event and its arguments, whose record type follows from the
 * ID as SkillConfigReader.Event chooses it; the arguments are null for an ID that has none.
 */
namespace Mirad;

/// <summary>What happens at a frame of a skill's timeline.</summary>
public sealed record SkillEventData(int m_frame, SkillEventID m_eventID, SE_Base? m_data);

/// <summary>
/// The reader casts the file's number straight to this type, so the values are part of the file
/// format.
/// </summary>
public enum SkillEventID
{
    None = 0, PlayVFX = 1, Hit = 2, Missile = 3, TimeScale = 4, PostProcess = 5, ChangePoint = 6, HideBody = 7, BodyScale = 8, TriggerBuff = 9,
    TriggerSkill = 10, StopVFX = 11, ChangeDir = 12, HitLight = 13, FrameFreeze = 14, Recal = 15,
}

/// <summary>The arguments of an event.</summary>
public abstract record SE_Base;
public sealed record SE_Bool(bool m_bool) : SE_Base;
public sealed record SE_Int(int m_int) : SE_Base;
public sealed record SE_Float(float m_float) : SE_Base;
public sealed record SE_VFX(int m_int, bool m_bool) : SE_Base;
public sealed record SE_Process(bool m_open, int m_type, List<float>? m_param) : SE_Base;
public sealed record SE_Recal(int m_int, bool m_target, float m_offset) : SE_Base;
