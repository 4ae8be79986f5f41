using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Dies as its row of the table of deaths says: a clip, a flight, an effect, and the body dissolves. It lies dead until revived.</summary>
public sealed class SA_Dead : CharacterAutomatState
{
    const int UsualDeath = 999;

    DieEffectData? m_dieEffectData;
    uint m_dieVFX, m_deadVFX;
    float _deadEffectIn;

    // The flight of the body, and the smaller ones of a corpse that is hit.
    Curve? m_curve, m_hitFloatCurve;
    float m_time, m_hitFloatTime, m_hitFloatHeight, m_hitFloatScale;
    bool m_isHit;
    // Seconds in which the corpse may still be hit: after the last hit, and at all.
    float m_hitDeltaTime, m_hitTotalTime;

    CharacterShaderData? m_shaderData;
    float m_dissolveTime;

    public override uint stateID() => (uint)EntityState.Dead;

    public override bool IsCanTransition(int condition) => m_owner?.HasFlag(ECharacterFlag.DeadFinish) != true;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        RemoveEffect(ref m_deadVFX);
        (m_curve, m_hitFloatCurve, m_time, m_hitFloatTime, m_isHit, m_shaderData, m_dissolveTime) = (null, null, 0, 0, false, null, 0);
        m_dieEffectData = DieEffectData.Get((m_owner as Monster)?.MonsterBaseData?.DieEffect ?? UsualDeath);
        // Without a row there is nothing to show.
        if (m_owner.SpecDead || m_dieEffectData == null) m_owner.FinishDying();
        else Begin(m_dieEffectData);
    }

    static void RemoveEffect(ref uint id)
    {
        VFXManager.Instance.Remove(id);
        id = 0;
    }

    void Begin(DieEffectData row)
    {
        if (m_owner.IsMonster()) m_owner.SetCullingType(CullingType.AlwaysAnimate);
        if (row.DieAnimationCurve is [> 0, _, var curve]) m_curve = DeadCurve(curve);
        if (!string.IsNullOrEmpty(row.DieVFX)) m_dieVFX = m_owner.PlayVFX(row.DieVFX, row.DieVFXSlot ?? "");
        m_owner.PlayAnimation(row.DieAnimation, WrapMode.ClampForever);
        if (Root.SupportFeatureHighPerformance && row.DissolveTime > 0) m_shaderData = CharacterShaderData.Get(row.DissolveShader);
        if (m_shaderData != null) m_owner.TryEnableSimpleShadow(false);
        (_deadEffectIn, m_hitTotalTime, m_hitDeltaTime) = (row.DeadVFXDelay, row.AllActorTime / 1000f, row.MinActorTime / 1000f);
    }

    static Curve? DeadCurve(float index) => GameConfigManager.Instance.m_deadCurve is { } curves && index >= 0 && index < curves.Length ? curves[(int)index] : null;

    public override void Update(float dt)
    {
        if (m_dieEffectData is not { } row || m_owner.HasFlag(ECharacterFlag.DeadFinish)) return;
        m_hitTotalTime -= dt;
        m_hitDeltaTime -= dt;
        if ((m_hitTotalTime <= 0 || m_hitDeltaTime <= 0) && !m_owner.HasFlag(ECharacterFlag.WillDead))
        {
            m_owner.SetFlag(ECharacterFlag.WillDead, true);
            GameSig.Scene.emit_CharacterWillDead(m_owner);
        }
        if (!Fly(row, dt) || !m_owner.IsPlayEnd()) return;
        if (GameSceneManager.Instance.mapsettingData?.MapAi1_Type == 1 && m_owner.IsMonsterBoss())
        {
            m_owner.OnRevive();
            return;
        }
        if (row.IsActor == 1 && m_hitTotalTime > 0 && m_hitDeltaTime > 0) return;
        bool dissolved = Dissolve(row, dt);
        if (_deadEffectIn > 0) _deadEffectIn -= dt;
        if (_deadEffectIn > 0) return;
        if (m_deadVFX == 0 && !string.IsNullOrEmpty(row.DeadVFX)) m_deadVFX = VFXManager.Instance.Play(row.DeadVFX, m_owner.position);
        if (dissolved) m_owner.FinishDying();
    }

    /// <summary>True when the body lies still.</summary>
    bool Fly(DieEffectData row, float dt)
    {
        if (m_isHit)
        {
            m_hitFloatTime += dt;
            m_isHit = m_hitFloatCurve != null && row.ActorCurve is [var seconds, ..] && m_hitFloatTime < seconds;
            if (!m_isHit) return true;
            Place(m_owner.position, m_hitFloatHeight + Height(m_hitFloatCurve!, m_hitFloatTime / row.ActorCurve![0]) * m_hitFloatScale);
            return false;
        }
        if (m_curve == null || row.DieAnimationCurve is not [var whole, var distance, _]) return true;
        m_time += dt;
        if (m_time >= whole) return true;
        var dir = m_owner.AttackDir;
        var next = m_owner.position + dir * (distance / whole * dt);
        if (GameSceneManager.Instance.navigator?.IsBlocked(next.x, next.z, true) == true) next = m_owner.position;
        if (dir != Vector3.Zero) m_owner.SetDirection(-dir);
        Place(next, Height(m_curve, m_time / whole) * distance / Math.Max(m_curve.Length, 0.01f));
        return false;
    }

    static float Height(Curve curve, float part) => curve.Evaluate(part * curve.Length);

    void Place(Vector3 point, float height)
    {
        var ground = point.GetTerrainPosition();
        m_owner.SetPosition(ground + Vector3.Up * height, true);
    }

    bool Dissolve(DieEffectData row, float dt)
    {
        if (m_shaderData is not { } look) return true;
        if (row.DissolveKillVFX == 1 && m_dissolveTime == 0) m_owner.StopAllBindVfxs();
        m_dissolveTime += dt;
        float left = Math.Clamp(1 - m_dissolveTime / row.DissolveTime, 0, 1);
        m_owner.EnableDissolve(true, look.Tex, KivoUtils.ParseColor(look.Color) ?? Color.White, KivoUtils.ParseColorWithAlpha(look.Color2) ?? Color.White,
            look.Intensity, look.Power, look.bigger, left);
        return left == 0;
    }

    /// <summary>The corpse is hit.</summary>
    public override void Refresh(bool flag)
    {
        if (m_dieEffectData is not { IsActor: 1 } row || m_owner.HasFlag(ECharacterFlag.WillDead) || m_owner.IsMonsterBoss()) return;
        if (row.ActorCurve is [_, var height, var index] && DeadCurve(index) is { Keys.Count: > 0 } curve)
            (m_hitFloatCurve, m_hitFloatScale) = (curve, height / Math.Max(curve.Keys.Max(key => key.Value), 0.01f));
        m_owner.PlayAnimation(row.ActorAction, WrapMode.ClampForever);
        m_isHit = true;
        m_hitFloatHeight = m_owner.position.GetHeightForTerrain();
        m_hitDeltaTime = row.MinActorTime / 1000f;
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (m_shaderData != null) m_owner.EnableDissolve(false, "", Color.White, Color.White, 0, 0, 0, 0);
        m_shaderData = null;
        // What lies on the ground outlasts the body.
        RemoveEffect(ref m_dieVFX);
    }
}
