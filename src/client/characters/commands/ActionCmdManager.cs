namespace ZuzOzidi;

/// <summary>An entity's queue of commands: times the head, turns it into the control command, drops what has ended.</summary>
public sealed class ActionCmdManager
{
    readonly CtrCmd m_cmd = new();
    readonly List<ActionCmdInstance> m_cmdList = [];
    IActionCmdTranslator? m_cmdTranslator;
    bool m_running;
    // Set while a command is processed: its callbacks must not clear the queue under it.
    bool m_locked;

    public int Count => m_cmdList.Count;

    public int GetCmdNum() => m_cmdList.Count;

    public bool Empty() => m_cmdList.Count == 0;

    public CtrCmd GetCmd() => m_cmd;

    public ActionCmdInstance? GetCurrent() => m_cmdList.Count == 0 ? null : m_cmdList[0];

    public ActionCmdInstance? GetLast() => m_cmdList.Count == 0 ? null : m_cmdList[^1];

    public void SetTranslator(IActionCmdTranslator? translator) => m_cmdTranslator = translator;

    public void PushBack(ActionCmd cmd) => m_cmdList.Add(ActionCmdInstance.New(cmd));

    public void Execute() => m_running = true;

    public void Stop() => m_running = false;

    public bool IsRunning() => m_running;

    public bool IsExecutingTheLastAction() => m_cmdList.Count == 1;

    public ActionCmdInstance? Find(Predicate<ActionCmdInstance> predicate) => m_cmdList.Find(predicate);

    public ActionCmdInstance? FindLast(Predicate<ActionCmdInstance> predicate) => m_cmdList.FindLast(predicate);

    /// <summary>Visits the queue from its head; true when the predicate stopped the walk by answering false.</summary>
    public bool ForEach(Predicate<ActionCmdInstance> predicate)
    {
        foreach (var instance in m_cmdList)
            if (!predicate(instance)) return true;
        return false;
    }

    public bool NextIs(int id) => m_cmdList.Count > 1 && m_cmdList[1].m_cmd!.m_id == id;

    public bool NextIs(Predicate<int>? predicate) =>
        predicate != null && m_cmdList.Count > 1 && predicate(m_cmdList[1].m_cmd!.m_id);

    // Someone may still hold what is unlinked here, so it does not go back to the pool.
    public int Discard(Predicate<ActionCmdInstance> predicate) => m_cmdList.RemoveAll(predicate);

    public void Remove(ActionCmdInstance instance) => m_cmdList.Remove(instance);

    public void SetActionState(ActionCmdInstance instance, ActionCmdState state)
    {
        if (instance.state == state) return;
        instance.state = state;
        var cmd = instance.m_cmd!;
        switch (state)
        {
            case ActionCmdState.Running: ActionCmd.Fire(ref cmd.onActive, instance); break;
            case ActionCmdState.Finished: ActionCmd.Fire(ref cmd.onFinish, instance); break;
            case ActionCmdState.TimeOver: ActionCmd.Fire(ref cmd.onTimeOver, instance); break;
            case ActionCmdState.Killed: ActionCmd.Fire(ref cmd.onKill, instance); break;
        }
        m_cmdTranslator?.ActionCmd_StateChange(cmd, state);
    }

    public void PopFront()
    {
        if (m_cmdList.Count == 0) return;
        var head = m_cmdList[0];
        if (!head.HasEnded) SetActionState(head, ActionCmdState.Killed);
        if (m_cmdList.Remove(head)) Release(head);
    }

    public bool PopCurrent(Predicate<ActionCmdInstance>? predicate = null)
    {
        if (m_cmdList.Count == 0 || predicate != null && !predicate(m_cmdList[0])) return false;
        PopFront();
        return true;
    }

    /// <summary>Drops heads that a newer command supersedes.</summary>
    public void PopAllFront()
    {
        while (m_cmdList.Count > 1 && m_cmdTranslator != null
               && m_cmdTranslator.ActionCmd_HandlePopFront(m_cmdList[0].m_cmd!, m_cmdList[^1].m_cmd!))
            PopFront();
    }

    public void TrimHead()
    {
        while (m_cmdList.Count > 0 && m_cmdList[0].HasEnded) PopFront();
    }

    public void FinishAllState()
    {
        for (int i = 0; i < m_cmdList.Count; i++)
            if (m_cmdList[i].state == ActionCmdState.Running) m_cmdList[i].Finish();
    }

    /// <summary>Empties and stops the queue; false, changing nothing, while a command is being processed.</summary>
    public bool Clear()
    {
        if (m_locked) return false;
        PopCurrent();
        FinishAllState();
        while (m_cmdList.Count > 0)
        {
            var instance = m_cmdList[0];
            m_cmdList.RemoveAt(0);
            Release(instance);
        }
        m_running = false;
        return true;
    }

    /// <summary>Runs the queue for one frame; true while it goes on.</summary>
    public bool Update(float deltaTime)
    {
        m_cmd.Clear();
        bool processed = false;
        while (m_cmdTranslator != null && m_running)
        {
            PopAllFront();
            if (m_cmdList.Count == 0) break;
            m_locked = true;
            bool another;
            try
            {
                another = Process(m_cmdList[0], deltaTime);
            }
            finally
            {
                m_locked = false;
            }
            processed = true;
            if (!another) return true;
        }
        m_running = processed && m_cmdList.Count > 0;
        return m_running;
    }

    /// <summary>True when the next command may follow in the same frame.</summary>
    bool Process(ActionCmdInstance instance, float deltaTime)
    {
        var cmd = instance.m_cmd!;
        bool another = false;
        if (!cmd.IsValid())
        {
            SetActionState(instance, ActionCmdState.Finished);
        }
        else
        {
            m_cmd.action = instance;
            another = instance.HasEnded;
            if (!another && instance.m_localTime >= cmd.m_startTime) another = Run(instance, cmd, deltaTime);
        }
        instance.m_localTime += deltaTime;
        // A callback may have taken the command out of the queue by itself.
        if (instance.HasEnded && m_cmdList.Remove(instance))
        {
            Release(instance);
            m_cmd.id = (int)EActionCmdId.Birth;
            m_cmd.action = null;
        }
        return another;
    }

    bool Run(ActionCmdInstance instance, ActionCmd cmd, float deltaTime)
    {
        bool another = false;
        if (instance.state == ActionCmdState.New) SetActionState(instance, ActionCmdState.Running);
        if (m_cmdTranslator!.ActionCmd_Translate(cmd, m_cmd))
        {
            another = instance.state == ActionCmdState.Continue;
            SetActionState(instance, ActionCmdState.Finished);
        }
        if (instance.m_countTime >= cmd.m_overTime) SetActionState(instance, ActionCmdState.TimeOver);
        else if (instance.m_countTime >= cmd.m_period) SetActionState(instance, ActionCmdState.Finished);
        instance.m_countTime += deltaTime;
        return another;
    }

    static void Release(ActionCmdInstance instance)
    {
        var cmd = instance.m_cmd;
        ActionCmd.Delete(ref cmd);
        ActionCmdInstance? released = instance;
        ActionCmdInstance.Delete(ref released);
    }
}
