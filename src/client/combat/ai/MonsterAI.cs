/*
 * Decides what a monster does and how it fights. Init picks the actions by the configured kind,
 * and Update runs the timers of bosses and counter-attacks before the base class. For combat,
 * FindAttackableTarget chooses whom to fight, GetAttackPos asks MonsterAIManager for a place, and
 * TryAttack walks there or uses the skill. OpenAI and CloseAI add the monster to that manager and
 * remove it, which also gives up its place.
 */
using VeRazov;

namespace Mirad;

/// <summary>
/// The AI of monsters run by this client. Some also follow a route, flee along it, or guide the player; bosses have phases.
/// </summary>
public sealed partial class MonsterAI : AIState
{
    /// <summary>
    /// Cast straight from the number in the configuration, so the values must stay as they are.
    /// </summary>
    private enum MonsterAIType { None = 0, Passivity = 1, Active = 2, Carrier = 3, ViewActive = 4, Compared = 5, Escape = 6, Bomb = 7 }

    private const int StandsStill = 2;
    private const float AtPoint = 0.1f, AtLeadersPoint = 0.3f, TalkDistance = 1, TalkSeconds = 2;

    // Points of the route where the monster has spoken, counted from 1.
    private readonly HashSet<int> m_chated = [];
    private bool m_startEscape;

    public MonsterAI(Monster owner) : base(owner)
    {
        // Without this the countdown would be 0 and the boss would rage in its first moment of
        // combat.
        if (owner.IsMonsterBoss() && BossData is { KB_AI: not 0 } row) m_aiKBCD = row.KB_time / 1000f;
    }

    private MonsterBaseData? cfgData => ((Monster)Owner).MonsterBaseData;
    private MonsterAIType Kind => (MonsterAIType)(cfgData?.MonsterAI ?? 0);
    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>
    /// Fighting is added before walking. Bomb, Escape and Passivity are tested before the boss
    /// case, so a boss of such a kind gets no BossCombat. Without a configuration there are no
    /// actions.
    /// </summary>
    protected override void Init()
    {
        if (cfgData == null) return;
        switch (Kind)
        {
            case MonsterAIType.Bomb:
                AddAction(NomalToWayPoint);
                break;
            case MonsterAIType.Escape:
                AddAction(EscapeCombat);
                AddAction(EscapeToWayPoint);
                break;
            case MonsterAIType.Passivity:
                AddAction(PassivityCombat);
                AddAction(PassivityToWayPoint);
                break;
            case var _ when Owner.IsMonsterBoss():
                AddAction(BossCombat);
                break;
            default:
                AddAction(Combat);
                if (cfgData.MoveType != StandsStill) AddAction(NomalToWayPoint);
                break;
        }
    }

    protected override void OpenAI() => MonsterAIManager.Instance.Add(this);
    protected override void CloseAI() => MonsterAIManager.Instance.Remove(this);

    public override void Update(float dt)
    {
        // Comes before the actions, so a cooldown that reaches 0 or a call that ends counts in the
        // same frame.
        UpdateBossAICD(dt);
        ChangeCounterAttack(dt);
        base.Update(dt);
    }

    /// <summary>
    /// Makes NomalToWayPoint walk on for a Bomb, whatever enemies are near.
    /// </summary>
    protected override bool IsCanCombat() => Kind != MonsterAIType.Bomb && base.IsCanCombat();

    private bool Holds => !Owner.IsCanRunAI() || m_isOperation;

    // Keeps fighting while an enemy is near, even when no skill is ready.
    private bool PassivityCombat(float dt)
    {
        if (Holds) return true;
        if (!IsCanCombat()) return false;
        Attack();
        return true;
    }

    /// <summary>
    /// False while fleeing, which leaves the monster to EscapeToWayPoint.
    /// </summary>
    private bool EscapeCombat(float dt) => Holds || !m_startEscape && PassivityCombat(dt);

    public override void UseSkillStart(uint skill)
    {
        if (Owner.skillComponent is not { } skills || skills.GetSkillProto(skill, 1) is not { } proto) return;
        // The later hits of a combo follow without a pause.
        if (proto.m_showType != SkillShowType.BaseSkill || skill == skills.GetBaseSkillID(SkillIndexType.Self))
            m_attackDelay = proto.m_attackDelay;
    }

    protected override Vector3 GetAttackPos(Character target, float range) => MonsterAIManager.Instance.GetAttackPos(this, target, range);

    protected override void TryAttack(Character target, uint skill, Vector3 place)
    {
        if (Owner.skillComponent is not { } skills || cfgData is not { } row) return;
        // While the delay lasts, only the later hits of the base combo get through; the monster
        // doesn't walk to its place either.
        if (m_attackDelay != 0 && (!skills.IsBaseSkillId(skill) || skill == skills.GetBaseSkillID(SkillIndexType.Self)))
            return;
        // Walking a route uses SpeedRadius, so the fighting speed has to be set again here.
        SetSpeed(row.Speed);
        if (Owner.GetDistance2d(place) > Near)
        {
            if (row.MoveType != StandsStill) CreateMoveAction(place);
        }
        else if (target.IsCanAttack())
        {
            CreateUseSkillAction(skill);
        }
    }

    private void SetSpeed(float speed)
    {
        if (speed > 0 && Owner.GetBattleProp(CharacterBattleAttribute.Speed, false) != (long)speed) Owner.Speed = speed;
    }

    protected override Character? FindAttackableTarget(uint skill)
    {
        var target = CombatUtils.IsFriend(Scene.localPlayer, Owner) ? base.FindAttackableTarget(skill) : GetNormalTarget(skill);
        // A boss lets go of a target beyond its WatchRadius. Without a configuration the
        // comparison with null is false and the target is kept.
        return target != null && Owner.IsMonsterBoss() && Owner.GetDistance2d(target.position) > cfgData?.WatchRadius ? null : target;
    }

    // Escorted characters are attacked first.
    private Character? GetNormalTarget(uint skill) =>
        CombatUtils.GetSkillTarget(Owner, skill, true) is { Count: > 0 } targets
        ? GetFriendMonster(targets, false) ?? base.FindAttackableTarget(skill) : null;

    /// <summary>
    /// The first match in the order of the list wins; null sends GetNormalTarget on to the base
    /// search.
    /// </summary>
    private static Character? GetFriendMonster(List<ulong> targets, bool isPassivity)
    {
        var kind = isPassivity ? MonsterAIType.Passivity : MonsterAIType.Active;
        foreach (var code in targets)
            if (Scene.FindEntity(code) is Monster monster && monster.MonsterBaseData?.MonsterAI == (int)kind
                && CombatUtils.IsFriend(Scene.localPlayer, monster)) return monster;
        return null;
    }
}
