using System.Diagnostics.CodeAnalysis;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Decides what a character does. Its actions take turns: one runs each frame until it has nothing more to do. Derived classes define the actions.
/// </summary>
public abstract class AIState
{
    /// <summary>One action; false when the next one should take over.</summary>
    protected internal delegate bool ActionFun(float dt);

    protected const float Near = 0.1f;
    private const float SameSpot = 0.01f, SamePlace = 3, SearchPause = 1;

    private readonly List<ActionFun> action = [];
    private readonly List<uint> skillList = [];
    private int index;
    private bool run;
    protected bool m_isOperation;
    protected float m_attackDelay, m_operactionTime;
    protected internal float m_getPosTime;
    private ulong m_superTarget;
    private bool m_isForceAttackPos;
    private Vector3 _goal;
    private float _nextSearch;
    private bool _hasWay;
    private readonly Func<Character, Character, bool> _isWanted, _isPreferred;
    private readonly Func<uint, bool> _hasTarget;

    protected AIState(Character owner)
    {
        Owner = owner;
        _isWanted = (_, enemy) => IsWanted(enemy);
        _isPreferred = (_, enemy) => IsWanted(enemy) && IsVulnerable(enemy);
        _hasTarget = HasTarget;
        Init();
    }

    public Character Owner { get; }
    /// <summary>One of <see cref="EAutoBattle"/>.</summary>
    public int Level { get; set; } = (int)EAutoBattle.Close;
    /// <summary>The boss that is casting a great skill.</summary>
    public ulong m_bossID { get; private set; }
    /// <summary>Keeps its current attack position.</summary>
    public bool ForceAttackPos { get => m_isForceAttackPos; set => m_isForceAttackPos = value; }

    public bool Run
    {
        get => run;
        set
        {
            run = value;
            if (value) OpenAI();
            else CloseAI();
        }
    }

    /// <summary>The character is controlled by hand, so the AI pauses.</summary>
    public bool Operation
    {
        get => m_isOperation;
        set
        {
            m_isOperation = value;
            SetOperation();
        }
    }

    /// <summary>The current action; null for an AI without any.</summary>
    internal ActionFun? Current => index < action.Count ? action[index] : null;

    public void MoveNext()
    {
        if (++index >= action.Count) Reset();
    }

    protected void AddAction(ActionFun act) => action.Add(act);

    public void Reset()
    {
        index = 0;
        m_getPosTime = m_attackDelay = 0;
    }

    protected virtual void Init() { }
    protected virtual void SetOperation() { }
    protected virtual void OpenAI() { }
    protected virtual void CloseAI() { }

    /// <summary>The owner has begun to cast a skill.</summary>
    public virtual void UseSkillStart(uint skill) { }

    /// <summary>Called every frame, even when the AI is off.</summary>
    public virtual void NormalUpdate(float dt) { }

    public virtual void Update(float dt)
    {
        m_attackDelay = Math.Max(m_attackDelay - dt, 0);
        m_getPosTime = Math.Max(m_getPosTime - dt, 0);
        if (m_operactionTime == 0) return;
        m_operactionTime = Math.Max(m_operactionTime - dt, 0);
        if (m_operactionTime == 0) Operation = false;
    }

    /// <summary>Pauses the AI for some seconds.</summary>
    public void SetOperationTime(float seconds)
    {
        Operation = true;
        m_operactionTime = seconds;
    }

    public void ClearOperationTime() => m_operactionTime = 0;

    /// <summary>The target that has priority over all others, as long as it is an enemy.</summary>
    public void SetSuperTarget(ulong code) => m_superTarget = code;

    public void AvoidBossSkill(ulong code) => m_bossID = code;

    /// <summary>The attack position has just been chosen and is kept for a second.</summary>
    public void ResetGetPosTime() => m_getPosTime = 1;

    public bool HasBossTarget() => CombatUtils.FacesBoss(Owner);

    /// <summary>The action that fights.</summary>
    protected bool Combat(float dt)
    {
        // While the map guides the player, it only walks.
        if (Owner.IsLocalPlayer() && GameSceneManager.Instance.mapsettingData?.AutoWayPoints != null) return false;
        if (!Owner.IsCanRunAI() || m_isOperation) return true;
        return IsCanCombat() && Attack();
    }

    protected virtual bool IsCanCombat()
    {
        var view = CombatUtils.ViewOf(Owner);
        if (!GameSceneManager.Instance.IsBattleFieldGuide) view = Math.Min(view, CombatUtils.m_searchViewDistance);
        foreach (var code in Owner.GetTargetList((int)Force.Enemy))
        {
            if (GameSceneManager.Instance.FindEntity(code) is not Character enemy) continue;
            if (Owner.GetDistance2d(enemy.position) > view) continue;
            if (enemy.IsCanAttack() && !enemy.HasFlag(ECharacterFlag.Dead | ECharacterFlag.WillDead) && IsWanted(enemy)) return true;
        }
        return false;
    }

    /// <summary>False for an enemy that is ignored for the time being.</summary>
    protected virtual bool IsWanted(Character enemy) => true;

    protected bool Attack()
    {
        var skill = FindSkill();
        if (skill == 0 || FindAttackableTarget(skill) is not { } target) return false;
        AttackTarget(target, skill);
        return true;
    }

