using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// One cast of a skill by one character, from its start to the end of its hit stage. This file has its lifecycle; the others its timeline,
/// movement, hits, further effects and visuals. Casts are pooled by the skill manager.
/// </summary>
public sealed partial class Skill
{
    public const uint InvalidInstanceId = 0;

    private readonly List<Vector2> m_targetPos = [];
    private Character? m_owner, m_target;
    private uint m_instId, m_skillID;
    private SkillProtoClient? m_skillDef;
    private SkillConfigData? m_configData;
    private SkillState? m_state;
    private List<Character>? m_allTargets;
    private List<ulong>? m_realTarget;
    private Vector2 m_dirction;
    private int m_hitCount;
    private bool m_isWillBreak, m_isBreakClear = true, m_skillEnd, m_isToDeleted;
    // Seconds since the cast began, without those for which the world rested.
    private float _time;
    private int _firstFrame;

    public Character? Owner => m_owner;
    public uint InstID => m_instId;
    public uint SkillID => m_skillID;
    public SkillProtoClient? SkillDef => m_skillDef;
    /// <summary>Null for an action without a timeline, which can't hit anybody.</summary>
    public SkillConfigData? ConfigData => m_configData;
    /// <summary>Determines who is hit; null after the cast was interrupted.</summary>
    public SkillState? CurState => m_state;
    public List<Character>? allTargets => m_allTargets;
    /// <summary>The first of the targets.</summary>
    public Character? Target => m_target;
    /// <summary>The characters that are shown in the skill's cinematic.</summary>
    public List<ulong>? RealTarget { get => m_realTarget; set => m_realTarget = value; }
    /// <summary>Fixed target points, used instead of the area in front of the caster.</summary>
    public List<Vector2> TargetPos => m_targetPos;
    /// <summary>The direction requested by the command; zero for none.</summary>
    public Vector2 Dirction { get => m_dirction; set => m_dirction = value; }
    public int HitCount { get => m_hitCount; set => m_hitCount = value; }
    /// <summary>Can the caster's next skill interrupt this one?</summary>
    public bool IsWillBreak => m_isWillBreak;
    public bool IsToDeleted => m_isToDeleted;

    internal void New(Character owner, uint instId, SkillProtoClient skillDef) =>
        (m_owner, m_instId, m_skillDef, m_skillID, m_isToDeleted) = (owner, instId, skillDef, skillDef.m_id, false);

    internal void SetState(SkillState state) => m_state = state;

    public void SetPosList(params ReadOnlySpan<Vector2> posList)
    {
        m_targetPos.Clear();
        m_targetPos.AddRange(posList);
    }

    /// <summary>Starts the cast.</summary>
    /// <param name="allTargets">Null if there are none yet.</param>
    /// <param name="withServer">The cast was started by the server, so no request is sent.</param>
    public void InitSkill(List<ulong>? allTargets, bool withServer)
    {
        if (Owner is not { skillComponent: { } skills } owner || SkillDef is not { } proto) return;
        m_configData = AnimationEventData.GetSkillData(proto.m_actionID);
        if (ConfigData == null && !skills.IsPassivitySkill(SkillID))
            Log.Error($"The skill id = {SkillID} actionid = {proto.m_actionID} not find");
        owner.CurrentSkill = this;
        SetTarget(allTargets);
        CurState?.Initial();
        WarnOfBoss(owner, proto);
        if (!GameSceneManager.Instance.isLocalMode) owner.QueueActionCmdController?.Inbox.CheckBossAI(SkillID);
        BattleUIManager.Instance.AddSkillTip(proto.m_showIcon, proto.m_showIconPng, owner);
        if (!withServer) Announce(owner, skills);
        StartRush();
        CurState?.OnEnable();
        PlayMoodSound();
        PlaySkillSpeak();
        CalcRage();
        m_lastSenderTime = WallClock.Now;
        _firstFrame = Clock.Frame;
        ActiveEffect(ESkillTriggerTime.Now, ESkillTriggerEffect.None);
        TriggerSkill();
        ActivePursuitSkill();
        InitSpecEffect();
        if (ConfigData?.Move != null) m_isCanOffset = true;
    }

    private void WarnOfBoss(Character owner, SkillProtoClient proto)
    {
        if (CurState == null || !proto.m_bossEarly || proto.m_showType == SkillShowType.BaseSkill) return;
        if (!owner.IsMonsterBoss() && !owner.IsDungeon()) return;
        if (owner.IsMonsterBoss()) EludeBossSkill(owner);
        CurState.SetEarlyTime(proto.m_bossEarlyTime);
    }

    private void EludeBossSkill(Character boss)
    {
        if (m_allTargets == null) return;
        foreach (var target in m_allTargets)
            if (target.IsLocalPlayer() && !target.IsDead()) target.AIManager?.BossUseSkill(boss.code);
    }

