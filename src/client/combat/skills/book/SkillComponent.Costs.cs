using Mirad;

namespace VeRazov;

// Costs, charging up, and silenced skills.
public sealed partial class SkillComponent
{
    // Kinds of skills, because those of another shape are silenced too.
    private readonly HashSet<SkillShowType> _silenced = [];

    public bool IsCostEnough(uint skillId)
    {
        if (GetSkillProto(skillId, 1)?.m_cost is not { } costs) return true;
        foreach (var cost in costs)
            if (!IsCostEnough(cost.type, (uint)cost.value)) return false;
        return true;
    }

    private bool IsCostEnough(ECostType type, uint value) => type != ECostType.Anger || (m_owner?.CurrentRage ?? 0) >= value;

    /// <summary>Subtracts the cost of a cast, where the client manages the player's rage.</summary>
    public void UpdateEnough(uint skillID)
    {
        if (!GameSceneManager.Instance.isLocalMode || GetSkillProto(skillID, 1) is not { } proto) return;
        foreach (var cost in proto.m_cost) CostEnough(cost.type);
    }

    // Using rage always spends all of it.
    private void CostEnough(ECostType type)
    {
        if (type == ECostType.Anger && m_owner != null) m_owner.CurrentRage = 0;
    }

    /// <param name="startTime">Seconds before the first stage.</param>
    /// <param name="time">Milliseconds of a stage.</param>
    public void StartReady(uint skillID, float startTime, short count, short time)
    {
        if (GetSkillData(skillID) is not { } data) return;
        data.m_ready = new ReadyData
        {
            m_skillID = skillID, m_startTime = startTime, m_count = count, m_time = time / 1000f, m_totalTime = count * time / 1000f + startTime,
        };
        if (m_owner?.IsLocalPlayer() != true) return;
        BattleUIManager.Instance.StartReady(skillID);
        data.m_ready.LengthChange = BattleUIManager.Instance.LengthChange;
    }

    public void EndReady(uint skillID)
    {
        if (GetSkillData(skillID) is { } data) data.m_ready = null;
        if (m_owner?.IsLocalPlayer() == true) BattleUIManager.Instance.EndReady();
    }

    public void AddSilentSkill(int type) => _silenced.Add((SkillShowType)type);
    public void RemoveSilentSkill(int type) => _silenced.Remove((SkillShowType)type);

    public bool IsSilent(uint skillID) => FindSkillProto(skillID)?.m_showType is { } type && (_silenced.Contains(type)
        // Silencing the roll also silences its variants on a mount and in the air.
        || type is SkillShowType.FlyForward or SkillShowType.MountForward && _silenced.Contains(SkillShowType.ForwardRoll));
}
