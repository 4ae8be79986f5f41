using System.Net;

namespace Mirad.Sample;

/// <summary>Runs the servers without a game, for players on other machines.</summary>
internal static class Host
{
    // Fixed, because the players' files contain them.
    private const int ContentPort = 8080, LoginPort = 8081, GamePort = 8082;

    /// <param name="words">This machine's public address, then the packaging options.</param>
    public static async Task<int> RunAsync(string sources, string folder, string[] words)
    {
        if (words.Length == 0 || !IPAddress.TryParse(words[0], out _) || EditionOptions.Read(words.AsSpan(1)) is not { } edition)
        {
            Console.Error.WriteLine(
                $"sample/serve OUT ADDRESS [options]; the address is this machine's, such as 192.168.1.5.\n{EditionOptions.Help}");
            return 2;
        }
        try
        {
            var settings = new ServerSettings { Host = words[0], ContentPort = ContentPort, LoginPort = LoginPort, GamePort = GamePort };
            await using var world = await SampleGame.StartAsync(sources, folder, settings, edition: edition);
            SampleWorld.BuildUpdate(new(sources), world.Edition).WriteTo(Path.Combine(folder, "content"));
            Console.WriteLine($"Version {edition.Version} is open at {words[0]}. "
                + $"Players need {world.Assets} beside their program. Ctrl+C ends the servers.");
            await EndSignal.WaitAsync();
            return 0;
        }
        catch (Exception mistake) when (mistake is SourceException or DllNotFoundException)
        {
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
    }
}
