namespace Mirad;

/// <summary>An answer that the server owes. After some seconds silence counts as a no.</summary>
public struct PendingAnswer
{
    private const float Patience = 10;

    private float _until;

    public readonly bool IsAwaited => Clock.UnscaledTime < _until;

    /// <summary>Called with the request.</summary>
    public void Await(float seconds = Patience) => _until = Clock.UnscaledTime + seconds;

    /// <summary>Called with the answer.</summary>
    public void End() => _until = 0;

    /// <summary>True once, if the answer hasn't come in time.</summary>
    public bool HasFailed()
    {
        if (_until == 0 || IsAwaited) return false;
        End();
        return true;
    }
}
