using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Mirad.Sample;

/// <summary>Runs the servers without a game, for players on other machines.</summary>
internal static class Host
{
    // Fixed, because the players' files contain them.
    private const int ContentPort = 8080, LoginPort = 8081, GamePort = 8082;

    /// <param name="options">The address or name at which players reach this machine, then how the world is packaged.</param>
    public static async Task<int> RunAsync(string sources, string folder, string[] options)
    {
        if (options.Length == 0 || !IsHost(options[0]) || EditionOptions.Read(options.AsSpan(1)) is not { } edition)
        {
            Console.Error.WriteLine($"""
                sample/serve OUT ADDRESS [options]
                Players reach this machine at ADDRESS, such as 192.168.1.5 or game.example.org. It replaces --content and --login.
                {EditionOptions.Help}
                """);
            return 2;
        }
        edition = edition with { Key = edition.Key ?? KeyIn(folder) };
        if (!options.Contains("--version") && UpdateGaps.NewestOffer(folder) is var (newest, _)) edition = edition with { Version = newest };
        // An address of this machine is listened at alone, so that a test game can run at another one. A router's, or a name, may lead to any.
        var address = IPAddress.TryParse(options[0], out var own) && SampleGame.CanListen(own, 0) ? own
            : Socket.OSSupportsIPv6 ? IPAddress.IPv6Any : IPAddress.Any;
        var settings = new ServerSettings
        {
            Host = options[0], Address = address, ContentPort = ContentPort, LoginPort = LoginPort, GamePort = GamePort,
        };
        using var signals = new EndSignals();
        await using var world = await SampleGame.StartAsync(sources, folder, settings, edition: edition);
        signals.IsOpen = true;
        Console.WriteLine($"Version {edition.Version} is open at {options[0]}. "
            + $"Players need {world.Assets} beside their program. Ctrl+C ends the servers.");
        if (address != own)
            Console.WriteLine($"The ports {ContentPort} to {GamePort} of {options[0]} must lead to this machine. "
                + "\"hostname -I\" lists its own addresses.");
        await signals.First;
        return 0;
    }

    // Without an address, an option would pass for a name, as would 192.168.1.500. And nobody reaches a machine at 0.0.0.0.
    private static bool IsHost(string text) => text is not ("bundles" or "split" or "0.0.0.0" or "::")
        && (IPAddress.TryParse(text, out _) || Uri.CheckHostName(text) == UriHostNameType.Dns && text.Any(char.IsLetter));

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
