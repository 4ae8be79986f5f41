namespace ZuzOzidi;

/// <summary>
/// Publishes the control command of an entity's queue. While held, the control command stays as it was written from outside.
/// </summary>
public class ActionCmdController : Controller
{
    protected readonly ActionCmdManager m_imp = new();
    protected bool m_holdCmd;

    // The same object throughout, since states keep it.
    public ActionCmdController() => m_cmd = m_imp.GetCmd();

    public ActionCmdManager imp => m_imp;

    /// <summary>Is the control command written from outside?</summary>
    public bool IsHeld => m_holdCmd;

    public void SetActionCmdTranslator(IActionCmdTranslator? translator) => m_imp.SetTranslator(translator);

    public virtual bool QueueAction(ActionCmd act)
    {
        m_imp.PushBack(act);
        m_imp.Execute();
        return true;
    }

    /// <summary>For controllers with a second queue; this one has none.</summary>
    public virtual bool QueuePassiveAction(ActionCmd act) => true;

    /// <summary>Replaces the whole queue with one command.</summary>
    public bool PostAction(ActionCmd act, bool execute)
    {
        m_imp.Clear();
        m_imp.PushBack(act);
        if (execute) m_imp.Execute();
        return true;
    }

    /// <summary>Clears the control command and the queue.</summary>
    public override void Clear() => DropCommands();

    private void DropCommands()
    {
        m_cmd.Clear();
        m_imp.Clear();
    }

    public virtual bool StopAction()
    {
        // Only the queue is cleared: commands that a derived controller still holds in its inbox will follow.
        DropCommands();
        m_holdCmd = false;
        var running = m_imp.IsRunning();
        m_imp.Stop();
        return running;
    }

    public void StopAction(ActionCmdInstance? instance)
    {
        if (instance == null) return;
        m_cmd.Clear();
        m_imp.Remove(instance);
    }

    public void HoldCmdData(bool hold) => m_holdCmd = hold;

    public virtual bool IsActionExecuting() => m_imp.IsRunning() && m_imp.Count > 0;

    public virtual int GetActionNum() => m_imp.Count;

    public bool ForEach(Predicate<ActionCmdInstance> predicate) => m_imp.ForEach(predicate);

    public int Discard(Predicate<ActionCmdInstance> predicate) => m_imp.Discard(predicate);

    public override bool Update(float deltaTime)
    {
        if (m_holdCmd) return false;
        m_cmd.Clear();
        return m_imp.Update(deltaTime);
    }
}
