using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Dies as its row of the death table says: a clip, a flight, an effect, and the body dissolves. It stays dead until revived.</summary>
public class SA_Dead : CharacterAutomatState
{
    private const int DefaultDeath = 999;
    // In seconds, more than any clip has.
    private const float LongAgo = 100;

    private DieEffectData? m_dieEffectData;
    private uint m_dieVFX, m_deadVFX;
    private float m_deadVFXDelayTime;

    // The trajectory of the body.
    private Curve? m_curve;
    private float m_speed = 1, m_curveScale = 1, m_configTime, m_time;

    // The smaller trajectories of a corpse that is hit.
    private Curve? m_hitFloatCurve;
    private float m_hitFloatScale = 1, m_hitFloatConfig, m_hitFloatTime, m_hitFloatHeight;
    private bool m_isHit;
    // How long the corpse can still be hit, in seconds: since the last hit, and in total.
    private float m_hitDeltaTime, m_hitTotalTime;

    private CharacterShaderData? m_shaderData;
    private Color m_dissolveEdgeColor = Color.White, m_dissolveEdgeColorExtend = Color.White;
    private float m_dissolveTime, m_dissolvePercent;

    public override uint stateID() => (uint)EntityState.Dead;

    public override bool IsCanTransition(int condition) => m_owner?.HasFlag(ECharacterFlag.DeadFinish) != true;

