using MapElement;
using VeRazov;

namespace Mirad;

/// <summary>
/// Fights for a monster that this client runs. Some also walk a route, flee along it, or lead the player; bosses have phases, which stand in
/// MonsterAI.Boss.cs.
/// </summary>
public sealed partial class MonsterAI(Monster owner) : AIState(owner)
{
    private enum MonsterAIType { None = 0, Passivity = 1, Active = 2, Carrier = 3, ViewActive = 4, Compared = 5, Escape = 6, Bomb = 7 }

    private const int StandsStill = 2;
    private const float AtPoint = 0.1f, AtLeadersPoint = 0.3f, TalkDistance = 1;

    // Places of the route where the monster has spoken, counted from 1.
    private readonly HashSet<int> m_chated = [];
    private bool m_startEscape;

    private MonsterBaseData? cfgData => ((Monster)Owner).MonsterBaseData;
    private MonsterAIType Kind => (MonsterAIType)(cfgData?.MonsterAI ?? 0);
    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void Init()
    {
        ClearAction();
        if (cfgData == null) return;
        switch (Kind)
        {
            case MonsterAIType.Bomb:
                AddAction(NomalToWayPoint);
                break;
            case MonsterAIType.Escape:
                AddAction(dt => !m_startEscape && Fight(dt));
                AddAction(EscapeToWayPoint);
                break;
            case MonsterAIType.Passivity:
                AddAction(Fight);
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

    public override void ResetData()
    {
        ResetBossAIData();
        (m_startEscape, m_isCounterAttack, m_counterAttackTime) = (false, false, 0);
        Init();
    }

    protected override void OpenAI() => MonsterAIManager.Instance.Add(this);
    protected override void CloseAI() => MonsterAIManager.Instance.Remove(this);

    public override void Update(float dt)
    {
        UpdateBossAICD(dt);
        ChangeCounterAttack(dt);
        base.Update(dt);
    }

    protected override bool IsCanCombat() => Kind != MonsterAIType.Bomb && base.IsCanCombat();

    private bool Holds => !Owner.IsCanRunAI() || m_isOperation;

    // Goes on fighting as long as somebody is near, also while no skill is ready.
    private bool Fight(float dt)
    {
        if (Holds) return true;
        if (!IsCanCombat()) return false;
        Attack();
        return true;
    }

    public override void UseSkillStart(uint skill)
    {
        if (Owner.skillComponent is not { } skills || skills.GetSkillProto(skill, 1) is not { } proto) return;
        // The later blows of a combo come without a pause.
        if (proto.m_showType != SkillShowType.BaseSkill || skill == skills.GetBaseSkillID(SkillIndexType.Self)) m_attackDelay = proto.m_attackDelay;
    }

    protected override Vector3 GetAttackPos(Character target, float range) => MonsterAIManager.Instance.GetAttackPos(this, target, range);

    protected override void TryAttack(Character target, uint skill, Vector3 place)
    {
        if (Owner.skillComponent is not { } skills || cfgData is not { } row) return;
        if (m_attackDelay != 0 && (!skills.IsBaseSkillId(skill) || skill == skills.GetBaseSkillID(SkillIndexType.Self))) return;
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
        var target = CombatUtils.IsFriend(Scene.localPlayer, Owner) ? null : FindEscorted(skill);
        target ??= base.FindAttackableTarget(skill);
        return target != null && Owner.IsMonsterBoss() && Owner.GetDistance2d(target.position) > cfgData?.WatchRadius ? null : target;
    }

    // Whom the player protects is attacked first.
    private Character? FindEscorted(uint skill)
    {
        foreach (ulong code in CombatUtils.GetSkillTarget(Owner, skill, true))
            if (Scene.FindEntity(code) is Monster monster && monster.MonsterBaseData?.MonsterAI == (int)MonsterAIType.Active && CombatUtils.IsFriend(monster, Scene.localPlayer))
                return monster;
        return null;
    }

    // The routes.

    private List<int>? Route => cfgData?.WayPoint;

    private WayPointNode? NearestOnRoute(Character? who) => who == null ? null : Scene.FindMonsterNearestWayPointDoNotStart(who.position, Route);

    private WayPointNode? After(WayPointNode point)
    {
        int place = Route?.IndexOf(point.index) ?? -1;
        return place >= 0 && place + 1 < Route!.Count ? Scene.FindMonsterWayPointById(Route[place + 1]) : null;
    }

    private bool NomalToWayPoint(float dt)
    {
        if (Holds) return true;
        if (IsCanCombat()) return false;
        if (StartWalk() is not { } here || NearestOnRoute(Scene.localPlayer) is not { } players) return true;
        // It leads, and waits for whoever falls behind.
        if (players.index < here.index && Owner.GetDistance2d(Scene.localPlayer!.position) > cfgData!.WatchRadius) return true;
        WalkOn(here, AtLeadersPoint, false);
        return true;
    }

    private bool PassivityToWayPoint(float dt)
    {
        if (Holds) return true;
        if (IsCanCombat()) return false;
        if (StartWalk() is { } here) WalkOn(here, AtPoint, true);
        return true;
    }

    private bool EscapeToWayPoint(float dt)
    {
        if (Holds) return true;
        if (!m_startEscape) return false;
        if (StartWalk() is { } here) WalkOn(here, AtPoint, false);
        return true;
    }

    private WayPointNode? StartWalk()
    {
        SetSpeed(cfgData?.SpeedRadius ?? 0);
        var here = NearestOnRoute(Owner);
        if (here != null) CheckChat(here);
        return here;
    }

    private void WalkOn(WayPointNode here, float near, bool unseenAtOnce)
    {
        if (Owner.GetDistance2d(here.pos) <= near && After(here) is { } next) MoveToPoint(next.pos, unseenAtOnce);
        else if (!Owner.IsMoveState()) MoveToPoint(here.pos, unseenAtOnce);
    }

    private void MoveToPoint(Vector3 point, bool unseenAtOnce)
    {
        if (unseenAtOnce && !CameraManager.Instance.GetViewFrustum().IntersectsWithoutBoxTest(Owner.LogicBodyBounds)) Owner.SetPosition(point.GetTerrainPosition(), true);
        else CreateMoveAction(point);
    }

    private void CheckChat(WayPointNode point)
    {
        int place = (Route?.IndexOf(point.index) ?? -1) + 1;
        if (place < 1 || Owner.GetDistance2d(point.pos) >= TalkDistance || MonsterChatData.Get($"{Owner.dataId}_{place}") is not { } row || !m_chated.Add(place)) return;
        if (Owner.gameObject.OrNull() is { } body) PopDialogManager.Instance.TryGetFreeText(body, Owner.code, TextManager.Instance.GetStringByName(row.StringID), Color.White, 2);
    }

    /// <summary>Flees along its route, or stops fleeing.</summary>
    public void Escape(bool start)
    {
        m_startEscape = start;
        Owner.BaseSpeed = 1;
        if (!start || cfgData is not { } row) return;
        BattleUIManager.Instance.StartEscape((Monster)Owner);
        Owner.BaseSpeed = row.SpeedRadius / 100f / Owner.Speed;
    }
}
