/*
 * Shows a cast while it runs and moves the targets that its hits reach. OnEnable starts the first
 * animation; from then on OnTick calls UpdateAnimation, which starts the next one when the current
 * one is over, and UpdateTurn, which rotates the caster. Turns made here go through FaceToDir, so
 * the attack direction, the stored target points and the caster's body change together. Displace
 * works on m_calcTarget, so it must run after CalcHitTarget has filled it. At the end of the cast
 * StopWarnings has to come before ForgetShow, which drops the warning ids and resets the fields
 * for the next cast.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// A cast's animations, warnings, effects and rotation, and the push of its hits.
public abstract partial class SkillState
{
    private const string m_earlyCircleVFX = "Monsters/Fx_M_Skillwarning_Round_7m", m_earlyRectangleVFX = "Monsters/Fx_M_Skillwarning_Square_6X2m";
    // The sizes of these effects at scale 1.
    private const float CircleRadius = 3.5f, RectangleLength = 6, RectangleWidth = 2;
    private const float TurnedEnough = 1; // Degrees.

    private readonly List<uint> m_earlyVFX = [];
    /// <summary>
    /// Number of animations started so far, and therefore also the index of the next one; the one
    /// playing is at this value minus 1.
    /// </summary>
    private int m_animationIndex;
    private float m_earlyTime, m_loopTime;
    private Vector2 m_lerpEndDir;
    private bool m_isLerpToDir;

    /// <summary>Counted from 1 once the first animation plays.</summary>
    public int AnimationIndex => m_animationIndex;

    public void OnEnable() => PlayAnimation();

    // The first animation of a boss's warning is followed by one that lasts for the rest of the warning.
    private static float TimeOf(Character owner, SkillProtoClient proto, int index)
    {
        // Both lists are read by the animation's index, so they need an entry for each animation.
        // With a warning of 3 seconds and a first clip of 1.2, a looping animation gets 1.8
        // seconds. Initial adds these times up to m_stateTime, so a change here also moves the end
        // of the cast.
        var loop = proto.m_animationLoop![index];
        var seconds = proto.m_animationLoopTime![index];
        if (loop && proto is { m_bossEarly: true, m_bossEarlyTime: > 0 })
            seconds = proto.m_bossEarlyTime - owner.GetAnimationTime(owner.SwitchAnimation(proto.m_animations[0]), 1);
        return owner.GetDurationTime(owner.SwitchAnimation(proto.m_animations[index]), loop, seconds, 1);
    }

    private void PlayAnimation()
    {
        if (m_skill is not { } skill || Owner is not { } owner || SkillDef is not { } proto) return;
        // Without an animation component the index stays 0, so UpdateAnimation does nothing and
        // only the sound is played.
        if (owner.animation == null || AnimationIndex >= proto.m_animations.Count)
        {
            skill.PlayNormalSfx();
            return;
        }
        var index = AnimationIndex;
        if (index == 0 && proto.m_readyParam is [var stages, var time, ..] && owner.IsLocal())
            owner.skillComponent?.StartReady(skill.SkillID, owner.GetAnimationTime(proto.m_animations[0], 1), stages, time);
        var loop = proto.m_animationLoop![index];
        if (proto.m_animations.Count == 1)
        {
            skill.PlayNormalSfx();
        }
        else
        {
            // With several animations each has its own sound. One that belongs to a loop is
            // stopped here, before the next animation's sound starts.
            if (index > 0 && proto.m_animationLoop[index - 1]) skill.StopNormalSfx(index - 1);
            skill.PlayNormalSfx(index, loop);
        }
        skill.PlayAnimation(proto.m_animations[index], loop ? WrapMode.Loop : WrapMode.Once, 1);
        m_loopTime = 0;
        m_animationIndex++;
    }

    private void UpdateAnimation(float dt)
    {
        if (Owner is not { animation: not null } owner || SkillDef is not { } proto || AnimationIndex == 0
            || AnimationIndex >= proto.m_animations.Count) return;
        // dt counts from the start of the cast and m_runtime still holds the value of the previous
        // tick, so the difference is the length of this frame. OnTick must therefore call this
        // method before it updates m_runtime.
        m_loopTime += dt - m_runtime;
        var playing = AnimationIndex - 1;
        // A loop has no end of its own, so it is over once its time is up, and only while its clip
        // is the one playing. The last animation is not checked here; m_stateTime ends it.
        var over = proto.m_animationLoop![playing]
            ? m_loopTime >= TimeOf(owner, proto, playing) && owner.IsPlaying(owner.SwitchAnimation(proto.m_animations[playing]))
            : owner.IsPlayEnd();
        if (over) PlayAnimation();
    }

    /// <summary>Shows where the cast will hit, this many seconds in advance.</summary>
    public void SetEarlyTime(float seconds)
    {
        m_earlyTime = seconds;
        CreateEarlyVFX();
    }

    protected virtual void CreateEarlyVFX()
    {
        // Only the first hit's area is announced. If the cast has fixed target points each gets a
        // warning; otherwise there is one, at the area's offset in front of the caster. The
        // direction and the points must be set before this runs.
        if (Owner is not { } owner || owner.IsDead() || Config?.RangeData is not [var area, ..]) return;
        if (m_skill!.TargetPos.Count == 0)
            Warn(owner, area.m_targetSearch, area.m_angle, area.m_range, owner.position + m_attackDir.ToVector3() * area.m_offset);
        foreach (var point in m_skill.TargetPos)
            Warn(owner, area.m_targetSearch, area.m_angle, area.m_range, point.GetTerrainPosition());
    }

    protected void Warn(Character owner, TargetSearchType type, float angle, float range, Vector3 position)
    {
        var body = BodyFactor(owner);
        // A warning of 2 seconds plays at speed 0.5, which stretches an effect of one second over
        // the whole wait. Without a time the speed is 1, which also avoids dividing by zero.
        var speed = m_earlyTime > 0 ? 1 / m_earlyTime : 1;
        // The warning must be visible, so it is exempt from the limit on effects.
        owner.vfxLOD = VFXLODLevel.Default;
        uint id = type switch
        {
            TargetSearchType.SelfRectangle => owner.PlayPointVFX(m_earlyRectangleVFX, position, m_attackDir.ToVector3(), speed, 1, false, true),
            TargetSearchType.SelfCircle => owner.PlayPointVFX(m_earlyCircleVFX, position, null, speed, 1, false, true),
            _ => 0,
        };
        // Set back before the check of the id, so that the exemption also ends when no effect was
        // created.
        owner.vfxLOD = VFXLODLevel.ShowIfYouCan;
        if (id == 0) return;
        m_earlyVFX.Add(id);
        if (VFXManager.Instance.Get(id) is not { transform: { } shape } effect) return;
        effect.RestsWithCasts = true;
        // For a rectangle m_angle holds the width and m_range the length, as in Reaches. At body
        // factor 1, a width of 4 and a length of 12 give scales of 4 / 2 = 2 and 12 / 6 = 2; a
        // circle of radius 7 gives 7 / 3.5 = 2.
        shape.LocalScale = type == TargetSearchType.SelfRectangle
            ? new Vector3(body * angle / RectangleWidth, 1, body * range / RectangleLength) : Vector3.One * (range * body / CircleRadius);
    }

    private void StopWarnings()
    {
        foreach (var id in m_earlyVFX) VFXManager.Instance.Get(id)?.Stop(true);
        m_earlyVFX.Clear();
    }

    /// <summary>The cast's effects have boxes that hit.</summary>
    protected virtual bool EffectsStrike => false;

    /// <summary>Plays one of the cast's effects; 0 when there is none.</summary>
    /// <param name="isTarget">Play it at the cast's fixed target position.</param>
    public virtual uint OnVFX(int sfxIndex, bool isTarget)
    {
        if (m_skill is not { } skill || Owner is not { } owner || SkillDef is not { } proto) return 0;
        if (GameSettingManager.Instance.HideOthersPlayerSkillVFX && owner.IsRemotePlayer()) return 0;
        // An effect is described by four parallel lists, and the index must exist in each. The
        // negated comparison also catches a missing scale list, because comparing with null gives
        // false.
        if (sfxIndex < 0 || sfxIndex >= proto.m_vfxsName.Count || sfxIndex >= proto.m_vfxsSlot.Count || sfxIndex >= proto.m_vfxBind.Count
            || !(sfxIndex < proto.m_vfxsScale?.Count)) return 0;
        var bind = proto.m_vfxBind[sfxIndex] == 1;
        // Only an unbound effect is multiplied by the body factor: at scale 1.5 and factor 2 it is
        // played at 3, a bound one at 1.5.
        var scale = proto.m_vfxsScale![sfxIndex] * (bind ? 1 : BodyFactor(owner));
        var id = isTarget && skill.TargetPos is [var point, ..]
            ? owner.PlayPointVFX(proto.m_vfxsName[sfxIndex], point.GetTerrainPosition(), null, 1, scale, false, true, EffectsStrike)
            : owner.PlayCastVFX(proto.m_vfxsName[sfxIndex], proto.m_vfxsSlot[sfxIndex], bind, scale, EffectsStrike);
        if (id == 0) return 0;
        VFXManager.Instance.SetVFXLifeTrimTime(id, 1);
        // The index is stored with the id so that OnStopVFX can find the effects played under it.
        skill.VFXs.Add(new(sfxIndex, id));
        return id;
    }

    public void OnStopVFX(int index)
    {
        if (m_skill == null) return;
        foreach (var effect in m_skill.VFXs)
            if (effect.m_index == index) VFXManager.Instance.Remove(effect.m_vfxID);
    }

    private void ShowMiss(Character owner)
    {
        if (Config is not { IsShowHitVFX: true } data || SkillDef is not { m_beAttackedVfxs: [var effect, ..] } proto || effect.Length == 0)
            return;
        // The empty placeholder effect would never end.
        if (!owner.ShowsEffects) return;
        var id = owner.PlayPointVFX(effect, (owner.position2d + m_attackDir * data.LimitRange).GetTerrainPosition(), null, 1, 1, false, true);
        Character.RotateAtRandom(id, proto.m_beAttackedVFXRotation);
    }

    public void FaceToDir(Vector2 dir)
    {
        // The property, not the field, is set, because its setter also recalculates the fixed
        // target points for the new direction.
        AttackDir = dir;
        Owner?.SetDirection2d(dir);
    }

    /// <summary>
    /// A zero direction cancels a turn in progress.
    /// </summary>
    public void LerpToDir(Vector2 dir) => (m_lerpEndDir, m_isLerpToDir) = (dir.Normalized, dir != Vector2.Zero);

    private void UpdateTurn(float dt)
    {
        if (!m_isLerpToDir) return;
        // The longer the cast lasts, the faster it turns.
        float left = Vector2.SignedAngle(m_attackDir, m_lerpEndDir), step = SkillDef!.m_angleSpeed * dt;
        // The turn ends when the rest is no more than one step or one degree, and then snaps to
        // the exact direction, so it can't swing past it. With 30 degrees left and a step of 6 it
        // goes on; with a step of 30 it ends.
        m_isLerpToDir = MathF.Abs(left) > Math.Max(step, TurnedEnough);
        if (!m_isLerpToDir)
        {
            FaceToDir(m_lerpEndDir);
            return;
        }
        // The step takes the sign of the remaining angle, so the rotation goes the shorter way
        // round.
        var (sin, cos) = MathF.SinCos(MathF.CopySign(step, left) * DegreesToRadians);
        FaceToDir(new Vector2(m_attackDir.x * cos - m_attackDir.y * sin, m_attackDir.x * sin + m_attackDir.y * cos));
    }

    /// <summary>Turns towards the living target furthest behind the caster.</summary>
    public void ChangeDirction()
    {
        if (m_skill?.allTargets is not { } targets || Owner is not { } owner) return;
        // The list is borrowed from a pool. The checks that return early stand before this line,
        // so that none of them skips the release at the end.
        var living = ListPool<ulong>.Get();
        foreach (var target in targets)
            if (!target.IsDead() && !target.IsDungeon() && target != owner) living.Add(target.code);
        var facing = owner.GetFacingDirection2d();
        if (GameSceneManager.Instance.FindEntity(CombatUtils.SortDirNear(living, owner, -facing)) is Character chosen)
            FaceToDir(Towards(owner.position2d, chosen.position2d, facing));
        ListPool<ulong>.Release(living);
    }

    private void Displace(Character owner)
    {
        const int Push = 1, Pull = 2;
        if (SkillDef?.Displacement is not [var kind, var distance, ..] || kind == 0) return;
        var round = Config?.IsRepelledFromCentre == true;
        var centre = GetSkillCenterPos(owner);
        foreach (var target in m_calcTarget)
        {
            if (!CanBeMoved(target)) continue;
            float strength = owner.GetBattleProp(CharacterBattleAttribute.WeiYiQH) - target.GetBattleProp(CharacterBattleAttribute.WeiYiDK);
            // The difference of the two attributes is in ten-thousandths: with a distance of 4, a
            // strength of 2500 gives 4 * 1.25 = 5. At -10000 or below the factor is 0, so strong
            // resistance can't reverse the movement.
            var way = distance * Math.Max(strength / 10000 + 1, 0);
            var away = target.position2d - centre;
            var dir = !round ? m_attackDir : away.Normalized;
            if (kind == Pull)
            {
                dir = -dir;
                // A pull towards the centre stops there instead of dragging the target out on the
                // other side.
                if (round) way = Math.Min(way, away.Length);
            }
            // With any other kind the end point is the target's own position, but Move still runs
            // and sends its message.
            Move(owner, target, target.position2d + (kind is Push or Pull ? dir * way : Vector2.Zero));
        }
    }

    /// <summary>
    /// A target in the middle of a skill that can't be broken stays where it is. Characters that
    /// are not monsters, or have no base data, pass the CanRepel check.
    /// </summary>
    private static bool CanBeMoved(Character target) => !target.IsConvoy() && !target.IsJumpState()
        && (target as Monster)?.MonsterBaseData is not { CanRepel: 0 }
        && target.CurrentSkill is not { CurState: { m_bFinish: false }, SkillDef: { m_canBreak: false } };

    private static void Move(Character owner, Character target, Vector2 end)
    {
        // An obstacle on the way shortens the move to the point where the ray hits it. Without a
        // navigator the full distance is used.
        if (GameSceneManager.Instance.navigator?.Raycast2d(target.position2d, end, out var hit, true) == true)
            end = hit;
        target.SetPosition(end.GetTerrainPosition(), true);
        if (target.IsMonster() && owner.IsLocalPlayer()) NetSender.Instance.SendRequestStopMove(target);
        else if (target.IsLocalPlayer()) NetSender.Instance.SendRequestFlyMoveTo(end.x, end.y);
    }

    // On some maps a boss only gives a limited number of rewards; tells a player who attacks it after that.
    private static void TellOfReward(Character owner, Character target)
    {
        // OnCollision calls this only for a target not yet in m_hitCharacters, so the message
        // appears at most once per boss and cast.
        if (!owner.IsLocalPlayer() || !target.IsMonsterBoss()) return;
        var battle = BattleManager.Instance;
        var text = GameSceneManager.Instance.currentMapAI switch
        {
            EMapAI.TranslateTheOmen or EMapAI.Expedition or EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen when battle.IsRewardFull =>
                "Demon_Desc57",
            EMapAI.HolyWarRelics when (target as Monster)?.MonsterBaseData is { MonsterType: not 16 }
                && (battle.IsRewardFull || battle.IsCurseFull) =>
                battle.IsRewardFull ? "SZYJText38" : "SZYJText36",
            _ => null,
        };
        if (text != null) LuaConfigManager.Instance.ShowPopupText(TextManager.Instance.GetStringByName(text));
    }

    private void ForgetShow()
    {
        (m_animationIndex, m_earlyTime, m_loopTime, m_lerpEndDir, m_isLerpToDir) = (0, 0, 0, Vector2.Zero, false);
        // This only forgets the ids and doesn't stop the effects, which is why OnDestroy calls
        // StopWarnings first.
        m_earlyVFX.Clear();
    }
}
