namespace Mirad.Sample;

/// <summary>The sample world for a game that a debugger starts: without arguments, it finds this world by itself.</summary>
internal static class DebuggedWorld
{
    public static async Task<int> RunAsync(string sources, string folder)
    {
        try
        {
            await using var world = await SampleGame.JoinOrStartAsync(sources, folder, new());
            world.Welcome(Path.Combine(folder, "debugged"));
            Console.WriteLine("The world is open.");
            // Another program may serve it already.
            if (world.IsHost) await Task.Delay(Timeout.Infinite);
            return 0;
        }
        catch (Exception mistake) when (mistake is SourceException or InvalidDataException or DllNotFoundException)
        {
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
    }
}
