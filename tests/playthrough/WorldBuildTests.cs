/*
 * Starts the sample world and checks its build, its ports and its addresses. The build test works
 * on a copy of the sample, so that it can change a source, and uses a deleted script as its sign:
 * the file comes back only when a build runs. The port test occupies a port and expects the
 * failure to name it. The host test compares what players are told with where the servers listen.
 */
using System.Net;
using System.Net.Sockets;
using System.Xml.Linq;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>A world that was built before.</summary>
public sealed class WorldBuildTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("world").FullName;

    [Fact]
    public async Task A_built_world_is_reused_until_a_source_changes()
    {
        var sources = Path.Combine(_folder, "sources");
        Copy(Path.Combine(Playtester.RepositoryFolder(), "sample"), sources);
        var script = Path.Combine(_folder, "world/assets/Scripts/core/Text.lua");
        await Start();
        // Only a build would write it again.
        File.Delete(script);
        await Start();
        Assert.False(File.Exists(script));

        File.AppendAllText(Path.Combine(sources, "scripts/main.lua"), "-- Changed.\n");
        await Start();
        Assert.True(File.Exists(script));

        async Task Start()
        {
            // The world is disposed when Start returns, so only the folder carries over to the
            // next start.
            await using var world = await SampleGame.StartAsync(sources, Path.Combine(_folder, "world"), new(), offersUpdate: true);
            // Checked on a reused world as well, as the file has to name the port and version of
            // the servers now running.
            var offer = XDocument.Load(Path.Combine(_folder, "world/content/ResourceVersion.xml")).Root!;
            Assert.Equal($"{world.Servers.LoginPort}", offer.Element("loginSever")!.Element("login_Port")!.Value);
            Assert.StartsWith(world.Edition.ContentServer, offer.Element("VersionBase")!.Element("PatchFile")!.Value);
            Assert.Equal(offer.Element("VersionBase")!.Element("ToVersion")!.Value, $"{world.Servers.Ask(servers => servers.UpdateVersion)}");
        }
    }

    [Theory]
    [InlineData("content")]
    [InlineData("login")]
    [InlineData("game")]
    public async Task A_taken_port_is_named(string server)
    {
        // Port 0 lets the system pick a free port, which stays taken while this listener lives.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var port = ((IPEndPoint)other.LocalEndpoint).Port;
        // Only the server under test gets the taken port; the others get 0.
        ServerSettings settings = new()
        {
            ContentPort = server == "content" ? port : 0,
            LoginPort = server == "login" ? port : 0,
            GamePort = server == "game" ? port : 0,
        };
        var failure = await Assert.ThrowsAsync<ListenException>(() =>
            SampleGame.StartAsync(Path.Combine(Playtester.RepositoryFolder(), "sample"), _folder, settings));
        Assert.Contains($"{port}", failure.Message);
    }

    [Theory]
    [InlineData("game.example.org", "http://game.example.org:")]
    [InlineData("::1", "http://[::1]:")]
    public async Task Players_are_sent_to_the_host_wherever_the_servers_listen(string host, string content)
    {
        var plan = ServerSources.Read(new(Path.Combine(Playtester.RepositoryFolder(), "sample")));
        var settings = new ServerSettings { Host = host, Address = IPAddress.Loopback };
        await using var servers = await Servers.StartAsync(plan, _folder, _folder + "/characters.json", settings);
        Assert.StartsWith(content, servers.ContentAddress);
        using var web = new HttpClient();
        // Asks over loopback, where the servers listen, and takes only the port from
        // ContentAddress, as its host need not lead here.
        var list = $"http://{IPAddress.Loopback}:{new Uri(servers.ContentAddress).Port}/serverlist";
        // The list holds the bare host, so ::1 stands without the brackets it needs in a URL.
        Assert.Contains($"\"ip\":\"{host}\"", await web.GetStringAsync(list, TestContext.Current.CancellationToken));
    }

    private static void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            // Throws if the file exists already, so the target has to be a new folder.
            File.Copy(file, copy);
        }
    }

    public void Dispose() => Directory.Delete(_folder, true);
}