    /// <summary>Completes the death; does so only once.</summary>
    protected void Dead()
    {
        if (m_owner.HasFlag(ECharacterFlag.Dead) && !m_owner.HasFlag(ECharacterFlag.DeadFinish)) m_owner.Dead();
    }

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        RemoveEffect(ref m_deadVFX);
        (m_curve, m_time, m_hitFloatCurve, m_hitFloatTime, m_isHit, m_dissolveTime, m_dissolvePercent) = (null, 0, null, 0, false, 0, 0);
        m_dieEffectData = DieEffectData.Get((m_owner as Monster)?.MonsterBaseData?.DieEffect ?? DefaultDeath);
        // Without a row there is no death animation.
        if (m_owner.SpecDead || m_dieEffectData == null)
        {
            // Whoever comes later sees it lie there.
            if (m_dieEffectData is { } fall && m_owner.IsRemotePlayer())
                m_owner.PlayAnimation(fall.DieAnimation, WrapMode.ClampForever, false, 0, 1, LongAgo);
            EndHits();
            Dead();
        }
        else
        {
            InitNormalDead(m_dieEffectData);
        }
    }

    private static void RemoveEffect(ref uint id)
    {
        if (id != 0) VFXManager.Instance.Remove(id);
        id = 0;
    }

    private void InitNormalDead(DieEffectData row)
    {
        if (m_owner.IsMonster()) m_owner.SetAnimationCullingType(CullingType.AlwaysAnimate);
        if (row.DieAnimationCurve is [> 0 and var seconds, var distance, var index] && DeadCurve(index) is { } curve)
            (m_curve, m_curveScale, m_configTime, m_speed) = (curve, distance / curve.Length, seconds, distance / seconds);
        if (!string.IsNullOrEmpty(row.DieVFX)) m_dieVFX = PlayDieEffect(row.DieVFX, row.DieVFXSlot);
        // Who lies on the ground doesn't jump up to fall again. A boss does, since the camera looks at its fall.
        if (!m_owner.IsMonsterBoss() && Fallen(m_owner.animation) is > 0 and var fallen)
            m_owner.PlayAnimation(row.DieAnimation, WrapMode.ClampForever, crossFadeTime: 0.3f,
                normalizedTime: fallen * m_owner.GetAnimationTime(row.DieAnimation, 1));
        else m_owner.PlayAnimation(row.DieAnimation, WrapMode.ClampForever);
        if (Root.SupportFeatureHighPerformance && row is { DissolveShader: > 0, DissolveTime: > 0 })
            PrepareDissolve(row.DissolveShader);
        (m_deadVFXDelayTime, m_hitTotalTime, m_hitDeltaTime) = (row.DeadVFXDelay, row.AllActorTime / 1000f, row.MinActorTime / 1000f);
    }

    /// <summary>0 for who stands, 1 for who lies.</summary>
    private static float Fallen(AnimationPlayer? clips)
    {
        if (clips?.animationState is not { } clip) return 0;
        var played = clips.IsPlayEnd() ? 1 : clip.NormalizedTime;
        return clip.Name switch { "jifei" or "daodi" => played, "standup" => 1 - played, _ => 0 };
    }

    // Not played as one of the character's own effects: those are hidden in large fights, but a death has to be visible.
    private uint PlayDieEffect(string path, string? slot)
    {
        if (VFXManager.Instance.Load(path, useVFXHighQuality: true) is not { transform: { } effect } loaded) return 0;
        effect.SetParent(m_owner.GetSlot(slot));
        KivoUtils.Reset(effect);
        KivoUtils.SetLayer(effect, m_owner.Layer, recursive: true);
        loaded.SetScaleSize(1);
        loaded.Play(false, true);
        return loaded.id;
    }

    private void PrepareDissolve(int look)
    {
        m_shaderData = CharacterShaderData.Get(look);
        if (m_shaderData == null) return;
        m_dissolveEdgeColor = KivoUtils.ParseColor(m_shaderData.Color) ?? Color.White;
        m_dissolveEdgeColorExtend = KivoUtils.ParseColorWithAlpha(m_shaderData.Color2) ?? Color.White;
    }

    private static Curve? DeadCurve(float index) =>
        GameConfigManager.Instance.m_deadCurve?.ElementAtOrDefault((int)index) is { Length: > 0 } curve ? curve : null;

    public override void Update(float dt)
    {
        if (m_dieEffectData is not { } row || m_owner.HasFlag(ECharacterFlag.DeadFinish) || m_owner is Monster { AwaitsFall: true }) return;
        CountHitWindows(dt);
        if (!UpdateCurve(dt)) return;
        if (m_owner.IsPlayEnd()) Fade(row, dt);
        else if (m_owner.IsMonster() && m_owner.skin?.Get((int)EquipmentType.Clothing)?.equip == null) Dead();
    }

    private bool MayBeHit => m_hitTotalTime > 0 && m_hitDeltaTime > 0;

    private void CountHitWindows(float dt)
    {
        m_hitTotalTime -= dt;
        m_hitDeltaTime -= dt;
        if (!MayBeHit) EndHits();
    }

    private void EndHits()
    {
        if (m_owner.HasFlag(ECharacterFlag.WillDead)) return;
        m_owner.SetFlag(ECharacterFlag.WillDead, true);
        GameSig.Scene.emit_CharacterWillDead(m_owner);
    }

    /// <summary>True when the body has landed.</summary>
    private bool UpdateCurve(float dt)
    {
        if (m_curve == null) return true;
        if (m_isHit) return Float(dt);
        if (m_time >= m_configTime) return true;
        // The last step is cut short: left out, it would leave the body above the ground.
        dt = Math.Min(dt, m_configTime - m_time);
        m_time += dt;
        var dir = m_owner.AttackDir;
        var next = m_owner.position + dir * (m_speed * dt);
        if (GameSceneManager.Instance.navigator?.IsBlocked(next.x, next.z, true) == true) next = m_owner.position;
        if (dir != Vector3.Zero) m_owner.SetDirection(-dir);
        Place(next, Height(m_curve, m_time / m_configTime) * m_curveScale);
        return m_time >= m_configTime;
    }

    private bool Float(float dt)
    {
        m_isHit = false;
        if (m_hitFloatCurve == null || m_hitFloatTime >= m_hitFloatConfig) return true;
        m_hitFloatTime = Math.Min(m_hitFloatTime + dt, m_hitFloatConfig);
        Place(m_owner.position, m_hitFloatHeight + Height(m_hitFloatCurve, m_hitFloatTime / m_hitFloatConfig) * m_hitFloatScale);
        m_isHit = m_hitFloatTime < m_hitFloatConfig;
        return !m_isHit;
    }

    private static float Height(Curve curve, float part) => curve.Evaluate(part * curve.Length);

    private void Place(Vector3 point, float height) => m_owner.SetPosition(point.GetTerrainPosition() + Vector3.Up * height, true);

    /// <summary>What follows the clip.</summary>
    private void Fade(DieEffectData row, float dt)
    {
        // The end of the death would cut a cinematic that shows it.
        if (!m_owner.IsCinematicEnd()) return;
        // On maps that compare strength, a defeated boss gets up again.
        if (GameSceneManager.Instance.MapVariant == EMapAI1.Compared && m_owner.IsMonsterBoss())
        {
            m_owner.OnRevive();
            return;
        }
        if (row.IsActor == 1 && MayBeHit) return;
        Dissolve(row, dt);
        if (m_deadVFXDelayTime > 0) m_deadVFXDelayTime -= dt;
        if (m_deadVFXDelayTime > 0) return;
        if (m_deadVFX == 0 && !string.IsNullOrEmpty(row.DeadVFX))
            m_deadVFX = VFXManager.Instance.Play(row.DeadVFX, m_owner.position);
        if (m_dissolvePercent <= 0) Dead();
    }

    private void Dissolve(DieEffectData row, float dt)
    {
        if (m_shaderData is not { } look) return;
        if (m_dissolveTime == 0)
        {
            m_owner.TryEnableSimpleShadow(false);
            if (row.DissolveKillVFX == 1) m_owner.StopAllBindVfxs();
        }
        m_dissolveTime += dt;
        m_dissolvePercent = Math.Clamp(1 - m_dissolveTime / row.DissolveTime, 0, 1);
        m_owner.EnableDissolve(true, look.Tex, m_dissolveEdgeColor, m_dissolveEdgeColorExtend, look.Intensity, look.Power, look.bigger,
            m_dissolvePercent);
    }

    /// <summary>The corpse is hit.</summary>
    public override void Refresh(bool flag)
    {
        if (m_dieEffectData is not { IsActor: 1 } row || m_owner.HasFlag(ECharacterFlag.WillDead) || m_owner.IsMonsterBoss())
            return;
        if (row.ActorCurve is [var seconds, var height, var index] && DeadCurve(index) is { } curve)
            (m_hitFloatCurve, m_hitFloatScale, m_hitFloatConfig) = (curve, height / Math.Max(curve.Keys.Max(key => key.Value), 0.01f), seconds);
        m_owner.PlayAnimation(row.ActorAction, WrapMode.ClampForever);
        m_isHit = true;
        m_hitFloatHeight = m_owner.position.GetHeightForTerrain();
        m_hitDeltaTime = row.MinActorTime / 1000f;
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (m_shaderData != null) m_owner.EnableDissolve(false, "", Color.White, Color.White, 0, 0, 0, 0);
        m_shaderData = null;
        // Items on the ground remain after the body is gone.
        RemoveEffect(ref m_dieVFX);
    }
}
