/*
 * Runs an entity's commands one after another, with the head of a linked list as the current one.
 * PushBack only queues; Execute sets the run flag, and Update then has to be called once per
 * frame. Update lets Process and Run advance the head: the translator fills the shared control
 * command, timers decide when the command ends, and SetActionState reports each change to
 * callbacks and translator. Ended commands leave through Release, which returns command and
 * instance to their pools. Callbacks may change the queue in the middle of this, which is why
 * membership, serials and a lock are checked.
 */
using Common;
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>An entity's command queue: updates the first command, translates it into the control command, and removes ended ones.</summary>
public sealed class ActionCmdManager
{
    /// <summary>
    /// Handed out by GetCmd and kept by others, so it is cleared and refilled but never replaced.
    /// </summary>
    private readonly CtrCmd m_cmd = new();
    private readonly LinkedList<ActionCmdInstance> m_cmdList = [];
    private IActionCmdTranslator? m_cmdTranslator;
    private bool m_running;
    // Set while a command is processed, so that its callbacks can't clear the queue.
    private bool m_locked;

    public int Count => m_cmdList.Count;

    public int GetCmdNum() => m_cmdList.Count;

    public bool Empty() => m_cmdList.Count == 0;

    public CtrCmd GetCmd() => m_cmd;

    public ActionCmdInstance? GetCurrent() => m_cmdList.First?.Value;

    public ActionCmdInstance? GetLast() => m_cmdList.Last?.Value;

    public LinkedListNode<ActionCmdInstance>? GetFirstNode() => m_cmdList.First;

    public LinkedListNode<ActionCmdInstance>? GetLastNode() => m_cmdList.Last;

    public void SetTranslator(IActionCmdTranslator? translator) => m_cmdTranslator = translator;

    public void PushBack(ActionCmd cmd) => m_cmdList.AddLast(ActionCmdInstance.New(cmd).Node);

    public void Execute() => m_running = true;

    public void Stop() => m_running = false;

    public bool IsRunning() => m_running;

    public bool IsExecutingTheLastAction() => m_cmdList.Count == 1;

    public ActionCmdInstance? Find(Predicate<ActionCmdInstance> predicate)
    {
        var node = GetFirstNode();
        while (node != null && !predicate(node.Value)) node = node.Next;
        return node?.Value;
    }

    public ActionCmdInstance? FindLast(Predicate<ActionCmdInstance> predicate)
    {
        var node = GetLastNode();
        while (node != null && !predicate(node.Value)) node = node.Previous;
        return node?.Value;
    }

    /// <summary>Visits the queue from its head until the predicate returns false; true if it did.</summary>
    public bool ForEach(Predicate<ActionCmdInstance> predicate)
    {
        // The predicate must not add or remove commands and then let the visit go on, because the
        // list's enumerator throws after a change.
        foreach (var instance in m_cmdList)
            if (!predicate(instance)) return true;
        return false;
    }

    /// <summary>
    /// Looks at the second command, not the head; with fewer than two queued the result is false.
    /// </summary>
    public bool NextIs(int id) => NextCmd?.m_id == id;

    public bool NextIs(Predicate<int>? predicate) => predicate != null && NextCmd is { } next && predicate(next.m_id);

    private ActionCmd? NextCmd => m_cmdList.First?.Next?.Value.m_cmd;

    // Other code may still hold the removed instances, so they don't return to the pool.
    public int Discard(Predicate<ActionCmdInstance> predicate)
    {
        var before = m_cmdList.Count;
        for (var node = m_cmdList.First; node != null;)
        {
            var instance = node.Value;
            // Advances before the removal, since a removed node no longer knows its successor.
            node = node.Next;
            if (predicate(instance)) Remove(instance);
        }
        return before - m_cmdList.Count;
    }

    public void Remove(ActionCmdInstance instance)
    {
        // Only unlinks, without state change or callback. The test makes a repeated removal
        // harmless, where the list itself would throw.
        if (instance.Node.List == m_cmdList) m_cmdList.Remove(instance.Node);
    }

    /// <summary>The registers of the head; null while the queue is empty.</summary>
    public DataArray? GetCurEnv() => GetCurrent()?.env;

    public bool SetInt(int offset, int value)
    {
        GetCurEnv()?.SetInt(offset, value);
        return !Empty();
    }

    public bool SetVector2(int offset, Vector2 value)
    {
        GetCurEnv()?.SetVector2(offset, value);
        return !Empty();
    }

    /// <summary>
    /// The default is used only while the queue is empty; a register of the head that was never set
    /// gives 0.
    /// </summary>
    public int GetInt(int offset, int defaultValue = 0) => GetCurEnv()?.GetInt(offset) ?? defaultValue;

    public Vector2 GetVector2(int offset, Vector2 defaultValue = default) => GetCurEnv()?.GetVector2(offset) ?? defaultValue;

    public void SetActionState(ActionCmdInstance instance, ActionCmdState state)
    {
        // Repeating a state does nothing, so callbacks and translator hear of a change once.
        if (instance.state == state) return;
        instance.state = state;
        // Read before the callbacks run, because one that releases the instance sets its m_cmd to
        // null.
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
        if (GetCurrent() is not { } head) return;
        var life = head.serial;
        if (!head.HasEnded) SetActionState(head, ActionCmdState.Killed);
        // The callback may have cleared the queue and refilled it with the same pooled instance.
        if (head.serial == life) Release(head);
    }

