using ZuzOzidi;

namespace VeRazov;

/// <summary>A character's command queue, with an inbox that is emptied every frame.</summary>
public class QActionCmdController(Character host) : ActionCmdController
{
    private readonly ActionCmdQueue m_actionQueue = new(host);

    public Character host => m_actionQueue.host;
    public ActionCmdQueue Inbox => m_actionQueue;

    /// <summary>A command from the character's own controls: only the latest of a frame counts, and only where this client controls the
    /// character.</summary>
    public override bool QueueAction(ActionCmd act)
    {
        m_actionQueue.QueueAction(act);
        return true;
    }

    /// <summary>Queues a command behind the existing ones.</summary>
    public override bool QueuePassiveAction(ActionCmd act)
    {
        m_actionQueue.QueuePassiveAction(act);
        return true;
    }

    /// <summary>Appends directly to the queue. To replace the running command, call <see cref="ActionCmdController.StopAction()"/> first.</summary>
    public bool QueueActionImmediately(ActionCmd act) => base.QueueAction(act);

    public override bool IsActionExecuting()
    {
        m_imp.TrimHead();
        return base.IsActionExecuting() || m_actionQueue.Count > 0;
    }

    public override int GetActionNum() => base.GetActionNum() + m_actionQueue.Count;

    public override void Clear()
    {
        base.Clear();
        m_actionQueue.ClearInput();
    }

    public override bool Update(float deltaTime)
    {
        if (m_holdCmd) return false;
        Process(deltaTime);
        return base.Update(deltaTime);
    }

    public void Process(float dt)
    {
        OnProcess(dt);
        if (m_imp.Count > 0) m_imp.Execute();
    }

    protected virtual void OnProcess(float dt)
    {
        m_actionQueue.Process(this, dt);
        m_actionQueue.ClearInput();
    }
}
