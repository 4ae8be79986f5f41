using System.Runtime.InteropServices;

namespace Mirad.Sample;

/// <summary>Handles the signals that are to end this program. Dispose it after the servers, which save the characters as they end.</summary>
internal sealed class EndSignals : IDisposable
{
    private readonly PosixSignalRegistration[] _registrations;
    private readonly ManualResetEventSlim _isDisposed = new();
    private readonly TaskCompletionSource _first = new();

    public EndSignals(Action<PosixSignalContext>? handle = null)
    {
        _registrations = Array.ConvertAll([PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP],
            signal => PosixSignalRegistration.Create(signal, Handle));

        void Handle(PosixSignalContext context)
        {
            // Exits explicitly, because the web server's signal handler would keep this process running.
            if (!IsOpen) Environment.Exit(1);
            context.Cancel = true;
            handle?.Invoke(context);
            _first.TrySetResult();
            // When its console closes, Windows ends a program as soon as this returns.
            if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) _isDisposed.Wait();
        }
    }

    /// <summary>Whether the world is open. While it is still being built, a signal ends the program at once.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Completes with the first signal.</summary>
    public Task First => _first.Task;

    public void Dispose()
    {
        _isDisposed.Set();
        foreach (var registration in _registrations) registration.Dispose();
    }
}
