namespace Mirad;

/// <summary>An event at a frame of a skill's timeline.</summary>
public sealed record SkillEventData(int m_frame, SkillEventID m_eventID, SE_Base? m_data);
