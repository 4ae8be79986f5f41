using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Walks along the path of the move command. Characters controlled by this client stop at blocked ground and report their movement to
/// the server; all others ignore obstacles.
/// </summary>
public class SA_Move : CharacterAutomatState
{
    // Seconds between two reports to the server.
    private const float SentMsgTime_Threshold = 0.3f;

    // In metres, the width of the thinnest walls.
    private const float LongestStep = 0.5f;
    private const int MostSteps = 50;

    private readonly List<Vector2> m_pointList = [];
    private int m_curPathIndex = 1;
    private Vector2 m_target;
    private float m_height;
    private float m_lastSentTime;
    private float m_aniamtionCrossTime;
    private bool m_moveEnd;
    private PathGirdData.Flag m_gridFlag;

    public SA_Move() : this(
        (SA_Condition.Dead, EntityState.Dead), (SA_Condition.SceneJump, EntityState.SceneJump),
        (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.HardControl, EntityState.HardControl),
        (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.BeAttacked, EntityState.BeAttacked))
    {
    }

    protected SA_Move(params ReadOnlySpan<(int, EntityState)> transitions) => RegisterTransitions(transitions);

    public override uint stateID() => (uint)EntityState.Move;

    /// <summary>Index of the path point that the character is walking to.</summary>
    public int CurrentMoveIndex => m_curPathIndex;

    private static Navigator? Nav => GameSceneManager.Instance.navigator;

    public override bool IsCanTransition(int condition) => condition switch
    {
        SA_Condition.BeAttacked => !m_owner.IsPlayer() && !m_owner.IsMonsterBoss() && GameSceneManager.Instance.isLocalMode,
        SA_Condition.StateEnd => m_moveEnd,
        _ => true,
    };

