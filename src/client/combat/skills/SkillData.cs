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

/// <summary>A combo: its skills in order, and the one that was cast last.</summary>
public sealed class SkillGroup(uint first)
{
    public uint m_lastSkill = first;
    public readonly List<uint> m_skillList = [first];
}

/// <summary>The uses of a skill that has several. They come back one after the other.</summary>
public sealed class EnergyData
{
    public uint m_skillID;
    /// <summary>Seconds towards the next use, out of so many.</summary>
    public float m_time, m_totalTime;
    public int m_count, m_maxCount;

    public void Update(float dt)
    {
        if (m_count == m_maxCount) return;
        m_time += dt;
        if (m_time < m_totalTime) return;
        m_count = Math.Min(m_count + 1, m_maxCount);
        m_time = 0;
    }
}

/// <summary>A skill that is being charged up in stages.</summary>
public sealed class ReadyData
{
    public uint m_skillID;
    public float m_readyTime, m_startTime, m_time, m_totalTime;
    public short m_count;
    public Action<int>? LengthChange;
    private int m_curLength;

    /// <summary>The stage that is reached; 0 before the first.</summary>
    public int CurLength
    {
        get => m_curLength;
        set
        {
            if (value != m_curLength) LengthChange?.Invoke(value);
            m_curLength = value;
        }
    }

    public void Update(float dt)
    {
        m_readyTime += dt;
        if (m_readyTime > m_startTime && m_time > 0) CurLength = (int)((m_readyTime - m_startTime) / m_time) + 1;
    }
}

/// <summary>A place that the character can jump back to, for a while.</summary>
public sealed record RecalData(Vector3 m_pos, DateTime m_time)
{
    public uint m_vfx;
}

/// <summary>May a skill be used, and if not, why?</summary>
public enum EUseSkillError
{
    None = 0, Cooldowm = 1, NotEnoughCost = 2, AbnormalState = 3, UsingSkill = 4, ForbiddenInPVP = 5, Excepthion = 6, WaitServer = 7,
}
