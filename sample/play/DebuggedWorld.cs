namespace Mirad.Sample;

/// <summary>Serves the sample world for a game started from a debugger, which finds this world without arguments.</summary>
internal static class DebuggedWorld
{
    public static async Task<int> RunAsync(string sources, string folder)
    {
        await using var world = await SampleGame.JoinOrStartAsync(sources, folder, new());
        Console.WriteLine("The world is open.");
        // Another process may already serve it.
        if (world.IsHost) await EndSignal.WaitAsync();
        return 0;
    }
}
