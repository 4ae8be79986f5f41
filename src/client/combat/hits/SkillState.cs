using Common;
using Mirad;

namespace VeRazov;

/// <summary>
/// The hit stage of a cast: the duration of its animations, its direction, and its targets. Derived classes hit in other ways.
/// </summary>
public abstract partial class SkillState
{
    protected const string HitSlot = "slot_hit";
    private const float DegreesToRadians = 0.017453292f;

    protected readonly List<Character> m_hitCharacters = [], m_calcTarget = [];
    protected float m_period = 1, m_runtime, m_castTime, m_stateTime;
    protected Skill? m_skill;
    protected bool m_bFinish, m_bStateFinish;
    protected Vector2 m_attackDir;

    private readonly Func<Character, Character, bool> _isInArea;
    // The search area, computed once per search instead of once per character.
    private (TargetSearchType Type, Vector2 Centre, float Range, float Angle) _area;

    protected SkillState()
    {
        AnyHitTest = CanAttack;
        _isInArea = (_, tar) => Reaches(_area.Type, _area.Centre, m_attackDir, _area.Range, _area.Angle, tar.position2d, tar.CollideRadius);
    }

    /// <summary><see cref="CanAttack"/> as a delegate, allocated only once.</summary>
    protected Func<Character, Character, bool> AnyHitTest { get; }

    /// <summary>The filter for one target search of the current hit.</summary>
    public virtual Func<Character, Character, bool> HitTest(Character self)
    {
        if (m_skill is not { ConfigData: { RangeData: not null } data, TargetPos.Count: 0 } skill || skill.HitCount > data.HitCount)
            return AnyHitTest;
        var (area, body) = (Area(data), BodyFactor(self));
        _area = (area.m_targetSearch, self.position2d + m_attackDir * area.m_offset, area.m_range * body, area.m_angle * body);
        return _isInArea;
    }

    protected float BodyFactor(Character owner) => SkillDef?.m_isScaleForBody == true ? owner.BodyScale : 1;

    public Skill? Skill => m_skill;
    protected Character? Owner => m_skill?.Owner;
    protected SkillProtoClient? SkillDef => m_skill?.SkillDef;
    protected SkillConfigData? Config => m_skill?.ConfigData;
    /// <summary>Seconds since the cast began.</summary>
    public float RunTime => m_runtime;
    /// <summary>Whom the last hit reached.</summary>
    public List<Character> CalcTarget => m_calcTarget;

    /// <summary>The direction of the cast on the ground.</summary>
    public Vector2 AttackDir
    {
        get => m_attackDir;
        set
        {
            m_attackDir = value;
            FixTargetPoints();
        }
    }

    /// <summary>The animations have ended. Effects and missiles they have started may continue.</summary>
    protected virtual bool StateFinish { get => m_bStateFinish; set => m_bStateFinish = value; }

    public bool IsFinish() => m_bFinish;
    public bool IsStateFinish() => StateFinish;
    public void FinishState() => m_bFinish = true;

    public void New(Skill skill)
    {
        m_skill = skill;
        m_bFinish = m_bStateFinish = false;
    }

    public virtual void Initial()
    {
        m_period = m_runtime = 0;
        if (Owner is not { } owner || SkillDef is not { } proto) return;
        if (Config is { } data)
        {
            var timeline = data.TotalFrame / (float)SkillConfigData.FramesPerSecond;
            for (var i = 0; i < proto.m_animations.Count; i++) m_stateTime += TimeOf(owner, proto, i);
            // A body that is hidden, or still being downloaded, has no clips.
            if (m_stateTime == 0 && proto.m_animations.Count > 0) m_stateTime = timeline;
            m_castTime = data.DelayTime / 1000;
            m_period = Math.Max(m_stateTime, (data.DelayTime + data.IntervalTime * data.HitCount) / 1000 + proto.m_bossEarlyTime);
            // A clip that loops has its time all the same, and the blow may come after it.
            if (owner.animation == null) m_period = Math.Max(m_period, timeline);
        }
        var facing = owner.GetFacingDirection2d();
        if (owner.IsPatternEntity()) AttackDir = facing;
        else FaceToDir(FirstDirection(owner, proto, facing));
    }

    private Vector2 FirstDirection(Character owner, SkillProtoClient proto, Vector2 facing)
    {
        if (proto.m_faceToTarget && proto.m_showType == SkillShowType.PassiveSkill) return facing;
        if (proto.m_faceToTarget && m_skill!.Target is { } target && target != owner)
            return Towards(owner.position2d, target.position2d, facing);
        var wish = !proto.m_faceToTarget && owner.IsLocalPlayer() ? PlayerController.curDir : m_skill!.Dirction;
        return wish == Vector2.Zero ? facing : wish.Normalized;
    }

    // If both points are the same there is no direction, so the fallback is used.
    private static Vector2 Towards(Vector2 from, Vector2 to, Vector2 otherwise) => from == to ? otherwise : (to - from).Normalized;

