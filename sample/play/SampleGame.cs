using System.Net;
using System.Net.Sockets;
using Mirad.Engine;

namespace Mirad.Sample;

/// <summary>The built sample world and its servers: everything that a client needs.</summary>
public sealed class SampleGame : IAsyncDisposable
{
    private const int UpdateVersion = 101;

    private readonly Servers? _servers;
    private FileStream? _hostLock;

    private SampleGame(string assets, Servers? servers, VersionFiles.Settings edition) => (Assets, _servers, Edition) = (assets, servers, edition);

    /// <summary>The folder of the packaged assets.</summary>
    public string Assets { get; }

    /// <summary>True if the servers run in this process.</summary>
    public bool IsHost => _servers != null;

    public Servers Servers => _servers ?? throw new InvalidOperationException("The servers of this world run in another program.");

    /// <summary>Joins the world in this folder if another process serves it, otherwise serves it.</summary>
    public static async Task<SampleGame> JoinOrStartAsync(string sources, string folder, VersionFiles.Settings edition)
    {
        var (lockFile, note) = (Path.Combine(folder, "servers.lock"), Path.Combine(folder, "servers.txt"));
        Directory.CreateDirectory(folder);
        while (true)
        {
            if (FileLock.TryTake(lockFile) is { } held)
            {
                // Game files with another address are those of another game: players would begin anew with them at every start.
                var last = File.Exists(note) ? File.ReadAllText(note) : "";
                var port = Uri.TryCreate(last, UriKind.Absolute, out var address) && CanListen(IPAddress.Loopback, address.Port) ? address.Port : 0;
                File.Delete(note);
                var world = await StartAsync(sources, folder, new() { ContentPort = port }, offersUpdate: true, edition);
                world._hostLock = held;
                // Written under another name and then moved, because another program may be waiting for the complete file.
                File.WriteAllText(note + ".new", world.Edition.ContentServer);
                File.Move(note + ".new", note);
                return world;
            }
            if (File.Exists(note))
            {
                if (!new BuildNote(folder, sources, edition, offersUpdate: true).IsCurrent)
                    Console.WriteLine("The sources have changed since this world was opened. It stays as it is until it is closed.");
                return new(Path.Combine(folder, "assets"), null, edition with { ContentServer = File.ReadAllText(note) });
            }
            // The other program is still building the world.
            await Task.Delay(200);
        }
    }

    internal static bool CanListen(IPAddress address, int port)
    {
        try
        {
            using var probe = new TcpListener(address, port);
            probe.Start();
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>How the world is packaged, with the servers' addresses.</summary>
    public VersionFiles.Settings Edition { get; }

    /// <param name="sources">The folder that holds maps, tables, panels and scripts.</param>
    /// <param name="folder">Where the built world and the characters are stored.</param>
    /// <param name="offersUpdate">True if the content server offers the newer version of the world.</param>
    /// <param name="edition">How the world is packaged; the servers' addresses are filled in.</param>
    public static async Task<SampleGame> StartAsync(string sources, string folder, ServerSettings settings, bool offersUpdate = false,
        VersionFiles.Settings? edition = null)
    {
        var source = new SourceFolder(sources);
        var assets = Path.Combine(folder, "assets");
        var content = Directory.CreateDirectory(Path.Combine(folder, "content")).FullName;
        var servers = await Servers.StartAsync(ServerSources.Read(source), content, Path.Combine(folder, "characters.json"), settings);
        var version = (edition ?? new()).WithLanguagesOf(source);
        version = version with { ContentServer = servers.ContentAddress, LoginHost = settings.Host, LoginPort = servers.LoginPort };
        int? update = offersUpdate ? UpdateVersion : version.LeftOut.Length > 0 || version.Key != null ? version.Version : null;
        var note = new BuildNote(folder, sources, edition ?? new(), offersUpdate);
        if (note.IsCurrent) SampleWorld.MoveServers(assets, content, version, update);
        else
        {
            Console.WriteLine("Building the world …");
            note.Erase();
            var before = UpdateGaps.NewestOffer(folder);
            var package = Task.Run(() => SampleWorld.Build(source, version).WriteTo(assets));
            var newest = offersUpdate ? new SourceFolder(sources, Path.Combine(sources, "newer")) : source;
            var offer = update is { } number ? SampleWorld.BuildUpdate(newest, version with { Version = number }) : null;
            await package;
            if (!version.InBundles) TemplateCheck.Check(source, assets);
            if (version.Key != null) UpdateGaps.Print(source, folder, before);
            // Until now, players get what was offered before.
            if (offer != null) offer.WriteTo(content);
            else File.WriteAllBytes(Path.Combine(content, "ResourceVersion.xml"), VersionFiles.Remote(version, null));
            if (version.Key != null) UpdateGaps.Remember(folder);
            note.Write();
        }
        servers.Tell(world => world.UpdateVersion = (uint)(update ?? 0));
        return new(assets, servers, version);
    }

    public async ValueTask DisposeAsync()
    {
        if (_servers != null) await _servers.DisposeAsync();
        _hostLock?.Dispose();
    }
}
