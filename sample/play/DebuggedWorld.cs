namespace Mirad.Sample;

/// <summary>Serves the sample world for a game started from a debugger, which finds this world without arguments.</summary>
internal static class DebuggedWorld
{
    public static async Task<int> RunAsync(string sources, string folder)
    {
        using var signals = new EndSignals();
        await using var world = await SampleGame.JoinOrStartAsync(sources, folder, new());
        signals.IsOpen = true;
        Console.WriteLine("The world is open.");
        // Another process may already serve it.
        if (world.IsHost) await signals.First;
        return 0;
    }
}
