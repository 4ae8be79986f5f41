using Mirad;

namespace VeRazov;

/// <summary>What a character's skill book knows about one skill.</summary>
public sealed class SkillData
{
    public SkillProtoClient? m_proto;
    /// <summary>Set while the skill is charged up.</summary>
    public ReadyData? m_ready;
    /// <summary>When it was last ordered: the start of its combo window.</summary>
    public DateTime m_time;
    /// <summary>The combo that begins with this skill.</summary>
    public SkillGroup? m_group;
    public SkillIndex m_index;
    public bool m_isSilent;
    /// <summary>May the automatic battle use it, and how gladly?</summary>
    public bool m_isAutoUse = true;
    public int m_usePriority;
}
