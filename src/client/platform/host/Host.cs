using System.Collections.Concurrent;

namespace Mirad;

/// <summary>The type of network connection, with the host's numbers.</summary>
public enum Connection { None = -1, Mobile = 0, Local = 1 }

/// <summary>Whether the screen has a notch, with the host's numbers.</summary>
public enum Cutout { Unknown = 0, Absent = 1, Present = 2 }

/// <summary>Calls the host application, and dispatches its messages to the game.</summary>
public static class Host
{
    public const string ReceiverName = "SDK_Object";

    private static readonly ConcurrentQueue<(string Method, string Text)> s_messages = new();

    public static IHostApplication Application { get; set; } = new DesktopHost();

    /// <summary>The object whose components receive the host's messages. Created at the first access; survives scene loads.</summary>
    public static GameObject Receiver
    {
        get
        {
            var receiver = GameObject.Find(ReceiverName).OrNull() ?? new GameObject(ReceiverName);
            EngineObject.KeepAcrossLoads(receiver);
            receiver.GetOrAdd<Dispatcher>();
            return receiver;
        }
    }

    public static Reachability Reachability => (Connection)DeviceBridge.getConnectedType() switch
    {
        Connection.None => Reachability.None,
        Connection.Mobile => Reachability.Carrier,
        _ => Reachability.LocalNetwork,
    };

    /// <summary>Thread-safe. In the next frame, the method of this name is called on all components of the receiver that have it.</summary>
    public static void Send(string method, string text = "") => s_messages.Enqueue((method, text));

    private sealed class Dispatcher : Behaviour
    {
        protected override void OnFrame()
        {
            // Messages sent by these handlers are delivered in the next frame.
            for (var left = s_messages.Count; left > 0 && s_messages.TryDequeue(out var message); left--)
                GameObject.SendMessage(message.Method, message.Text);
        }

        protected override void OnQuit() => s_messages.Clear();
    }
}