    // Reports casts that this client controls. If no server has to confirm it, the cast takes effect at once.
    private void Announce(Character owner, SkillComponent skills)
    {
        var passive = skills.IsPassivitySkill(SkillID);
        if (GameSceneManager.Instance.isLocalMode || !passive && owner.IsCreateCharacter())
        {
            skills.UseSkillSuccess(SkillID);
            return;
        }
        if (passive)
        {
            if (owner.IsMonster() || owner.IsLocalPlayer()) NetSender.Instance.SendTriggerSkill(this);
        }
        else if (owner.IsLocalPlayer() || owner.IsFollowObject() && owner.IsLocal() || owner.IsLocalCarrier()
                 || owner.GetCharacterType() is (int)CharacterType.MirrorMonster or (int)CharacterType.MirrorPlayer)
        {
            NetSender.Instance.SendUseSkill(this);
        }
        skills.ResetSkillCD(SkillID);
    }

    /// <summary>Sets the living characters of a list as targets.</summary>
    public void SetTarget(List<ulong>? targets)
    {
        m_allTargets?.Clear();
        m_target = null;
        if (targets == null) return;
        m_allTargets ??= ListPool<Character>.Get();
        foreach (var code in targets)
            if (GameSceneManager.Instance.FindEntity(code) is Character target
                && !target.HasFlag(ECharacterFlag.DeadFinish | ECharacterFlag.WillDead))
                m_allTargets.Add(CombatUtils.GetCheckTarget(target));
        if (m_allTargets.Count > 0) m_target = m_allTargets[0];
    }

    public void Tick(float deltaTime)
    {
        _warp.Tick();
        UpdateRush(deltaTime);
        if (CurState == null) return;
        // Monsters act before their casts are updated, so that this already happens in the frame in which one begins.
        if (Clock.Frame != _firstFrame) _time += deltaTime;
        CurState.OnTick(_time);
        UpdateSkillEvent();
        UpdateOffset();
        // The cast may have been interrupted by an event, or by an effect of its own end.
        if (CurState?.IsStateFinish() == true) QuitSkillState();
        if (CurState?.IsFinish() == true) CurState.OnDisable();
    }

    /// <summary>The caster is free for other actions; effects started by the cast continue.</summary>
    public void QuitSkillState()
    {
        if (m_skillEnd) return;
        m_skillEnd = true;
        if (Owner is { } owner && owner.CurrentSkill == this)
        {
            if (SkillDef?.m_showType == SkillShowType.BaseSkill) owner.CacheBaseSkill = SkillID;
            owner.CurrentSkill = null;
            StopHitLight();
        }
        ActiveEffect(ESkillTriggerTime.SkillEnd, ESkillTriggerEffect.None);
        if (SkillDef?.m_canReady == true) Owner?.skillComponent?.EndReady(SkillID);
    }

    public void BreakSkill()
    {
        if (m_isBreakClear) StopSkillAllVFX();
        CurState?.OnDisable();
        DropState();
        MarkToDelete();
    }

    /// <summary>Releases a charged skill, or ends a skill early.</summary>
    public void FinishSkill()
    {
        CurState?.FinishState();
        // The cast needs another frame or two to end, in which it must not reach the next stage.
        Owner?.skillComponent?.GetSkillData(SkillID)?.m_ready?.Stop();
        StopSFX();
    }

    /// <param name="clearVFX">Also stop its effects when it is interrupted.</param>
    public void SetWillBreak(bool clearVFX) => (m_isWillBreak, m_isBreakClear) = (true, clearVFX);

    /// <summary>The skill cache removes it in its next update.</summary>
    public void MarkToDelete() => m_isToDeleted = true;

    private void DropState()
    {
        // What cuts the cast short would be undone by the skill that follows it.
        m_isWillBreak = true;
        // Effects of the cast's end still need the state to find their targets.
        if (m_state != null) QuitSkillState();
        if (m_state is not { } state) return;
        m_state = null;
        state.OnDestroy();
        _warp.Release();
    }

    public void Destroy()
    {
        DropState();
        _warp.Release();
        EndRush();
        Uninitialize();
    }

    private void Uninitialize()
    {
        if (Owner is { } owner && owner.CurrentSkill == this) owner.CurrentSkill = null;
        if (m_allTargets != null) ListPool<Character>.Release(m_allTargets);
        m_allTargets = null;
        ForgetMovement();
        ForgetHits();
        ForgetLook();
        m_eventList.Clear();
        m_targetPos.Clear();
        (m_owner, m_target, m_realTarget, m_skillDef, m_configData) = (null, null, null, null, null);
        (m_instId, m_skillID, m_hitCount, m_dirction, _time) = (InvalidInstanceId, 0, 0, Vector2.Zero, 0);
        (m_changeSkillID, m_changeSkilled, m_pursuitSkill) = (0, false, null);
        (m_isWillBreak, m_isBreakClear, m_skillEnd) = (false, true, false);
        SkillManager.Instance.PushSkill(this);
    }

    /// <summary>Can the caster walk during the current animation?</summary>
    public bool CanMove() =>
        CurState is { AnimationIndex: >= 1 and var index } && SkillDef?.m_canMove is { } moves && index <= moves.Count && moves[index - 1] > 0;
}
