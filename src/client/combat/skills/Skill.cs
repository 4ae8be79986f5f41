using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// One cast of a skill by one character, from its start until its hit stage is done. This file tells its life; the others its timeline,
/// movement, hits, further effects and look. Casts come from the skill manager's pool and go back to it.
/// </summary>
public sealed partial class Skill
{
    public const uint InvalidInstanceId = 0;

    private List<Character>? m_allTargets;
    private float m_startTime;
    private bool m_isBreakClear = true, m_skillEnd;

    public Character? Owner { get; private set; }
    public uint InstID { get; private set; }
    public uint SkillID { get; private set; }
    public SkillProtoClient? SkillDef { get; private set; }
    /// <summary>Null for an action without a timeline: nobody is hit.</summary>
    public SkillConfigData? ConfigData { get; private set; }
    /// <summary>What finds out who is hit; null once the cast was broken.</summary>
    public SkillState? CurState { get; private set; }
    public List<Character>? allTargets => m_allTargets;
    /// <summary>The first of the targets.</summary>
    public Character? Target { get; private set; }
    /// <summary>Those who are shown in the film of the skill.</summary>
    public List<ulong>? RealTarget { get; set; }
    /// <summary>Fixed points that are struck, instead of the place ahead of the caster.</summary>
    public List<Vector2> TargetPos { get; } = [];
    /// <summary>Where the command wants it to go; zero for no wish.</summary>
    public Vector2 Dirction { get; set; }
    public int HitCount { get; set; }
    /// <summary>The caster's next skill breaks this one.</summary>
    public bool IsWillBreak { get; private set; }
    public bool IsToDeleted { get; private set; }

    internal void New(Character owner, uint instId, SkillProtoClient skillDef, SkillState state)
    {
        (Owner, InstID, SkillDef, SkillID, CurState) = (owner, instId, skillDef, skillDef.m_id, state);
        IsToDeleted = false;
    }

    /// <summary>Starts the cast.</summary>
    /// <param name="allTargets">Null to have none yet.</param>
    /// <param name="withServer">The server began it, so that nothing is asked for.</param>
    public void InitSkill(List<ulong>? allTargets, bool withServer)
    {
        if (Owner is not { skillComponent: { } skills } owner || SkillDef is not { } proto) return;
        ConfigData = AnimationEventData.GetSkillData(proto.m_actionID);
        if (ConfigData == null && !skills.IsPassivitySkill(SkillID)) Log.Error($"The skill id = {SkillID} actionid = {proto.m_actionID} not find");
        owner.CurrentSkill = this;
        SetTarget(allTargets);
        CurState?.Initial();
        WarnOfBoss(owner, proto);
        BattleUIManager.Instance.AddSkillTip(proto.m_showIcon, proto.m_showIconPng, owner);
        if (!withServer) Announce(owner, skills);
        StartRush();
        CurState?.OnEnable();
        PlayMoodSound();
        PlaySkillSpeak();
        CalcRage();
        m_lastSenderTime = WallClock.Now;
        m_startTime = Common.GameTime.CurTime;
        ActiveEffect(ESkillTriggerTime.Now, ESkillTriggerEffect.None);
        if (owner.IsLocal() && proto.m_skillEffect == ESkillEffect.Attack) owner.OnTriggerSkill(ETriggerSkillType.Attack);
        ActivePursuitSkill();
        InitSpecEffect();
        if (ConfigData?.Move != null) CanOffset = true;
    }

    private void WarnOfBoss(Character owner, SkillProtoClient proto)
    {
        if (CurState == null || !proto.m_bossEarly || proto.m_showType == SkillShowType.BaseSkill) return;
        if (!owner.IsMonsterBoss() && !owner.IsDungeon()) return;
        if (owner.IsMonsterBoss())
        {
            foreach (var target in m_allTargets ?? [])
                if (target.IsLocalPlayer() && !target.IsDead()) target.AIManager?.BossUseSkill(owner.code);
        }
        CurState.SetEarlyTime(proto.m_bossEarlyTime);
    }

    // The server is told of what this client runs. Where nobody has to confirm it, the cast counts at once.
    private void Announce(Character owner, SkillComponent skills)
    {
        bool passive = skills.IsPassivitySkill(SkillID);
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

    /// <summary>Takes the living among these for targets.</summary>
    public void SetTarget(List<ulong>? targets)
    {
        m_allTargets?.Clear();
        Target = null;
        if (targets == null) return;
        m_allTargets ??= ListPool<Character>.Get();
        foreach (ulong code in targets)
            if (GameSceneManager.Instance.FindEntity(code) is Character target && !target.HasFlag(ECharacterFlag.DeadFinish | ECharacterFlag.WillDead))
                m_allTargets.Add(CombatUtils.GetCheckTarget(target));
        if (m_allTargets.Count > 0) Target = m_allTargets[0];
    }

    public void Tick(float deltaTime)
    {
        _warp.Tick();
        UpdateRush(deltaTime);
        if (CurState == null) return;
        // The game's clock, so that slow motion slows the cast.
        CurState.OnTick(Common.GameTime.CurTime - m_startTime);
        UpdateSkillEvent();
        UpdateOffset();
        // An event may have broken the cast.
        if (CurState == null) return;
        if (CurState.IsStateFinish()) QuitSkillState();
        if (CurState.IsFinish()) CurState.OnDisable();
    }

    /// <summary>The caster is free for something else; what the cast has set off goes on.</summary>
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

    /// <summary>Lets a skill go that was charged up, or ends one before its time.</summary>
    public void FinishSkill()
    {
        CurState?.FinishState();
        StopSFX();
    }

    /// <param name="clearVFX">When it is broken, its effects stop as well.</param>
    public void SetWillBreak(bool clearVFX) => (IsWillBreak, m_isBreakClear) = (true, clearVFX);

    /// <summary>The skill cache destroys it in its next tick.</summary>
    public void MarkToDelete() => IsToDeleted = true;

    private void DropState()
    {
        if (CurState is not { } state) return;
        CurState = null;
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
        TargetPos.Clear();
        (Owner, Target, RealTarget, SkillDef, ConfigData) = (null, null, null, null, null);
        (InstID, SkillID, HitCount, Dirction, m_startTime) = (InvalidInstanceId, 0, 0, Vector2.Zero, 0);
        (m_changeSkillID, IsChanged, m_pursuitSkill) = (0, false, null);
        (IsWillBreak, m_isBreakClear, m_skillEnd) = (false, true, false);
        SkillManager.Instance.PushSkill(this);
    }

    /// <summary>May the caster walk during the present animation?</summary>
    public bool CanMove() =>
        CurState is { AnimationIndex: >= 1 and var index } && SkillDef?.m_canMove is { } moves && index <= moves.Count && moves[index - 1] > 0;
}
