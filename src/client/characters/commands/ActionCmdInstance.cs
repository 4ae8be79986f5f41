using Common;
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>All states from <see cref="Finished"/> on mean that the command has ended.</summary>
public enum ActionCmdState { New = 0, Running = 1, Finished = 2, TimeOver = 3, Killed = 4, Continue = 5 }

/// <summary>One command in an entity's queue, with its timing.</summary>
public sealed class ActionCmdInstance
{
    public ActionCmd? m_cmd;
    /// <summary>Seconds spent running.</summary>
    public float m_countTime;
    /// <summary>Seconds spent at the head of the queue.</summary>
    public float m_localTime;
    private ActionCmdState m_state;
    private DataArray? m_env;
    private static uint s_serial;

    /// <summary>Distinguishes a pooled instance from its earlier uses.</summary>
    public uint serial { get; private set; }

    public const int MAX_REGISTER_NUM = 4;

    public ActionCmdInstance() => Node = new(this);

    /// <summary>The instance's own list node, created once so that queuing allocates nothing.</summary>
    internal LinkedListNode<ActionCmdInstance> Node { get; }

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

    public static void Delete(ref ActionCmdInstance? inst)
    {
        if (inst == null) return;
        inst.m_cmd = null;
        inst.m_state = ActionCmdState.Finished;
        SimplePool<ActionCmdInstance>.sharedInstance.Free(ref inst);
    }

    /// <summary>Storage for a few numbers and points that the code running the command needs between frames.</summary>
    public DataArray env => m_env ??= new();

    public bool hasEnv => m_env != null;

    public void ClearRegs() => m_env?.Clear();

    /// <summary>A register that was never set returns 0; only a negative offset returns the default.</summary>
    public bool TryGetInt(int offset, out int value, int defaultValue = 0)
    {
        value = offset < 0 ? defaultValue : env.GetInt(offset);
        return offset >= 0;
    }

    /// <inheritdoc cref="TryGetInt"/>
    public bool TryGetVector2(int offset, out Vector2 value, Vector2 defaultValue = default)
    {
        value = offset < 0 ? defaultValue : env.GetVector2(offset);
        return offset >= 0;
    }

    public void ResetTimer() => m_countTime = m_localTime = 0;

    /// <summary>Ends the command immediately, without calling the entity.</summary>
    public void Finish()
    {
        if (m_state == ActionCmdState.Finished) return;
        if (m_cmd != null) ActionCmd.Fire(ref m_cmd.onFinish, this);
        m_state = ActionCmdState.Finished;
    }

    /// <summary>Called while a running command is translated: lets the next command in the queue run in the same frame.</summary>
    public bool Continue()
    {
        if (m_state != ActionCmdState.Running) return false;
        m_state = ActionCmdState.Continue;
        return true;
    }
}
