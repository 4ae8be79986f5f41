using Common;
using Mirad;

namespace VeRazov;

// Skills without a button, which are triggered by events.
public sealed partial class SkillComponent
{
    private const float NearEnemy = 8;
    private const int Always = 10000;
    // Those that set each other off would otherwise become more in every frame.
    private const int MostAtOnce = 20;

    private readonly record struct PendingCast(uint Skill, List<ulong>? Targets, bool WithServer, SkillProtoClient Proto);

    // Casts waiting for the next update, and those being processed in this one.
    private readonly List<PendingCast> m_passivityCache = [], _firing = [];
    private int m_relicElement;

    /// <summary>Triggers every passive skill that reacts to this event and whose conditions are met.</summary>
    /// <param name="by">The skill that is the event; 0 for none.</param>
    public void OnTriggerSkill(ETriggerSkillType type, uint by = 0)
    {
        var passive = m_skill[(int)SkillShowType.PassiveSkill];
        for (var i = 0; i < passive.Count; i++)
            if (GetSkillProto(passive[i], 1)?.TrigPara is { } rules && Fires(rules, type, passive[i] == by))
                m_owner?.UseSkill(passive[i], null, 0);
    }

    private bool Fires(List<List<int>> rules, ETriggerSkillType type, bool byItself)
    {
        int? chance = null;
        foreach (var rule in rules)
        {
            if (rule is not { Count: > 0 }) continue;
            var value = rule.Count > 1 ? rule[1] : 0;
            if (rule[0] == (int)type) chance ??= value;
            else if (!Holds((ETriggerSkillType)rule[0], value)) return false;
        }
        if (chance is not { } needed) return false;
        return type switch
        {
            // It would answer itself in every frame.
            ETriggerSkillType.Attack when byItself && needed >= Always => false,
            ETriggerSkillType.Dead or ETriggerSkillType.EnterMap => true,
            ETriggerSkillType.RelicAppear => m_relicElement >= 1 && m_relicElement == needed,
            < ETriggerSkillType.HPLow => Dice.Range(0, Always + 1) <= needed,
            _ => false,
        };
    }

    private bool Holds(ETriggerSkillType condition, int value) => m_owner is { } owner && condition switch
    {
        ETriggerSkillType.HPLow => (float)owner.BattleHp / owner.MaxHP <= value / 10000f,
        ETriggerSkillType.HPHigh => (float)owner.BattleHp / owner.MaxHP >= value / 10000f,
        ETriggerSkillType.EnemyLow => CountNearEnemies(owner) <= value,
        ETriggerSkillType.EnemyHigh => CountNearEnemies(owner) >= value,
        ETriggerSkillType.HaveHolyShield => owner.BattleHolyShield > 0,
        ETriggerSkillType.NoHolyShield => owner.BattleHolyShield <= 0,
        _ => false,
    };

    private static int CountNearEnemies(Character owner)
    {
        var count = 0;
        foreach (var code in owner.GetTargetList((int)Force.Enemy))
            if (GameSceneManager.Instance.FindEntity(code) is Character enemy && Vector3.Distance(enemy.position, owner.position) <= NearEnemy)
                count++;
        return count;
    }

    public void RelicOnTriggerSkill(int element)
    {
        SetRelicElement(element);
        OnTriggerSkill(ETriggerSkillType.RelicAppear);
    }

    public void SetRelicElement(int element) => m_relicElement = element;

    /// <summary>Does the character have a skill that can save it from death?</summary>
    public bool IsCanTriggerDeadSkill()
    {
        foreach (var id in m_skill[(int)SkillShowType.PassiveSkill])
            if (GetSkillProto(id, 1)?.SavesFromDeath == true && IsCanUseSkill(id) == EUseSkillError.None) return true;
        return false;
    }

    /// <summary>Casts a passive skill in the next update, in addition to the owner's current action.</summary>
    public void CreatePassivitySkill(uint id, List<ulong>? targetCodeList, bool withServer)
    {
        if (GetSkillProto(id, 1) is { } proto)
            m_passivityCache.Add(new PendingCast(id, targetCodeList, withServer, proto));
    }

    private void CastPassiveSkills()
    {
        if (m_passivityCache.Count == 0) return;
        _firing.AddRange(m_passivityCache);
        m_passivityCache.Clear();
        // A cast may change the skill book, which clears the remaining ones.
        for (var i = 0; i < _firing.Count; i++)
        {
            try
            {
                Cast(_firing[i]);
            }
            catch (Exception e)
            {
                ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
            }
        }
        _firing.Clear();
    }

    private void Cast(PendingCast cast)
    {
        if (m_owner == null) return;
        if (cast.WithServer || IsCanUseSkill(cast.Skill) == EUseSkillError.None && m_skillCache.Count(cast.Skill) < MostAtOnce)
        {
            var targets = cast.WithServer ? cast.Targets : CombatUtils.GetSkillTarget(m_owner, cast.Proto, true, null);
            if (Create(m_owner, cast.Skill) is { } skill && m_skillCache.EnCache(skill) != 0)
            {
                skill.InitSkill(targets, cast.WithServer);
                SaveLastSkill(cast.Skill);
                UpdateEnough(cast.Skill);
            }
        }
        // Has to end here even when the skill failed, or the character would be stuck between life and death.
        if (cast.Proto.SavesFromDeath) m_owner.SetHardControl(EHardControlType.LimitDead, false);
    }
}
