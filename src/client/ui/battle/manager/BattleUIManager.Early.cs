using Network.Messages;
using VeRazov;

namespace Mirad;

// What is reported before all panels are there. It is told them then: first the calls, then the server's messages.
public sealed partial class BattleUIManager
{
    private readonly List<Action> m_cacheList = [];
    private readonly List<Action> m_cacheMsg = [];

    /// <summary>Keeps a call until all panels are there. False when they are.</summary>
    private bool TooEarly(Action call)
    {
        if (!m_initFinish) m_cacheList.Add(call);
        return !m_initFinish;
    }

    /// <summary>Keeps a message of the server for its handler until all panels are there. False when they are.</summary>
    private bool TooEarly<T>(T message, Action<T> handler) where T : BaseMessage
    {
        if (!m_initFinish) m_cacheMsg.Add(() => handler(message));
        return !m_initFinish;
    }

    /// <summary>Keeps a call until the map is loaded and its panels are there. False when it is loaded, with or without them.</summary>
    private bool StillLoading(Action call)
    {
        if (!Scene.IsLoadingAllOk) m_cacheList.Add(call);
        return !Scene.IsLoadingAllOk;
    }

    /// <summary>A character that was reported early may have left the scene, and its pooled object may be another character now.</summary>
    private static bool IsHere(Character character) => Scene.FindEntity(character.code) == character;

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