    /// <param name="dt">Seconds since the cast began.</param>
    public virtual void OnTick(float dt)
    {
        UpdateAnimation(dt);
        m_runtime = dt;
        if (dt >= m_stateTime) StateFinish = true;
        UpdateSkillFinish();
        UpdateTurn(dt);
        if (Config is not { DamageType: SkillDamageType.Space } data || m_skill is not { } skill) return;
        // Several may fall into a slow frame, and the cast ends with it. Any of them may end the cast too.
        while (m_skill == skill && m_runtime >= m_castTime && skill.HitCount < data.HitCount)
        {
            m_castTime += data.IntervalTime / 1000;
            skill.OnHit(skill.HitCount < data.BeAttackData?.Count && data.BeAttackData[skill.HitCount].m_isOffset);
        }
    }

    protected virtual void UpdateSkillFinish() => m_bFinish |= m_period <= m_runtime;

    // Some areas don't move with the caster; their positions are stored here when the cast begins.
    private void FixTargetPoints()
    {
        if (m_skill is not { ConfigData: { } data } skill || Owner is not { } owner) return;
        skill.SetPosList();
        if (data.RangeData is not [var area, ..]) return;
        if (area.m_targetSearch == TargetSearchType.TargetCircle)
            skill.SetPosList(skill.Target is { } target && owner.GetDistance2d(target.position) <= data.LimitRange
                ? target.position2d : owner.position2d + m_attackDir * data.LimitRange);
        else if (!data.IsFollow)
            skill.SetPosList(owner.position2d + m_attackDir * area.m_offset);
    }

    /// <summary>Would the first hit reach this target from here?</summary>
    public virtual bool AdvanceCheckAttack(Character tar) =>
        Owner is { } owner && Config?.RangeData is [var area, ..] && IsInside(owner, tar, area);

    /// <summary>Does the present hit reach it?</summary>
    public virtual bool CanAttack(Character self, Character tar) =>
        m_skill is { ConfigData: { RangeData: not null } data } skill && skill.HitCount <= data.HitCount && IsInside(self, tar, Area(data));

    // Each hit has its own area; without one it uses the first.
    private SkillRangeData Area(SkillConfigData data)
    {
        var hit = m_skill!.HitCount;
        return data.RangeData![hit >= 1 && hit <= data.RangeData.Count ? hit - 1 : 0];
    }

    private bool IsInside(Character self, Character tar, SkillRangeData area)
    {
        if (m_skill!.TargetPos.Count == 0)
            return CalcCanAttack(self, tar, area.m_range, area.m_angle, self.position2d + m_attackDir * area.m_offset, area.m_targetSearch);
        foreach (var point in m_skill.TargetPos)
            if (CalcCanAttack(self, tar, area.m_range, area.m_angle, point, area.m_targetSearch)) return true;
        return false;
    }

    protected bool CalcCanAttack(Character owner, Character tar, float range, float angle, Vector2 pos, TargetSearchType type)
    {
        var body = BodyFactor(owner);
        return Reaches(type, pos, m_attackDir, range * body, angle * body, tar.position2d, tar.CollideRadius);
    }

    /// <summary>Does the area reach a character at this position?</summary>
    internal static bool Reaches(TargetSearchType type, Vector2 pos, Vector2 dir, float range, float angle, Vector2 target, float radius)
    {
        var body = new Math2d.Circle(target, radius);
        return type switch
        {
            TargetSearchType.SelfCircle or TargetSearchType.TargetCircle => Math2d.CollisionTest(new Math2d.Circle(pos, range), body),
            TargetSearchType.SelfSector => Math2d.CollisionTest(new Math2d.Sector(pos, range, dir, angle * DegreesToRadians * 0.5f), body),
            TargetSearchType.SelfRectangle => Math2d.CollisionTest(new Math2d.Obb(pos, dir, angle * 0.5f, range, 0), body),
            _ => false,
        };
    }

    public virtual void OnDisable()
    {
        if (m_skill is not { } skill) return;
        if (SkillDef?.m_vfxStopForSelf == true) skill.BreakAwayFromSkill();
        skill.MarkToDelete();
    }

    public void OnDestroy()
    {
        if (m_skill is { } skill)
        {
            skill.ReleaseCollisionHandler();
            skill.StopSkillVfx();
            skill.StopLoopSFX();
            skill.QuitSkillState();
            skill.LeaveBody();
            skill.EndPostProcess();
        }
        StopWarnings();
        if (m_skill != null && Owner is { } owner)
        {
            owner.UseSkillEnd(m_skill.SkillID);
            if (owner.IsLocalPlayer() && m_skill.CanOffset) NetSender.Instance.SendRequestStopMove(owner);
        }
        Uninitialize();
    }

    protected virtual void Uninitialize()
    {
        (m_period, m_runtime, m_castTime, m_stateTime, m_skill) = (1, 0, 0, 0, null);
        m_bFinish = m_bStateFinish = true;
        m_attackDir = Vector2.Zero;
        m_hitCharacters.Clear();
        m_calcTarget.Clear();
        ForgetShow();
    }
}
