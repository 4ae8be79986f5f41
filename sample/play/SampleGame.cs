using System.Xml.Linq;

namespace Mirad.Sample;

/// <summary>The sample world, built and served: all that a client needs to be started.</summary>
public sealed class SampleGame : IAsyncDisposable
{
    private SampleGame(string assets, Servers servers) => (Assets, Servers) = (assets, servers);

    /// <summary>The folder of the files that come with the game.</summary>
    public string Assets { get; }

    public Servers Servers { get; }

    /// <param name="sources">The folder that holds maps, tables, panels and scripts.</param>
    /// <param name="folder">Where the built world and the characters are kept.</param>
    public static async Task<SampleGame> StartAsync(string sources, string folder, ServerSettings settings)
    {
        var source = new SourceFolder(sources);
        var assets = Path.Combine(folder, "assets");
        var content = Directory.CreateDirectory(Path.Combine(folder, "content")).FullName;
        var servers = await Servers.StartAsync(ServerSources.Read(source), content, Path.Combine(folder, "characters.json"), settings);
        var version = new VersionFiles.Settings(ContentServer: servers.ContentAddress, LoginPort: servers.LoginPort);
        SampleWorld.Build(source, version).WriteTo(assets);
        File.WriteAllBytes(Path.Combine(content, "ResourceVersion.xml"), VersionFiles.Remote(version, null));
        return new(assets, servers);
    }

    /// <summary>A player who was here before has the version file of then, with the ports of then.</summary>
    public void TellAddresses(string playerFolder)
    {
        var file = Path.Combine(playerFolder, "data", "StreamingAssets", "LocalVersion.xml");
        if (!File.Exists(file)) return;
        var version = XDocument.Load(file);
        version.Root!.SetElementValue("version_url", $"{Servers.ContentAddress}/ResourceVersion.xml");
        version.Root.SetElementValue("CDNServer", Servers.ContentAddress);
        version.Save(file);
    }

    /// <summary>Puts the scripts where the game runs them: it takes them from the player's own folder only.</summary>
    public void InstallScripts(string playerFolder)
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Assets, "Scripts"), "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(playerFolder, "data", "StreamingAssets", Path.GetRelativePath(Assets, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target, overwrite: true);
        }
    }

    public ValueTask DisposeAsync() => Servers.DisposeAsync();
}
