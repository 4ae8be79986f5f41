namespace Mirad;

/// <summary>An answer that the server owes, or by default none. Replaced by the next request, and cleared by the answer.</summary>
public readonly struct PendingAnswer
{
    private readonly float _until;

    private PendingAnswer(float until) => _until = until;

    /// <summary>Called with the request. After that time silence counts as a no.</summary>
    public static PendingAnswer Await(float seconds = 10) => new(Clock.UnscaledTime + seconds);

    public bool IsAwaited => Clock.UnscaledTime < _until;

    /// <summary>True if the answer hasn't come in time.</summary>
    public bool IsOverdue => _until > 0 && !IsAwaited;
}
