using Common;

namespace ZuzOzidi;

public enum EActionCmdId
{
    UnDefine = 0, Birth = 1, Idle = 2, Move = 3, BeAttacked = 5, UseSkill = 6,
    Bonfire = 8, MoveBreak = 10, SceneJump = 11, MaxNum = 12,
}

/// <summary>A command for an entity. Commands are pooled, and return to their pool when they have ended.</summary>
public sealed class ActionCmd : DataPayload
{
    public const int SCtrCmd_UnDefine = 0;

    /// <summary>One of <see cref="EActionCmdId"/>.</summary>
    public int m_id;
    /// <summary>Seconds that the command waits at the head of the queue before it runs.</summary>
    public float m_startTime;
    /// <summary>Seconds after which a running command is finished; 0 ends it in its first frame.</summary>
    public float m_period;
    /// <summary>Seconds after which a running command has timed out.</summary>
    public float m_overTime = float.MaxValue;

    // Each callback runs at most once.
    public Action<ActionCmdInstance>? onActive, onStart, onFinish, onKill, onTimeOver;
    /// <summary>Called when the command returns to its pool, however it ended.</summary>
    public Action<ActionCmd>? onDestory;

    public bool IsValid() => m_id != SCtrCmd_UnDefine;

    public void ClearTime() => m_startTime = m_period = m_overTime = 0;

    public static ActionCmd New()
    {
        var cmd = SimplePool<ActionCmd>.sharedInstance.Allocate()!;
        cmd.Clear();
        return cmd;
    }

    public static void Delete(ref ActionCmd? cmd)
    {
        if (cmd == null) return;
        Fire(ref cmd.onDestory, cmd);
        cmd.Clear();
        SimplePool<ActionCmd>.sharedInstance.Free(ref cmd);
    }

    private void Clear()
    {
        Reset();
        onActive = onStart = onFinish = onKill = onTimeOver = null;
        onDestory = null;
        m_id = SCtrCmd_UnDefine;
        m_startTime = m_period = 0;
        m_overTime = float.MaxValue;
    }

    internal static void Fire<T>(ref Action<T>? callback, T argument)
    {
        var once = callback;
        callback = null;
        once?.Invoke(argument);
    }
}
