using System.Runtime.InteropServices;

namespace Mirad.Sample;

/// <summary>Waits until the program is to end. The servers are then shut down properly, so that the players' positions are saved.</summary>
internal static class EndSignal
{
    public static async Task WaitAsync()
    {
        var end = new TaskCompletionSource();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var closed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
        await end.Task;

        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            end.TrySetResult();
        }
    }
}
