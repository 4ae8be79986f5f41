/*
 * Finds the handler for a message id and gives it the body, decoded into the type it was
 * registered for. On and Ignore fill the table that Handle searches.
 */
using System.Reflection;
using Common;
using Network.Messages;

namespace Mirad.Sample;

/// <summary>Maps requests to their handlers. Requests without one are logged and ignored.</summary>
public sealed class Requests<TClient>(Action<string> log)
{
    /// <summary>
    /// Used only for the log; MSG_U2LS_Logout becomes U2LS_Logout.
    /// </summary>
    private static readonly Dictionary<ushort, string> Names = typeof(MessageType)
        .GetFields(BindingFlags.Public | BindingFlags.Static).Where(field => field.IsLiteral)
        .ToDictionary(field => (ushort)field.GetRawConstantValue()!, field => field.Name["MSG_".Length..]);

    private readonly Dictionary<ushort, Action<TClient, byte[]>> _handlers = [];

    /// <summary>
    /// A throwaway instance supplies the id. Registering an id twice, also through Ignore, throws.
    /// </summary>
    public void On<T>(Action<TClient, T> handle) where T : BaseMessage, new() =>
        _handlers.Add(new T().GetId(), (client, body) =>
        {
            var message = new T();
            message.Deserialize(new FastBinaryReader(body));
            handle(client, message);
        });

    public void Ignore(params ReadOnlySpan<ushort> ids)
    {
        foreach (var id in ids) _handlers.Add(id, (_, _) => { });
    }

    public void Handle(TClient client, ushort id, byte[] body)
    {
        if (!_handlers.TryGetValue(id, out var handle))
        {
            log($"There is no handler for {Names.GetValueOrDefault(id, "the unknown message")} ({id}).");
            return;
        }
        // Catches only a body that ends too early; other failures reach the caller, for a Peer's
        // frames the loop's Guard.
        try
        {
            handle(client, body);
        }
        catch (EndOfStreamException failure)
        {
            log($"{Names[id]} is truncated: {failure.Message}");
        }
    }
}