    protected virtual bool CanMove() => true;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        Begin(host);
        m_aniamtionCrossTime = Math.Max(m_nextParam, AnimationPlayer.DefaultCrossFadeTime);
        var at = m_owner.position2d;
        m_gridFlag = Nav?.GetCellFlag(at.x, at.y, true) ?? PathGirdData.Flag.None;
        PlayMoveAnimation();
        Refresh(false);
        EnableUpdateSceneBlock(true);
        m_owner.EnableMoveEffect(m_owner.TransformID == 0, m_gridFlag);
    }

    protected void Begin(Entity host)
    {
        ReferenceHost(host);
        m_controlCmd = host.actionCmdController?.GetCmd();
        m_lastSentTime = 0;
        m_moveEnd = false;
    }

    public override void Refresh(bool flag)
    {
        if (!flag)
        {
            Enter();
            return;
        }
        m_owner.EnableMoveEffect(true, m_gridFlag);
        PlayMoveAnimation();
    }

    protected void Enter()
    {
        m_pointList.Clear();
        // The first point is the character's own position.
        m_curPathIndex = 1 + (Order?.Progress ?? 0);
        m_target = m_owner.position2d;
        m_moveEnd = false;
        if (m_controlCmd?.CreateReader() is { } data)
        {
            for (var left = data.Read<int>(); left > 0; left--) m_pointList.Add(data.Read<Vector2>());
            m_height = data.Read<float>();
        }
        if (m_curPathIndex < m_pointList.Count) m_target = m_pointList[m_curPathIndex];
    }

    // The control command is written anew in each frame from that of the queue, unless it is held.
    private DataPayload? Order => m_controlCmd?.action?.m_cmd ?? (DataPayload?)m_controlCmd;

    public override void Update(float dt)
    {
        Move(dt);
        CheckSendRequest();
    }

    /// <returns>The distance that the character has moved.</returns>
    protected float Move(float dt)
    {
        // A slow frame takes several steps, so that none leads through a wall or past a trigger.
        var steps = StopsAtObstacles ? (int)Math.Min(m_owner.Speed * dt / LongestStep + 1, MostSteps) : 1;
        var moved = 0f;
        for (var i = 0; i < steps; i++)
        {
            if (i > 0 && m_owner.IsLocalPlayer()) Physics.CheckTriggers();
            moved += Step(dt / steps);
        }
        return moved;
    }

    private float Step(float dt)
    {
        if (m_moveEnd || !CanMove()) return 0;
        if (GameSceneManager.Instance.IsCombatWait && m_owner.IsLocal() || IsRooted)
        {
            MoveStop = true;
            return 0;
        }
        var at = m_owner.position2d;
        var way = (m_target - at).Normalized;
        var step = m_owner.Speed * dt;
        var next = at + way * step;
        // What lies behind the target is not stepped on, and may be blocked.
        var arrives = Vector2.Dot((m_target - next).Normalized, way) <= 0;
        if (arrives) next = m_target;
        if (!CanStepOn(next))
        {
            MoveStop = true;
            return 0;
        }
        if (!arrives) m_owner.SetDirection2d(way);
        Place(next);
        if (arrives) MoveEnd();
        return step;
    }

    // Whom the server moves, it also stops.
    private bool IsRooted => m_owner.HasSoftControl(ESoftControlType.NoMove) && (m_owner.IsLocal() || GameSceneManager.Instance.isLocalMode);

    private bool StopsAtObstacles => m_owner.IsLocal() || m_owner.IsRobotPlayer();

    private bool CanStepOn(Vector2 point)
    {
        if (Nav is not { } navigator) return true;
        var checkDynamic = !m_owner.IsFollowObject();
        if (StopsAtObstacles && navigator.IsBlocked(point.x, point.y, checkDynamic))
            return false;
        var ground = navigator.GetCellFlag(point.x, point.y, checkDynamic);
        if (ground != m_gridFlag)
        {
            m_gridFlag = ground;
            m_owner.EnableMoveEffect(m_owner.TransformID == 0, ground);
        }
        return true;
    }

    private void Place(Vector2 point)
    {
        var ground = FuncExtend.GetTerrainPosition(point);
        ground.y += m_height;
        m_owner.SetPosition(ground, true);
    }

    private void MoveEnd()
    {
        if (++m_curPathIndex >= m_pointList.Count)
        {
            MoveStop = true;
            return;
        }
        m_target = m_pointList[m_curPathIndex];
        Order?.Progress = m_curPathIndex - 1;
    }

    /// <summary>Is the walk over? When set, the character stops in the next frame.</summary>
    public bool MoveStop
    {
        get => m_moveEnd;
        set
        {
            m_moveEnd = value;
            if (value && m_controlCmd?.id == (int)EActionCmdId.Move) m_owner.actionCmdController?.StopAction();
        }
    }

    /// <summary>Reports the character's position, and where it will be in a second, to the server.</summary>
    protected void CheckSendRequest()
    {
        if (!m_owner.IsLocal() || m_owner.IsFollowObject() || Clock.Time - m_lastSentTime <= SentMsgTime_Threshold)
            return;
        var at = m_owner.position2d;
        var soon = at + (m_target - at).Normalized * m_owner.Speed;
        NetSender.Instance.SendRequestMoveTo(m_owner.code, at.x, at.y, soon.x, soon.y);
        m_lastSentTime = Clock.Time;
    }

    public virtual void PlayMoveAnimation()
    {
        if (m_owner == null) return;
        var clip = "run";
        if (m_owner.IsCarrier() && !m_owner.IsConvoy() && m_owner.Speed <= m_owner.WalkSpeed) clip = "walk";
        if (m_owner.IsRelic()) clip = "idle";
        if (m_owner.IsWeddingCar()) clip = "run";
        if (m_owner.animation?.AnimationName == m_owner.SwitchAnimation(clip))
            m_owner.PlayMountAnimation(clip, WrapMode.Loop, true, m_aniamtionCrossTime, 1, 0);
        else
            m_owner.PlayAnimation(clip, WrapMode.Loop, true, m_aniamtionCrossTime);
    }

    // Scenery is loaded around whatever carries the player.
    protected void EnableUpdateSceneBlock(bool enable)
    {
        if (m_owner.IsLocalPlayer() || m_owner.IsLocalCarrier()) SceneLoader.Instance.EnableUpdateSceneBlock(enable);
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        m_controlCmd = null;
        m_gridFlag = PathGirdData.Flag.None;
        m_pointList.Clear();
        // A step may have ended the walk; there may be further ones in the same frame.
        m_moveEnd = true;
        if (!m_owner.IsLocalPlayer()) return;
        EnableUpdateSceneBlock(false);
        NetSender.Instance.SendRequestStopMove(m_owner);
        m_owner.EnableMoveEffect(false, PathGirdData.Flag.None);
    }
}
