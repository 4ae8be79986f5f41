/*
 * Behaviours for spells in which a character is held in place: drawing a weapon, a show clip, a
 * rescue, collecting. Each is tied to one EMoveBreakType flag on the owner, and StateEnd is
 * refused while that flag is set. The two plain clip breaks clear it when the clip ends or focus
 * is lost. The timed ones read their target from the current command, set TimeLeft and call Start;
 * Update then advances the clips and counts down, and Finish runs at zero.
 */
using Mirad.Engine;
using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A break that lasts as long as its reason.</summary>
abstract class MB_Child(Character owner, EMoveBreakType reason) : SA_Child(owner)
{
    /// <summary>
    /// Only StateEnd waits for the flag; every other condition, such as Dead, may interrupt the
    /// break at once.
    /// </summary>
    public override bool IsCanTransition(int condition) => condition != SA_Condition.StateEnd || !m_owner.HasMoveBreak(reason);

    protected void End() => m_owner.SetMoveBreak(reason, false);
}

/// <summary>Draws or puts away the weapon.</summary>
sealed class MB_BattleState(Character owner) : MB_Child(owner, EMoveBreakType.InBattleState)
{
    public override void SA_OnFocusGain(StateAutomatState state)
    {
        // Mounted or flying, no clip is started, and IsPlayEnd in Update then judges whichever
        // clip is already playing.
        if (!m_owner.IsOnMount() && !m_owner.IsInFlyState())
            m_owner.PlayAnimation(m_owner.IsBattleState ? "fightbegin" : "fightend", WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (m_owner.IsPlayEnd()) End();
    }

    public override bool Refresh(bool flag)
    {
        if (m_owner.IsOnMount()) m_owner.PlayAnimation("idle");
        return false;
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => End();
}

sealed class MB_Show(Character owner) : MB_Child(owner, EMoveBreakType.Show)
{
    public override void SA_OnFocusGain(StateAutomatState state)
    {
        if (m_owner.animation != null) m_owner.PlayAnimation("show_1", WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (m_owner.IsPlayEnd()) End();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => End();
}

/// <summary>A break with three clips and a progress bar: begin, go on until the time is up, end.</summary>
abstract class MB_Timed(Character owner, EMoveBreakType reason) : MB_Child(owner, reason)
{
    readonly List<MutilAnimation> _clips = [];
    /// <summary>
    /// Index of the next clip, so the one playing is at m_animationIndex - 1; 0 means that none has
    /// started.
    /// </summary>
    int m_animationIndex;
    float m_loopTime;

    /// <summary>What the break works on.</summary>
    protected ulong m_objectCode;
    /// <summary>Seconds; 0 once it is done.</summary>
    protected float TimeLeft;

    /// <summary>The arguments of the command that led here; null for another command.</summary>
    protected DataReader? Arguments()
    {
        m_controlCmd = m_owner.actionCmdController?.GetCmd();
        return m_controlCmd?.id == (int)EActionCmdId.MoveBreak ? m_controlCmd.CreateReader() : null;
    }

    /// <summary>
    /// Needs TimeLeft to be set already, since both the loop's length and the progress bar come
    /// from it. An empty begin leaves the clip list empty, so the break only counts down.
    /// </summary>
    protected void Start(string begin, string during, string end, bool collecting)
    {
        if (begin.Length > 0)
        {
            float first = m_owner.GetAnimationTime(begin, 1);
            _clips.Add(new MutilAnimation(begin, false, first));
            // The loop fills what the first clip leaves: with TimeLeft 5 and a first clip of 1.2
            // seconds it runs 3.8, so the end clip starts about when the time is up.
            _clips.Add(new MutilAnimation(during, true, TimeLeft - first));
            _clips.Add(new MutilAnimation(end, false, m_owner.GetAnimationTime(end, 1)));
        }
        if (m_owner is LocalPlayer player)
        {
            player.SyncMountState(0);
            NetSender.Instance.SendMountChangeStatus(false);
            if (player.AI is { } ai)
            {
                ai.Operation = true;
                ai.ClearOperationTime();
            }
            BattleUIManager.Instance.ShowCollectionProcess(TimeLeft, collecting);
        }
        PlayNext();
    }

    void PlayNext()
    {
        if (m_animationIndex >= _clips.Count) return;
        var clip = _clips[m_animationIndex++];
        m_owner.PlayAnimation(clip.m_animation, clip.m_isLoop ? WrapMode.Loop : WrapMode.Once);
        m_loopTime = 0;
    }

    public override void Update(float dt)
    {
        if (m_animationIndex > 0 && m_animationIndex < _clips.Count)
        {
            m_loopTime += dt;
            var playing = _clips[m_animationIndex - 1];
            if (playing.m_isLoop ? m_loopTime >= playing.m_time : m_owner.IsPlayEnd()) PlayNext();
        }
        // The clamp below makes the exact comparison with 0 reliable, so Finish runs once: 0.02
        // left and a dt of 0.05 give 0, and later calls return here. A break that starts with 0
        // never reaches Finish.
        if (TimeLeft == 0) return;
        TimeLeft = Math.Max(TimeLeft - dt, 0);
        if (TimeLeft == 0) Finish();
    }

    protected abstract void Finish();

    protected void HideProcess()
    {
        if (m_owner is not LocalPlayer player) return;
        if (player.AI is { } ai) ai.Operation = false;
        BattleUIManager.Instance.HideCollectionProcess();
    }
}

sealed class MB_HelpPlayer(Character owner) : MB_Timed(owner, EMoveBreakType.HelpPlayer)
{
    // What the server is told about a rescue.
    const int Broken = 2, Done = 3;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        if (Arguments() is { } data) m_objectCode = data.Read<ulong>();
        TimeLeft = globalSetupData.Get("OpenTomb")?.Param ?? 0;
        Start("task1", "task2", "task3", false);
    }

    protected override void Finish()
    {
        if (m_owner.IsLocalPlayer()) NetSender.Instance.SendThreeHeavenRescueEvent(m_owner.code, Done, m_objectCode);
        HideProcess();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        // Time left means that the rescue was cut short; after Finish it is 0, so Done is not
        // followed by Broken.
        if (!GameSceneManager.Instance.isLocalMode && m_owner.IsLocalPlayer() && TimeLeft > 0)
            NetSender.Instance.SendThreeHeavenRescueEvent(m_owner.code, Broken, m_objectCode);
        HideProcess();
    }
}

sealed class MB_Collect(Character owner) : MB_Timed(owner, EMoveBreakType.Collect)
{
    const float m_cdTime = 1;
    float m_curTime;

    /// <summary>
    /// Looked up on each use, so it turns null once the entity is gone; it is also null when the
    /// code belongs to something other than a Collection.
    /// </summary>
    Collection? Point => GameSceneManager.Instance.FindEntity(m_objectCode) as Collection;

    // Nobody but this client counts what is collected there.
    bool IsLocalPoint => Point is { IsClient: true } || GameSceneManager.Instance.isLocalMode;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        if (Arguments() is { } data)
        {
            m_objectCode = data.Read<ulong>();
            // Milliseconds, read after the code because the reader is sequential: 2500 gives 2.5
            // seconds, with 1000f keeping the fraction.
            TimeLeft = data.Read<int>() / 1000f;
        }
        if (Point is { IsClient: true } own) own.UpdateStatus(m_owner.code);
        var clips = GameSceneManager.Instance.FindEntity(m_objectCode) is Character point
            ? CollectionData.Get(point.dataId)?.Col_Active?.Split('|') : null;
        // Exactly three names separated by '|' are needed; otherwise the collection runs its time
        // without clips.
        if (clips is { Length: 3 }) Start(clips[0], clips[1], clips[2], true);
        else Start("", "", "", true);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        if (!m_owner.IsLocalPlayer()
            || GameSceneManager.Instance.currentMapAI is not (EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen)) return;
        // Repeats the message at intervals of a little over m_cdTime for as long as this behaviour
        // is updated, even once TimeLeft is 0.
        m_curTime += dt;
        if (m_curTime <= m_cdTime) return;
        m_curTime = 0;
        LuaCallCS.ShowFloatText(LuaCallCS.String0("Pantheon_msg1"));
    }

    protected override void Finish() => FinishCollection();

    void FinishCollection()
    {
        if (IsLocalPoint)
        {
            Point?.FinishCollect(m_owner.code);
            m_owner.CheckCollectionState();
        }
        else if (m_owner.IsLocalPlayer())
        {
            // True reports a completed collection, false in SA_OnFocusLost an interrupted one;
            // only the collecting player's own client reports.
            NetSender.Instance.SendRequestCollectStop(m_objectCode, true);
        }
        HideProcess();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (IsLocalPoint)
        {
            m_owner.CheckCollectionState();
            Point?.CancelCollect(m_owner.code);
        }
        else if (m_owner.IsLocalPlayer() && TimeLeft > 0)
        {
            NetSender.Instance.SendRequestCollectStop(m_objectCode, false);
        }
        HideProcess();
    }
}
