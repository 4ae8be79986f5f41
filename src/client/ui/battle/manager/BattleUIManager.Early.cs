using Network.Messages;
using VeRazov;

namespace Mirad;

// Calls and messages that arrive before all panels exist are queued, and run then: first the calls, then the messages.
public sealed partial class BattleUIManager
{
    private readonly List<Action> m_cacheList = [];
    private readonly List<Action> m_cacheMsg = [];

    /// <summary>Queues a call until all panels exist. False if they already do.</summary>
    private bool QueueIfNotReady(Action call)
    {
        if (!m_initFinish) m_cacheList.Add(call);
        return !m_initFinish;
    }

    /// <summary>Queues a server message for its handler until all panels exist. False if they already do.</summary>
    private bool QueueIfNotReady<T>(T message, Action<T> handler) where T : BaseMessage
    {
        if (!m_initFinish) m_cacheMsg.Add(() => handler(message));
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
