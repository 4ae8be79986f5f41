using Common;
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>States from <see cref="Finished"/> on count as ended.</summary>
public enum ActionCmdState { New = 0, Running = 1, Finished = 2, TimeOver = 3, Killed = 4, Continue = 5 }

/// <summary>One command in an entity's queue, with its clock.</summary>
public sealed class ActionCmdInstance
{
    public ActionCmd? m_cmd;
    /// <summary>Seconds spent running.</summary>
    public float m_countTime;
    /// <summary>Seconds spent at the head of the queue.</summary>
    public float m_localTime;
    ActionCmdState m_state;
    (int number, Vector2 point)[]? m_env;
    static uint s_serial;

    /// <summary>Tells a pooled instance from its earlier lives.</summary>
    public uint serial { get; private set; }

    public const int MAX_REGISTER_NUM = 4;

    public ActionCmdState state { get => m_state; internal set => m_state = value; }

    public bool HasEnded => m_state >= ActionCmdState.Finished;

    public static ActionCmdInstance New(ActionCmd? cmd = null)
    {
        var instance = SimplePool<ActionCmdInstance>.sharedInstance.Allocate()!;
        instance.m_cmd = cmd;
        instance.serial = ++s_serial;
        instance.m_state = ActionCmdState.New;
        instance.ResetTimer();
        instance.m_env = null;
        return instance;
    }

    public static void Delete(ref ActionCmdInstance? instance)
    {
        if (instance == null) return;
        instance.m_cmd = null;
        instance.m_state = ActionCmdState.Finished;
        SimplePool<ActionCmdInstance>.sharedInstance.Free(ref instance);
    }

    /// <summary>A few numbers and points that whoever runs the command keeps between frames.</summary>
    public (int number, Vector2 point)[] env => m_env ??= new (int, Vector2)[MAX_REGISTER_NUM];

    public bool hasEnv => m_env != null;

    public void ClearRegs() => m_env?.AsSpan().Clear();

    public void ResetTimer() => m_countTime = m_localTime = 0;

    /// <summary>Ends the command at once, without telling the entity.</summary>
    public void Finish()
    {
        if (m_state == ActionCmdState.Finished) return;
        if (m_cmd != null) ActionCmd.Fire(ref m_cmd.onFinish, this);
        m_state = ActionCmdState.Finished;
    }

    /// <summary>Called while a running command is translated: the next one of the queue follows in the same frame.</summary>
    public bool Continue()
    {
        if (m_state != ActionCmdState.Running) return false;
        m_state = ActionCmdState.Continue;
        return true;
    }
}
