using Network.Messages;
using VeRazov;

namespace Mirad;

public enum EBuffType { Buff = 0, DeBuff = 1 }

public enum EBuffTypeSubclass
{
    None = 0, BuffAttribute = 1, BuffRecover = 2, DeBuffAttribute = 3, DeBuffHurt = 4, Clear = 5, HardControl = 6, SoftControl = 7,
    Emptiness = 8, Shield = 9, Other = 10,
}

public enum EBuffTypeMinSubclass
{
    None = 0, BuffAttribute = 1, DeBuffAttribute = 2, AbsorbShield = 3, ThornsShield = 4, TreatShield = 5, Invincible = 6, Firing = 7,
    Poisoning = 8, Bleed = 9, Dizzy = 10, Immobilized = 11, SlowDown = 12, Silent = 13, Disarm = 14, Emptiness = 15, Charm = 16, Fear = 17,
    ClearBuff = 18, ClearDeBuff = 19, Hot = 20, Taunt = 21, Govern = 22, Blind = 23, Other = 24,
}

/// <summary>
/// A buff on a character. This file has its data and its duration; the others its effects and visuals.
/// </summary>
public sealed partial class BuffInstance
{
    private const int WhileShielded = 2;

    public ulong m_instanceID;
    public ulong m_targetId, m_casterId;
    /// <summary>The damage that the buff's shield can still absorb.</summary>
    public ulong m_shieldValue;
    public int m_layoutNum = 1, m_layoutMax;
    /// <summary>The duration of one use, and the maximum in total, in milliseconds.</summary>
    public int m_configTime, m_configMaxTime;
    public int m_remainTriggerCount;
    public int m_buffId = -1;
    /// <summary>Seconds left.</summary>
    public float m_lifeTime;
    public readonly List<uint> m_vfxIdList = [];
    /// <summary>Null while the buff waits for its holder to appear.</summary>
    public Character? m_target;
    public short m_groupID, m_level, m_priority;
    public string m_iconId = "";
    public List<short>? m_iconPriority;
    /// <summary>Several casters may each give it.</summary>
    public bool m_diffCasterKeep;
    /// <summary>A new buff replaces the old one instead of being merged with it.</summary>
    public bool m_replace;
    public EBuffType m_type;
    public EBuffTypeSubclass m_typeSubclass;
    public EBuffTypeMinSubclass m_typeMinSubclass;
    public bool m_canBeenVisable = true;
    public int m_buffDescribeIsVisable;
    public EBuffEffectType m_effectType;
    public int m_effectParam;

    private BuffBaseData? _row;
    private List<List<int>>? m_attrPara;
    private Dictionary<int, int>? m_attributeValue;
    private List<sbyte>? m_buffType;
    private bool m_isForever, m_canDestroy, m_isLocal;

    /// <summary>The second number is its class, the third its correction type.</summary>
    public List<sbyte>? BuffType => m_buffType;
    public bool CanDestroy => m_canDestroy;
    /// <summary>The client made it by itself.</summary>
    public bool IsLocal { get => m_isLocal; init => m_isLocal = value; }

    /// <summary>Sets the buff's values from its row, with the player's corrections.</summary>
    public void InitInstance()
    {
        if (BuffBaseData.Get(m_buffId) is { } row) InitMember(row);
    }

    private void InitMember(BuffBaseData row)
    {
        (_row, m_buffType) = (row, row.BuffType);
        var fixType = row.BuffType is [_, _, var type, ..] ? type : 0;
        var manager = BuffManager.Instance;
        m_attrPara = manager.FixAttrPara(fixType, row.AttrPara);
        if (manager.FixTimePara(fixType, row.TimePara) is [var time, var longest, var layers, var most, ..])
            (m_isForever, m_configTime, m_configMaxTime, m_layoutNum, m_layoutMax) = (time == 0, time, longest, layers, most);
        (m_groupID, m_level, m_priority) = (row.groupID, row.level, row.priority);
        (m_iconId, m_iconPriority, m_buffDescribeIsVisable, m_canBeenVisable) =
            (row.BUFF_ICON, row.IconVfxpriority, row.buffDescribeIsVisable, row.canBeenVisable == 1);
        (m_type, m_typeSubclass, m_typeMinSubclass) = ((EBuffType)row.type, (EBuffTypeSubclass)row.typeSubclass,
            (EBuffTypeMinSubclass)row.typeMinSubclass);
        (m_diffCasterKeep, m_replace, m_remainTriggerCount) = (row.diffCasterKeep == 1, row.Replace == 1, row.allLastCount);
        if (row.EffectType is [var effect, ..] values)
            (m_effectType, m_effectParam) = ((EBuffEffectType)effect, values.Count > 1 ? values[1] : 0);
        InitTriggers(row, manager.FixActivateEffect(fixType, row.ActivateEffect));
        InitAttributeValue();
    }

    // Where the server runs the fight, its attribute values already include the buffs.
    private void InitAttributeValue()
    {
        if (!IsLocal || m_attrPara == null || m_target == null) return;
        if (m_triggerEffectType is not (BuffTriggerEffectType.None or BuffTriggerEffectType.Shield)) return;
        m_attributeValue = [];
        foreach (var row in m_attrPara)
        {
            if (row is not [_, var attribute, var value, var rate, ..]) continue;
            var own = m_target.GetBattleProp((CharacterBattleAttribute)attribute, false);
            m_attributeValue[attribute] = (int)(m_layoutNum * (value + (float)(own * rate) / 10000));
        }
    }

    public void LayoutNumChange(int layers)
    {
        if (layers == m_layoutNum) return;
        m_layoutNum = layers;
        InitAttributeValue();
        TriggerAuraEffect(BuffTriggerAuraType.LayoutNumAchieve, 0);
        TriggerAuraEffect(BuffTriggerAuraType.LayoutNumLess, 0);
    }

    /// <summary>The buff's current effect on a property.</summary>
    public long GetAttributeValue(CharacterBattleAttribute type)
    {
        if (m_attributeValue == null || !m_attributeValue.TryGetValue((int)type, out var value)) return 0;
        if (m_effectType != EBuffEffectType.HolyShieldState) return value;
        return m_target != null && m_target.BattleHolyShield > 0 == m_effectParam >= WhileShielded ? value : 0;
    }

    // Always 0: buffs affect properties and shields, never a cool-down directly.
    public float GetSkillCDFix(uint skill) => 0;

    public int GetDamagePlus() => 0;

    /// <summary>Applies the server's update of an active buff.</summary>
    public void Take(GS2U_UpdateBuff news) =>
        (m_layoutNum, m_lifeTime, m_remainTriggerCount) = (news.m_layoutNum, news.m_allValidTime, news.m_remainTriggerCount);

    public void Update(float dt)
    {
        if (BattleManager.Instance.Pause) return;
        UpdateBuffEffect(dt);
        TriggerAuraEffect(BuffTriggerAuraType.Delta, dt);
    }

    private void UpdateBuffEffect(float dt)
    {
        if (IsLocalMode && HasTriggerType(BuffTriggerType.Delta)) UpdateTrigger(dt);
        var spent = IsLocalMode && m_triggerEffectType == BuffTriggerEffectType.Shield && m_shieldValue == 0;
        if (!m_isForever) m_lifeTime -= dt;
        if (spent || !m_isForever && m_lifeTime <= 0) (m_lifeTime, m_canDestroy) = (0, true);
    }
}
