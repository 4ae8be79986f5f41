using Common;
using Network.Messages;

namespace Mirad.Sample;

/// <summary>What the game server does with a request instead of handling it at once. For tests: players meet all of this.</summary>
public sealed record Answer
{
    public static readonly Answer Silence = new();

    /// <summary>The message that the client gets instead.</summary>
    public BaseMessage? Refusal { get; private init; }

    /// <summary>Seconds until the request is handled; 0 for never.</summary>
    public double Delay { get; private init; }

    public static Answer No(BaseMessage refusal) => new() { Refusal = refusal };
    public static Answer Late(double seconds) => new() { Delay = seconds };
}
