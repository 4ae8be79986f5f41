using System.Net;
using System.Security.Cryptography;

namespace Mirad.Sample;

/// <summary>Runs the servers without a game, for players on other machines.</summary>
internal static class Host
{
    // Fixed, because the players' files contain them.
    private const int ContentPort = 8080, LoginPort = 8081, GamePort = 8082;

    /// <param name="options">This machine's public address, then how the world is packaged.</param>
    public static async Task<int> RunAsync(string sources, string folder, string[] options)
    {
        if (options.Length == 0 || !IPAddress.TryParse(options[0], out _) || EditionOptions.Read(options.AsSpan(1)) is not { } edition)
        {
            Console.Error.WriteLine(
                $"sample/serve OUT ADDRESS [options]; the address is this machine's, such as 192.168.1.5.\n{EditionOptions.Help}");
            return 2;
        }
        edition = edition with { Key = edition.Key ?? KeyIn(folder) };
        if (!options.Contains("--version") && UpdateGaps.NewestOffer(folder) is var (newest, _)) edition = edition with { Version = newest };
        var settings = new ServerSettings { Host = options[0], ContentPort = ContentPort, LoginPort = LoginPort, GamePort = GamePort };
        using var signals = new EndSignals();
        await using var world = await SampleGame.StartAsync(sources, folder, settings, edition: edition);
        signals.IsOpen = true;
        Console.WriteLine($"Version {edition.Version} is open at {options[0]}. "
            + $"Players need {world.Assets} beside their program. Ctrl+C ends the servers.");
        await signals.First;
        return 0;
    }

    // The content server uses plain HTTP, over which players accept changed scripts only with a signature.
    private static string KeyIn(string folder)
    {
        var file = Path.Combine(Directory.CreateDirectory(folder).FullName, "key.pem");
        if (!File.Exists(file))
        {
            using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
            var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            using var writer = new StreamWriter(file, options);
            writer.Write(key.ExportECPrivateKeyPem());
        }
        return File.ReadAllText(file);
    }
}
