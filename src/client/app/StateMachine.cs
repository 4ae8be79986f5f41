namespace Mirad;

/// <summary>The stack of game states. Its top is loaded or updated once per frame.</summary>
public sealed class StateMachine : Singleton<StateMachine>
{
    public const int GAME_STATES_STACK_SIZE = 10;

    private readonly gxGameState?[] m_pStateStack = new gxGameState?[GAME_STATES_STACK_SIZE];
    private readonly QuickList<gxGameState?> m_pStatePushed = new();
    private gxGameState? m_pStatePoped;
    private int m_stateIndex = -1;
    private bool _isReleasing;

    public override void Initialize()
    {
        m_stateIndex = -1;
        m_pStatePoped = null;
    }

    /// <summary>The top state; null if the stack is empty or its top is being popped.</summary>
    public gxGameState? CurrentState() => m_stateIndex < 0 ? null : m_pStateStack[m_stateIndex];

    /// <summary>True if there is a state of this kind below the top.</summary>
    internal bool IsStateOnStack(int stateKind) => m_pStateStack.Take(m_stateIndex).Any(state => state!.IsKindOf(stateKind));

    /// <summary>Pushes the state in the next update. Null clears the stack.</summary>
    public void PushState(gxGameState? pState) => m_pStatePushed.Add(pState);

    /// <summary>Pops the top state in the next update.</summary>
    public void PopState(bool bResume = true)
    {
        if (CurrentState() is not { } top) return;
        m_pStatePoped = top;
        m_pStateStack[m_stateIndex] = null;
    }

    /// <summary>Replaces the top state immediately. Null clears the stack. A state that is being released can't start another one, since its
    /// successor is already chosen.</summary>
    public void ChangeState(gxGameState? pState, bool destroyPrevious = true)
    {
        if (_isReleasing)
        {
            Log.Error($"{pState} was not started: a game state can't start another one while it is released.");
            return;
        }
        if (m_stateIndex >= 0)
        {
            Release(m_pStatePoped ?? CurrentState());
            m_pStatePoped = null;
            m_pStateStack[m_stateIndex--] = null;
        }
        if (pState == null) ClearStateStack();
        else Enter(pState);
    }

    public void Update(float timestamp)
    {
        ApplyPop();
        ApplyPush();
        if (CurrentState() is not { } top) return;
        if (top.IsLoading()) top.SetLoading(top.Load());
        else top.Update(timestamp);
    }

    private void ApplyPop()
    {
        if (m_pStatePoped is not { } leaving) return;
        m_pStatePoped = null;
        m_stateIndex--;
        leaving.Pause();
        Release(leaving);
        CurrentState()?.Resume();
    }

    // Applies one push per update, the latest request first.
    private void ApplyPush()
    {
        if (m_pStatePushed.Count == 0) return;
        var pushed = m_pStatePushed.Pop();
        if (pushed == null)
        {
            ClearStateStack();
            return;
        }
        if (m_stateIndex == GAME_STATES_STACK_SIZE - 1)
        {
            Log.Error($"The stack of game states is full: {pushed.GetType().Name} was not pushed.");
            return;
        }
        CurrentState()?.Pause();
        if (Enter(pushed)) pushed.SetLoading(true);
    }

    private bool Enter(gxGameState state)
    {
        m_pStateStack[++m_stateIndex] = state;
        if (state.Init() < 0)
        {
            ClearStateStack();
            return false;
        }
        state.Resume();
        return true;
    }

    private void Release(gxGameState? state)
    {
        _isReleasing = true;
        try
        {
            state?.Release();
        }
        finally
        {
            _isReleasing = false;
        }
    }

    private void ClearStateStack()
    {
        while (m_stateIndex >= 0)
        {
            var state = m_pStateStack[m_stateIndex];
            m_pStateStack[m_stateIndex--] = null;
            state?.Pause();
            Release(state);
        }
        m_pStatePushed.Clear();
        m_pStatePoped = null;
    }
}
