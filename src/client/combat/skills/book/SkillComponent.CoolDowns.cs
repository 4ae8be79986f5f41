using Mirad;
using Network.Messages;

namespace VeRazov;

// Cool-downs. A skill either has a single one, or several charges that refill one by one.
public sealed partial class SkillComponent
{
    private readonly SkillCDInfo m_skillCDInfo = new(), m_teamCDInfo = new();
    private readonly Dictionary<uint, EnergyData> m_energyData = [];

    public SkillCDInfo SkillCD => m_skillCDInfo;

    // Cool-downs go on in another shape.
    private SkillProtoClient? FindAnyProto(uint id) => FindSkillProto(id) ?? _own?.GetValueOrDefault(id)?.m_proto;

    /// <summary>The skill in a slot, or the one that will be there again after a transformation.</summary>
    public SkillProtoClient? FindProtoAt(SkillIndex place) =>
        (GetSkillDataByIndex(place) ?? _own?.Values.FirstOrDefault(data => data.m_index == place))?.m_proto;

    private void InitSkillCD(SkillProtoClient proto)
    {
        if (proto.m_useTime > 1)
        {
            m_skillCDInfo.Set(proto.m_id, 0);
            return;
        }
        var seconds = proto.m_initCD;
        if (proto.m_cdTeam != 0) seconds = Math.Max(seconds, m_teamCDInfo.GetCD((uint)proto.m_cdTeam));
        if (m_skillCDInfo.Get(proto.m_id) is not { } running || seconds > running.cd)
            m_skillCDInfo.Set(proto.m_id, seconds);
    }

    public void SetSkillCD(uint id, float cd) => m_skillCDInfo.Set(id, cd);

    /// <summary>Starts the cool-down of a skill and of its group.</summary>
    public void ResetSkillCD(uint id)
    {
        if (m_owner == null || m_owner.IsPatternEntity() || GetSkillProto(id, 1) is not { m_useTime: <= 1 } proto)
            return;
        var seconds = Math.Max(proto.m_coolDown + m_owner.GetSkillCDFix(id), 0);
        m_skillCDInfo.Set(id, seconds);
        UpdateTeamCD(id, seconds);
    }

    /// <summary>Applies a skill's cool-down to its whole group.</summary>
    public void UpdateTeamCD(uint id, float cd)
    {
        if (GroupOf(id) is not { } group) return;
        m_teamCDInfo.Set(group, cd);
        foreach (var item in m_skillCDInfo.items)
            if (item.id != id && GroupOf(item.id) == group) item.SetCD(cd);
    }

    /// <summary>The same for a cool-down that was only extended or shortened: each skill keeps its total time.</summary>
    public void UpdateTeamCD_JustCD(uint id, float cd)
    {
        if (GroupOf(id) is not { } group) return;
        m_teamCDInfo.TryChangeCD(group, cd, FindAnyProto(id)!.m_coolDown);
        foreach (var item in m_skillCDInfo.items)
            if (item.id != id && GroupOf(item.id) == group) item.ChangeCD(cd, FindAnyProto(item.id)!.m_coolDown);
    }

    private uint? GroupOf(uint id) => FindAnyProto(id) is { m_cdTeam: not 0 } proto ? (uint)proto.m_cdTeam : null;

    /// <summary>Resets every skill to its initial cool-down at the start of a fight.</summary>
    public void ClearSkillCD()
    {
        foreach (var item in m_skillCDInfo.items)
        {
            if (FindAnyProto(item.id) is not { } proto) continue;
            if (proto.m_useTime > 1) InitSkillCount(proto);
            else item.SetCD(proto.m_initCD);
        }
    }

    // Skills that remain in the book keep their cool-downs.
    private void ClearCDInfo(List<SkillBase>? skills)
    {
        for (var i = m_skillCDInfo.items.Count - 1; i >= 0; i--)
        {
            var id = m_skillCDInfo.items[i].id;
            if (skills?.Exists(skill => skill.m_skill_id == id) != true) m_skillCDInfo.Remove(id);
        }
    }

    public bool IsSkillWaitCD(uint skillId)
    {
        if (GetSkillProto(skillId, 1) is not { } proto) return true;
        // A second press releases the charged skill.
        if (proto.m_canReady && m_owner?.CurrentSkill?.SkillID == skillId) return false;
        return m_skillCDInfo.Get(skillId) is not { cd: 0 };
    }

    public SkillCDItem? GetSkillCDItem(uint id) => m_skillCDInfo.Get(id);
    public float GetSkillCD(uint id) => m_skillCDInfo.GetCD(id);
    public float GetSkillCDFill(uint id) => m_skillCDInfo.Get(id)?.GetFillAmount() ?? 0;

    public void UpdateSkillCD(float dt)
    {
        m_skillCDInfo.Update(dt);
        m_teamCDInfo.Update(dt);
    }

    private void InitSkillCount(SkillProtoClient proto)
    {
        if (proto.m_useTime <= 1 || !m_skillData.ContainsKey(proto.m_id)) return;
        if (!m_energyData.TryGetValue(proto.m_id, out var energy))
            m_energyData[proto.m_id] = energy = new EnergyData { m_skillID = proto.m_id, m_count = proto.m_useTime };
        energy.m_maxCount = proto.m_useTime;
        energy.m_totalTime = FullTime(proto);
    }

    private float FullTime(SkillProtoClient proto) => proto.m_coolDown + (m_owner?.GetSkillCDFix(proto.m_id) ?? 0);

    /// <summary>Null for a skill with a single use, also if it had more before a correction ended.</summary>
    public EnergyData? GetEnergyData(uint skillID) =>
        FindAnyProto(skillID) is { m_useTime: > 1 } ? m_energyData.GetValueOrDefault(skillID) : null;

    public bool IsCountEnough(uint skillID) => GetSkillData(skillID) == null || GetEnergyData(skillID) is not { m_count: <= 0 };

    /// <summary>Uses up one charge of a skill.</summary>
    public void SetSkillCount(uint skillID)
    {
        if (GetSkillData(skillID)?.m_proto is not { } proto || GetEnergyData(skillID) is not { } energy) return;
        energy.m_count = Math.Max(energy.m_count - 1, 0);
        energy.m_totalTime = FullTime(proto);
    }

    public void UpdateTime(uint id, float dt)
    {
        if (m_energyData.TryGetValue(id, out var energy)) energy.Update(dt);
    }

    /// <summary>How often the skill can be used now.</summary>
    public int GetSkillTime(uint skillID) => GetEnergyData(skillID)?.m_count ?? 0;

    /// <summary>Progress of the next charge, and the seconds left.</summary>
    public float GetRepeatFill(uint skillID) => Refilling(skillID) is { } energy ? energy.m_time / energy.m_totalTime : 0;
    public float GetRepeatTime(uint skillID) => Refilling(skillID) is { } energy ? energy.m_totalTime - energy.m_time : 0;
    public float GetRepeatCD(uint skillID) => Refilling(skillID) is { } energy ? (energy.m_totalTime - energy.m_time) / energy.m_totalTime : 0;

    private EnergyData? Refilling(uint id) =>
        GetSkillData(id) != null && GetEnergyData(id) is { m_totalTime: > 0 } energy && energy.m_count < energy.m_maxCount ? energy : null;
}