    protected void AttackTarget(Character target, uint skill) =>
        TryAttack(target, skill, target == Owner ? Owner.position : GetAttackPos(target, CombatUtils.GetSkillMaxRange(Owner, target, skill)));

    /// <summary>The skill to cast now; 0 for none. The skill with the longest cool-down is considered the strongest.</summary>
    protected virtual uint FindSkill()
    {
        if (Owner.skillComponent is not { } skills) return 0;
        skillList.Clear();
        AddReady(skills, SkillShowType.ActiveSkill, SkillIndexType.Self);
        AddReady(skills, SkillShowType.BaseSkill, SkillIndexType.Self);
        return Strongest(skills);
    }

    protected uint Strongest(SkillComponent skills) => skills.Strongest(skillList);

    /// <summary>The skills that could be cast now, after the call of <see cref="AddReady(SkillComponent,SkillShowType,SkillIndexType)"/>.</summary>
    protected List<uint> Candidates => skillList;

    protected void AddReady(SkillComponent skills, SkillShowType type, SkillIndexType places) =>
        skills.AddReady(skillList, type, places, _hasTarget);

    protected void AddReady(SkillComponent skills, uint skill) => skills.AddReady(skillList, skill, _hasTarget);

    /// <summary>A skill that is only for others than are there must not keep the rest from being cast.</summary>
    protected bool HasTarget(uint skill) => CombatUtils.HasTarget(Owner, skill, _isWanted);

    /// <summary>Whom an attack is aimed at while the AI fights; null lets the skill choose.</summary>
    public Character? Aim(SkillProtoClient skill) =>
        run && !m_isOperation && skill.m_skillEffect == ESkillEffect.Attack ? FindAttackableTarget(skill.m_id) : null;

    protected virtual Character? FindAttackableTarget(uint skill)
    {
        if (Owner.skillComponent?.GetSkillProto(skill, 1) is not { } proto) return null;
        if (m_superTarget != 0)
        {
            if (FindForCode(m_superTarget) is not { } wanted || !CombatUtils.IsEnemy(Owner, wanted)) m_superTarget = 0;
            else if (IsWanted(wanted) && IsVulnerable(wanted)) return wanted;
        }
        // Whom nothing hurts comes last: it may stay so until the others are dead.
        var main = CombatUtils.GetSkillMainTarget(Owner, proto, true, _isPreferred);
        if (main == 0) main = CombatUtils.GetSkillMainTarget(Owner, proto, true, _isWanted);
        return GameSceneManager.Instance.FindEntity(main) is Character target && !target.IsDungeon() ? target : null;
    }

    private static bool IsVulnerable(Character enemy) => !enemy.HasFlag(ECharacterFlag.Invincible);

    private static Character? FindForCode(ulong code) =>
        GameSceneManager.Instance.FindEntity(code) is Character found && found.IsCanAttack() && !found.IsDead() ? found : null;

    /// <summary>The position from which to attack.</summary>
    protected abstract Vector3 GetAttackPos(Character target, float range);

    protected virtual void TryAttack(Character target, uint skill, Vector3 place)
    {
        if (Owner.GetDistance2d(place) > Near || m_attackDelay != 0) CreateMoveAction(place);
        else if (target.IsCanAttack()) CreateUseSkillAction(skill);
    }

    protected void CreateUseSkillAction(uint skill)
    {
        if (!Owner.IsCanUseSkill() || Owner.skillComponent is not { } skills) return;
        if (Owner.CurrentSkill is { } running && skills.IsBaseSkillId(running.SkillID) && skills.IsBaseSkillId(skill))
            running.SetChangeSkillID(skill);
        else if (!Owner.IsUseSkilling()) Owner.UseSkill(skill, null, 0);
    }

    protected void CreateMoveAction(Vector3 target)
    {
        if (!Owner.IsCanMove() || Owner.GetDistance2d(target) <= SameSpot || KeepsWay(target)) return;
        Owner.SearchPath(target, 0, !Owner.IsFollowObject(), out var path);
        (_goal, _nextSearch, _hasWay) = (target, Clock.Time + SearchPause, CheckPosList(path));
        if (CheckPosList(path)) OnPathFound(path);
        CreateMoveAction(path);
        if (path != null) Path2dPool.sharedInstance.Free(ref path);
    }

    // The search for a way around corners takes long, so its result is kept for a while, even if there is none.
    private bool KeepsWay(Vector3 target) => Clock.Time < _nextSearch && (Owner.IsMoveState() || !_hasWay)
        && Vector3.Distance(target, _goal) < SamePlace
        && GameSceneManager.Instance.navigator?.CanGoDirect(Owner.position2d, target.ToVector2(), !Owner.IsFollowObject()) == false;

    protected virtual void OnPathFound(List<Vector2> path) { }

    protected void CreateMoveAction(List<Vector2>? path)
    {
        if (!Owner.IsCanMove()) return;
        if (CheckPosList(path)) Owner.MoveTo(path, 0);
        else m_isForceAttackPos = false;
    }

    /// <summary>Does the path lead anywhere? Its first point is the start.</summary>
    protected static bool CheckPosList([NotNullWhen(true)] List<Vector2>? path) => path is { Count: > 1 };
}
