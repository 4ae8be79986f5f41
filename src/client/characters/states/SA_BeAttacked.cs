using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Takes a hit: staggers, is pushed back, and now and then falls off the edge of the world.</summary>
public sealed class SA_BeAttacked : CharacterAutomatState
{
    const float FallSpeed = 5, FallSeconds = 1, FallHeight = 5, SinkSpeed = 2, SinkSeconds = 2;

    uint m_skillId;
    int m_skillHitCount = -1;
    Vector3 m_horizontalDir, m_initPos;
    // The push: how far, in how many seconds, and how many have passed.
    float m_offset, m_time, m_repelTime;
    // Set while the character falls.
    Curve? m_curve;
    float m_dropTime;

    public SA_BeAttacked() => RegisterTransitions([
        (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Dead, EntityState.Dead), (SA_Condition.HardControl, EntityState.HardControl),
        (SA_Condition.Move, EntityState.Move), (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.Bonfire, EntityState.Bonfire),
        (SA_Condition.SceneJump, EntityState.SceneJump)]);

    public override uint stateID() => (uint)EntityState.BeAttacked;

    static SkillConfigData? TimelineOf(uint skill) =>
        SkillManager.Instance.GetSkillProto(skill) is { } proto ? AnimationEventData.GetSkillData(proto.m_actionID) : null;

    public override bool IsCanTransition(int condition)
    {
        if (m_owner == null) return false;
        return condition switch
        {
            SA_Condition.StateEnd => m_curve == null && m_owner.IsPlayEnd(),
            SA_Condition.Move or SA_Condition.UseSkill => !(m_owner.IsMonster() && !m_owner.IsMonsterBoss() && GameSceneManager.Instance.isLocalMode)
                && TimelineOf(m_skillId)?.IsInBeAttackState != true,
            _ => true,
        };
    }

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        Refresh(false);
    }

    /// <summary>Takes the hit of the command, unless it is the one that is being shown.</summary>
    public override void Refresh(bool flag)
    {
        m_controlCmd = m_owner.actionCmdController?.GetCmd();
        if (m_controlCmd?.CreateReader() is not { } hit) return;
        int index = hit.Read<int>();
        uint skill = hit.Read<uint>();
        if (index == m_skillHitCount && skill == m_skillId) return;
        (m_skillHitCount, m_skillId, m_horizontalDir, m_initPos) = (index, skill, hit.Read<Vector3>(), m_owner.position);
        if (m_curve != null || StartsToFall()) return;
        StartPush();
        if (m_owner is Monster { MonsterBaseData.Direction: 1 }) m_owner.SetDirection(-m_horizontalDir);
        string clip = !m_owner.IsPlayer() ? "hit_1" : m_owner.IsInFlyState() ? "hit_fly" : Dice.Range(1, 4) == 1 ? "hit_2" : "hit_1";
        m_owner.PlayAnimation(clip, WrapMode.Once);
    }

    bool StartsToFall()
    {
        if (m_owner is not Monster || GameSceneManager.Instance.navigator is not { } navigator) return false;
        var ahead = m_owner.position + m_owner.AttackDir;
        if (navigator.GetCellFlag(ahead.x, ahead.z, false) is not (PathGirdData.Flag.Magma or PathGirdData.Flag.Cliff)) return false;
        m_curve = GameConfigManager.Instance.m_deadCurve is [var first, ..] ? first : Curve.Linear((0, 0), (0.5f, 1), (1, 0));
        m_dropTime = 0;
        m_owner.PlayAnimation("dead", WrapMode.ClampForever);
        return true;
    }

    void StartPush()
    {
        // A hit that pushes nobody ends the push of the one before.
        (m_offset, m_time, m_repelTime) = (0, 0, 0);
        if (TimelineOf(m_skillId) is not { IsOpenHitOffset: true } timeline || m_owner.IsMonsterBoss() && !timeline.IsRepelBoss) return;
        if (m_skillHitCount < 0 || !(m_skillHitCount < timeline.HitOffset?.Count) || timeline.HitOffset[m_skillHitCount] is not { m_offset: > 0 } push) return;
        var scene = GameSceneManager.Instance;
        if (CombatUtils.IsMutilMap() || scene.IsPvPGuide || scene.IsBattleFieldGuide || m_owner is Monster { MonsterBaseData.CanRepel: 0 }) return;
        (m_offset, m_time) = (push.m_offset, push.m_time);
    }

    public override void Update(float dt)
    {
        if (m_curve != null)
        {
            Fall(dt);
            return;
        }
        if (m_offset == 0) return;
        m_repelTime += dt;
        float way = m_time > 0 ? Math.Min(m_repelTime / m_time, 1) : 1;
        var (from, to) = (m_owner.position2d, (m_initPos + m_horizontalDir * (m_offset * way)).ToVector2());
        if (GameSceneManager.Instance.navigator?.Raycast2d(from, to, out var hit, true) == true) to = hit;
        m_owner.SetPosition(to.GetTerrainPosition(), true);
        if (way >= 1) m_offset = 0;
    }

    void Fall(float dt)
    {
        m_dropTime += dt;
        if (m_dropTime < FallSeconds)
        {
            var dir = m_owner.AttackDir;
            var place = (m_owner.position + dir * (FallSpeed * dt)).GetTerrainPosition();
            place.y += FallHeight / Math.Max(m_curve!.Length, 0.01f) * m_curve.Evaluate(m_dropTime / FallSeconds * m_curve.Length);
            m_owner.SetPosition(place, true);
            m_owner.SetDirection(-dir);
        }
        else if (m_dropTime < FallSeconds + SinkSeconds)
        {
            m_owner.SetPosition(m_owner.position + Vector3.Down * (SinkSpeed * dt), true);
        }
        else
        {
            m_owner.SpecDead = true;
            m_owner.SetBattleHP(0, HPUpdateType.Skill);
            CombatUtils.TriggerDead(m_owner, null);
        }
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (m_owner.actionCmdController is { } controller && controller.GetCmdType() is ((int)EActionCmdId.BeAttacked or 0)) controller.StopAction();
        // Whoever could not move for a while is not rushed away at once.
        if (m_owner.IsLocalPlayer() && TimelineOf(m_skillId)?.IsInBeAttackState == true) Skill.RushCD = WallClock.Now;
        (m_offset, m_time, m_repelTime, m_dropTime, m_skillId, m_skillHitCount, m_curve) = (0, 0, 0, 0, 0, -1, null);
    }
}
