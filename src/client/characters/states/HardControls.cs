/*
 * Gives a character its clip, effects and movement while a hard control holds it. Gaining focus
 * usually starts the clip, Update moves the character or watches for the end, and losing focus
 * clears up what would otherwise linger. Controls derived from HC_Timed end themselves by clearing
 * their own bit on the owner; the others make no such call, so their end must come from elsewhere.
 * Timers are fields that advance only in Update.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A hard control that shows one clip.</summary>
abstract class HC_Animated(Character owner, string clip, WrapMode wrapMode) : SA_Child(owner)
{
    public override void SA_OnFocusGain(StateAutomatState state) => Play(clip, wrapMode);

    protected void Play(string name, WrapMode mode)
    {
        if (m_owner.animation != null) m_owner.PlayAnimation(name, mode);
    }
}

/// <summary>A hard control that nobody but itself ends.</summary>
abstract class HC_Timed(Character owner, string clip, EHardControlType bit) : HC_Animated(owner, clip, WrapMode.Once)
{
    public bool IsOver { get; private set; }

    /// <summary>
    /// May be called on every further update; IsOver makes sure that the owner's bit is cleared
    /// only once.
    /// </summary>
    protected void EndState()
    {
        if (!IsOver) m_owner.SetHardControl(bit, false);
        IsOver = true;
    }
}

/// <summary>Falls, lies for a while and gets up by itself.</summary>
abstract class HC_Fall(Character owner, string clip, EHardControlType bit) : HC_Timed(owner, clip, bit)
{
    /// <summary>
    /// Seconds left for the whole sequence, getting up included: after a fall clip of 1 s,
    /// "standup" has 0.5 s.
    /// </summary>
    float m_time = 1.5f;

    public override void Update(float dt)
    {
        if (m_owner.animation?.IsPlayEnd() == true) Play("standup", WrapMode.Once);
        m_time -= dt;
        if (m_time <= 0) EndState();
    }
}

sealed class HC_Float(Character owner) : HC_Fall(owner, "jifei", EHardControlType.Float);

sealed class HC_LieDown(Character owner) : HC_Fall(owner, "daodi", EHardControlType.LieDown)
{
    /// <summary>
    /// Runs on any loss of focus, whether the time ran out or another state cut in.
    /// </summary>
    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => m_owner.StandUpAction?.Invoke();
}

sealed class HC_Dizzy(Character owner) : HC_Animated(owner, "yunxuan", WrapMode.Loop);

sealed class HC_StandUp(Character owner) : HC_Timed(owner, "standup", EHardControlType.StandUp)
{
    public override void Update(float dt)
    {
        // The length of the clip decides here; there is no time limit as in HC_Fall.
        if (m_owner.IsPlayEnd()) EndState();
    }
}

/// <summary>Walks on the spot until the charm is over.</summary>
sealed class HC_Charm(Character owner) : HC_Animated(owner, owner.Speed <= owner.WalkSpeed ? "walk" : "run", WrapMode.Loop);

sealed class HC_Ice(Character owner) : SA_Child(owner)
{
    /// <summary>
    /// Speed 0 holds the current pose, so no clip is started. It must be set back to 1 afterwards,
    /// or the character would stay frozen.
    /// </summary>
    public override void SA_OnFocusGain(StateAutomatState state) => m_owner.animation?.SetSpeed(0, true);

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => m_owner.animation?.SetSpeed(1, true);
}

sealed class HC_Transfer(Character owner) : HC_Animated(owner, "yunxuan", WrapMode.Loop)
{
    /// <summary>
    /// 0 as long as no effect was started, in which case there is nothing to remove.
    /// </summary>
    uint m_vfxID;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        base.SA_OnFocusGain(state);
        if (m_owner.animation != null) m_vfxID = m_owner.PlayVFX("common/scene_chuansong_04", "", false);
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (m_vfxID != 0) VFXManager.Instance.Remove(m_vfxID);
        m_owner.PlayVFX("common/scene_disappear_01", "", false);
    }
}

/// <summary>Is pulled to the point that a skill draws everybody to.</summary>
sealed class HC_Suction(Character owner) : HC_Animated(owner, "hit_1", WrapMode.Once)
{
    public override void Update(float dt)
    {
        if (GameBattleManager.Instance.Suction is not { } pull) return;
        var at = m_owner.position2d;
        var next = at + (pull.SuctionPos - at).Normalized * (pull.Speed * dt);
        // Tests the next position, not the current one, so the character stops outside the ring.
        // With radii 1 and 0.5 and a step of 1, it stays at distance 2.4, because 1.4 is within
        // 1.5.
        if (Vector2.Distance(next, pull.SuctionPos) <= pull.Radius + m_owner.CollideRadius) return;
        if (GameSceneManager.Instance.navigator is { } navigator && navigator.IsBlocked(next.x, next.y, true)) return;
        m_owner.RayCastToGroundXOZ(next);
    }
}

/// <summary>Runs about without aim and turns back at walls.</summary>
sealed class HC_Fear(Character owner) : HC_Animated(owner, "run", WrapMode.Loop)
{
    const float TurnSeconds = 0.5f;
    /// <summary>
    /// Read once at construction; later changes of the owner's speed don't affect the run.
    /// </summary>
    readonly float m_runSpeed = owner.Speed;
    Vector2 m_dir;
    /// <summary>
    /// Seconds since the last move request, not a point in time.
    /// </summary>
    float m_lastSendTime;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        base.SA_OnFocusGain(state);
        m_dir = AnyDirection();
    }

    static Vector2 AnyDirection()
    {
        // Sine and cosine of one angle give a vector of length 1, so the direction doesn't alter
        // the speed.
        float angle = Dice.Range(0, MathF.Tau);
        return new Vector2(MathF.Sin(angle), MathF.Cos(angle));
    }

    public override void Update(float dt)
    {
        m_lastSendTime += dt;
        if (m_lastSendTime > TurnSeconds) RunTo(AnyDirection());
        m_owner.SetDirection2d(m_dir);
        var at = m_owner.position2d;
        var next = at + m_dir * (m_runSpeed * dt);
        // At a wall the character stays put for this update and only turns round; RunTo also
        // restarts the timer, so the way back gets its own half second.
        if (GameSceneManager.Instance.navigator is { } navigator && !navigator.CanGoDirect(at, next, true)) RunTo(-m_dir);
        else m_owner.RayCastToGroundXOZ(next);
    }

    void RunTo(Vector2 direction)
    {
        m_dir = direction;
        m_lastSendTime = 0;
        var at = m_owner.position2d;
        // Announces the distance covered until the next turn: at speed 4 the target lies 2 units
        // ahead.
        var target = at + m_dir * (m_runSpeed * TurnSeconds);
        NetSender.Instance.SendRequestMoveTo(m_owner.code, at.x, at.y, target.x, target.y);
    }
}

/// <summary>Plays its part of a couple's animation.</summary>
sealed class HC_DatingAnim(Character owner) : SA_Child(owner)
{
    readonly float m_lifeTime = DatingActionManager.Instance.GetDatingLifeTime();
    readonly List<DatingActionData.DatingActionAnim>? m_actionList = DatingActionManager.Instance.GetActionList(owner.dataId);
    float m_runTime, m_animTime;
    int m_animationIndex;

    /// <summary>
    /// Without steps or a lifetime Update does nothing, which also keeps the list access below from
    /// meeting null.
    /// </summary>
    bool m_errorBreak => m_actionList is not { Count: > 0 } || m_lifeTime == 0;
    bool m_timeOut => m_runTime >= m_lifeTime;

    public override void SA_OnFocusGain(StateAutomatState state) { }

    public override void Update(float dt)
    {
        if (m_errorBreak || m_timeOut || !DatingActionManager.Instance.IsDatingAction) return;
        m_runTime += dt;
        if (m_animationIndex >= m_actionList!.Count) return;
        var step = m_actionList[m_animationIndex];
        // Starts the step's clip and repeats one that ends early: a clip of 1 s in a step of 2.5 s
        // is started three times.
        if (!m_owner.IsPlaying(step.animName) || m_owner.IsPlayEnd())
            m_owner.PlayAnimation(step.animName, step.isLoop ? WrapMode.Loop : WrapMode.Once);
        m_animTime += dt;
        if (m_animTime < step.runTime) return;
        // The excess isn't carried over: with a run time of 1 and updates of 0.4, the step ends at
        // 1.2 and the next counts from 0.
        m_animTime = 0;
        m_animationIndex++;
    }
}