    public bool PopCurrent(Predicate<ActionCmdInstance>? predicate = null)
    {
        // Without a predicate the comparison is null == false, which is not true, so the head is
        // popped.
        if (GetCurrent() is not { } head || predicate?.Invoke(head) == false) return false;
        PopFront();
        return true;
    }

    /// <summary>Removes first commands that a newer one replaces.</summary>
    public void PopAllFront()
    {
        // Stops at one command, so the newest always survives.
        while (m_cmdList.Count > 1 && m_cmdTranslator != null
               && m_cmdTranslator.ActionCmd_HandlePopFront(GetCurrent()!.m_cmd!, GetLast()!.m_cmd!))
            PopFront();
    }

    public void TrimHead()
    {
        while (GetCurrent() is { HasEnded: true }) PopFront();
    }

    public void FinishAllState()
    {
        // Finish runs onFinish but bypasses the translator, and the commands stay in the queue.
        for (var node = m_cmdList.First; node != null; node = node.Next)
            if (node.Value.state == ActionCmdState.Running) node.Value.Finish();
    }

    /// <summary>Empties and stops the queue; false, changing nothing, while a command is being processed.</summary>
    public bool Clear()
    {
        if (m_locked) return false;
        // Only a head that has not ended gets onKill. Other running commands then get onFinish,
        // and those that never started just onDestory on release.
        PopCurrent();
        FinishAllState();
        while (GetCurrent() is { } instance) Release(instance);
        m_running = false;
        return true;
    }

    /// <summary>Updates the queue for one frame; true while it is still running.</summary>
    public bool Update(float deltaTime)
    {
        m_cmd.Clear();
        var processed = false;
        while (m_cmdTranslator != null && m_running)
        {
            // Runs before the lock is taken, so callbacks of replaced commands can still clear the
            // queue.
            PopAllFront();
            if (GetCurrent() is not { } head) break;
            m_locked = true;
            bool another;
            try
            {
                another = Process(head, deltaTime);
            }
            finally
            {
                m_locked = false;
            }
            processed = true;
            // The head has used up this frame. True is returned even if it was the last command;
            // the next call finds the queue empty and reports false.
            if (!another) return true;
        }
        // Without a translator nothing is processed and the flag drops, so Execute is needed again
        // after one is set.
        m_running = processed && m_cmdList.Count > 0;
        return m_running;
    }

    /// <summary>True when the next command may follow in the same frame.</summary>
    private bool Process(ActionCmdInstance instance, float deltaTime)
    {
        var cmd = instance.m_cmd!;
        var another = false;
        if (!cmd.IsValid())
        {
            // A command without an id ends untranslated, and the one behind it waits for the next
            // frame.
            SetActionState(instance, ActionCmdState.Finished);
        }
        else
        {
            m_cmd.action = instance;
            // A head that was ended from outside gives way to the next command in this same frame.
            another = instance.HasEnded;
            if (!another && instance.m_localTime >= cmd.m_startTime) another = Run(instance, cmd, deltaTime);
        }
        // Added after the check: with m_startTime 0.5 and frames of 0.25 the head sees 0, 0.25 and
        // 0.5, and runs in the third frame.
        instance.m_localTime += deltaTime;
        if (instance.HasEnded && Release(instance))
        {
            m_cmd.id = (int)EActionCmdId.Birth;
            // The instance is back in its pool and may be reused, so the control command must not
            // keep pointing to it.
            m_cmd.action = null;
        }
        return another;
    }

    private bool Run(ActionCmdInstance instance, ActionCmd cmd, float deltaTime)
    {
        var another = false;
        if (instance.state == ActionCmdState.New) SetActionState(instance, ActionCmdState.Running);
        if (m_cmdTranslator!.ActionCmd_Translate(cmd, m_cmd))
        {
            // Has to be read before the next line overwrites Continue with Finished. A command
            // that ends without Continue leaves the next one for the following frame.
            another = instance.state == ActionCmdState.Continue;
            SetActionState(instance, ActionCmdState.Finished);
        }
        // The timeout is tested first and wins when both limits are reached, as after ClearTime,
        // where both are 0.
        if (instance.m_countTime >= cmd.m_overTime) SetActionState(instance, ActionCmdState.TimeOver);
        else if (instance.m_countTime >= cmd.m_period) SetActionState(instance, ActionCmdState.Finished);
        instance.m_countTime += deltaTime;
        return another;
    }

    /// <summary>False when a callback has already removed the command from the queue.</summary>
    private bool Release(ActionCmdInstance instance)
    {
        if (instance.Node.List != m_cmdList) return false;
        // Unlinking comes first, so that an onDestory callback which pops the queue can't release
        // this instance a second time.
        m_cmdList.Remove(instance.Node);
        var cmd = instance.m_cmd;
        ActionCmd.Delete(ref cmd);
        var released = instance;
        ActionCmdInstance.Delete(ref released);
        return true;
    }
}
