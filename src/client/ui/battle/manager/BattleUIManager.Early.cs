using VeRazov;

namespace Mirad;

// Calls and messages that arrive before all panels exist are queued, and run then: first the calls, then the messages.
public sealed partial class BattleUIManager
{
    private readonly List<Action> m_cacheList = [];
    private readonly List<Action> m_cacheMsg = [];

    /// <summary>Tells a panel now, or once all panels exist. Does nothing on a map without this panel.</summary>
    /// <param name="isMessage">True for what a message of the server says.</param>
    private void Tell<T>(PanelRef<T> reference, Action<T> tell, bool isMessage = false) where T : BattleUIScene, new()
    {
        if (m_initFinish) Run();
        else (isMessage ? m_cacheMsg : m_cacheList).Add(Run);

        void Run()
        {
            if (reference.Get() is { } panel) tell(panel);
        }
    }

    /// <summary>Queues a call that needs more than one panel until all of them exist. False if they already do.</summary>
    private bool QueueIfNotReady(Action call)
    {
        if (!m_initFinish) m_cacheList.Add(call);
        return !m_initFinish;
    }

    /// <summary>Queues a call until the map is loaded and its panels exist. False if the map is loaded, with or without them.</summary>
    private bool QueueIfLoading(Action call)
    {
        if (!Scene.IsLoadingAllOk) m_cacheList.Add(call);
        return !Scene.IsLoadingAllOk;
    }

    /// <summary>True if the character is still in the scene. Its pooled object may be another character by now.</summary>
    private static bool IsInScene(Character character) => Scene.FindEntity(character.code) == character;

    private void InitCache() => Replay(m_cacheList);

    private void InitMsgCache() => Replay(m_cacheMsg);

    private static void Replay(List<Action> kept)
    {
        // A call may add itself to the list again to wait until loading ends, so the list is copied first.
        var calls = kept.ToArray();
        kept.Clear();
        foreach (var call in calls) Safely.Run(call);
    }
}
