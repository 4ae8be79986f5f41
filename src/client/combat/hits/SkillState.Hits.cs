using Mirad;

namespace VeRazov;

// What a hit does to each target, and how it is reported to the server.
public abstract partial class SkillState
{
    private readonly AttackData _hit = new();

    /// <summary>The cast has reached a hit.</summary>
    /// <param name="checkRange">The targets were chosen in advance, so only those within range are hit.</param>
    /// <param name="offset">The hit also pushes or pulls.</param>
    public virtual void OnHit(List<Character>? targets, bool checkRange, bool offset)
    {
        if (m_skill is not { } skill || Owner is not { } owner) return;
        CalcHitTarget(targets, checkRange, 0);
        // A counterattack may have ended the cast.
        if (m_skill != skill) return;
        if (offset) Displace(owner);
        skill.OnHitShake();
        if (m_calcTarget.Count == 0) return;
        if (SkillDef?.m_rageEnergy is [_, var energy, ..]) skill.GainRage(energy);
        skill.PlayBeAtkSound(skill.Target);
    }

    public virtual void OnMissile(int index) { }

    /// <summary>An effect's hit box has touched these characters.</summary>
    public virtual void OnCollisionRecv(List<Character> targets, uint vfxID) { }

    protected void CalcHitTarget(List<Character>? targets, bool checkRange, uint vfxID)
    {
        m_calcTarget.Clear();
        if (m_skill is not { } skill || Owner is not { } owner) return;
        for (var i = 0; i < targets?.Count && m_skill == skill; i++)
        {
            var target = targets[i];
            if (checkRange && !CanAttack(owner, target)) continue;
            OnCollision(target, vfxID);
            m_calcTarget.Add(target);
        }
        if (m_skill != skill) return;
        if (targets is { Count: > 0 }) SendHitToServer(owner, vfxID);
        if (m_calcTarget.Count == 0) ShowMiss(owner);
    }

    protected virtual void OnCollision(Character target, uint vfxID)
    {
        if (m_skill is not { } skill || Owner is not { } owner) return;
        if (!m_hitCharacters.Contains(target))
        {
            m_hitCharacters.Add(target);
            TellOfReward(owner, target);
        }
        var hit = GetHitCount(vfxID);
        if (!skill.CalculateAttackResult(target, hit) || m_skill != skill) return;
        (_hit.serial, _hit.skillid, _hit.index, _hit.vfxID) = (skill.InstID, skill.SkillID, hit - 1, vfxID);
        (_hit.targetCode, _hit.skillTarget) = (target.code, skill.Target?.code ?? 0);
        (_hit.dir, _hit.pursuitSkillID) = (GetAttackDir(owner, target), GetPursuitSkill(owner, target, hit));
        owner.OnHandleAttackResult(_hit);
    }

    /// <summary>The number of the hit, from 1. Effects with their own hits store it themselves.</summary>
    protected int GetHitCount(uint vfxID)
    {
        if (m_skill is not { ConfigData: { } data } skill) return 1;
        var hit = skill.HitCount;
        var byEffect = SkillDef?.m_effectType is SkillEffectType.Missile or SkillEffectType.Collide;
        if (byEffect && ZuzOzidi.VFXManager.Instance.Get(vfxID) is { } effect) hit = effect.m_hitCount;
        return hit > data.HitCount ? 1 : Math.Max(hit, 1);
    }

    private Vector2 GetAttackDir(Character owner, Character target) =>
        Config?.IsRepelledFromCentre == true ? (target.position2d - GetSkillCenterPos(owner)).Normalized : m_attackDir;

    protected Vector2 GetSkillCenterPos(Character owner)
    {
        if (m_skill!.TargetPos is [var point, ..]) return point;
        return Config?.RangeData == null ? owner.position2d : owner.position2d + m_attackDir * Area(Config).m_offset;
    }

    // The skill that may follow the last hit, if one of the targets is near enough.
    private uint GetPursuitSkill(Character owner, Character target, int hit)
    {
        if (m_skill?.Pursuit is not { } pursuit || hit != Config?.HitCount) return 0;
        pursuit.m_canTrigger |= owner.IsInSkillRange(target, pursuit.m_skillID);
        return pursuit.m_canTrigger ? pursuit.m_skillID : 0;
    }

    /// <summary>
    /// Reports a hit. Each client reports its own casts; for monsters run by the server, it reports the hits on its own characters.
    /// </summary>
    private void SendHitToServer(Character owner, uint vfxID)
    {
        if (GameSceneManager.Instance.isLocalMode || SkillDef?.TrigPara is [[(int)ETriggerSkillType.Dead, ..], ..])
            return;
        List<ulong>? codes = null;
        foreach (var target in m_calcTarget)
            if (IsReported(owner, target)) (codes ??= []).Add(target.code);
        if (codes != null)
            NetSender.Instance.SendSkillHit(owner.code, m_skill!.SkillID, (uint)GetHitCount(vfxID), codes);
    }

    private bool IsReported(Character owner, Character target)
    {
        if (!target.CanHitForServer() || SkillDef?.m_skillEffect == ESkillEffect.Attack && !target.IsCanAttack())
            return false;
        if (owner.IsLocal()) return true;
        return owner.IsMonster() && (target.IsMonster() || target.IsLocal() && target.GetCharacterType() != (int)CharacterType.MirrorPlayer);
    }
}
