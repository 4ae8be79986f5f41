using Mirad;

namespace VeRazov;

/// <summary>A skill's entry in a character's skill book.</summary>
public sealed class SkillData
{
    public SkillProtoClient? m_proto;
    /// <summary>Set while the skill is charged up.</summary>
    public ReadyData? m_ready;
    /// <summary>The time of the last request, when its combo window starts.</summary>
    public DateTime m_time;
    /// <summary>The combo that begins with this skill.</summary>
    public SkillGroup? m_group;
    public SkillIndex m_index;
    /// <summary>Can the automatic battle use it, and with which priority?</summary>
    public bool m_isAutoUse = true;
    public int m_usePriority;
}
