/*
 * Sets up a game with assets missing and a content server that has them, for the tests derived
 * from it. EnterCity does the whole way: it starts the servers, installs package and content,
 * launches the game and creates a character. The small helpers then ask for the field, wait for it
 * or look for a file.
 */
using Common;
using Mirad.Engine;
using Mirad.Sample;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>A game whose package lacks some assets, which it fetches from the sample's content server while it is played.</summary>
public abstract class DownloadTest : EndToEndTest
{
    protected const int City = 1001, Field = 1002;
    protected const string Wolf = "Prefabs/Monsters/Wolf";

    protected static readonly VersionFiles.Settings Split = new(InBundles: true) { LeftOut = ["Scenes/Field", Wolf] };

    /// <summary>
    /// Built once and shared by the tests, so the file sets must not be changed; tests alter the
    /// copies on the disk.
    /// </summary>
    protected static readonly Lazy<(FileSet Package, FileSet Content)> Edition = new(() => Build(Split));

    protected ScriptedHost Host { get; } = new();

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    protected static DownloadResManager Downloads => DownloadResManager.Instance;

    protected string Pack => Folder + "/content/files_100.pack";

    /// <summary>
    /// The addresses are static and would carry over into the next test.
    /// </summary>
    public override void Dispose()
    {
        Host.Dispose();
        (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = ("", null);
        base.Dispose();
    }

    /// <summary>
    /// Looks for the bundle on the disk, whether or not it has been loaded.
    /// </summary>
    protected static bool IsHere(string asset) => File.Exists(ResourcesUtils.InDataFolder(AssetBundles.PathOf(asset)));

    protected static void AskForField() => Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = Field });

    /// <summary>
    /// The id alone isn't enough: the main menu and the map's ground show that loading is over.
    /// </summary>
    protected void AwaitField()
    {
        Until(() => Scene.mapId == Field);
        Until("NewMainMenuPanel");
        Assert.Contains(Scenes.Roots("Field"), root => root.Name == "Ground");
    }

    protected static (FileSet Package, FileSet Content) Build(VersionFiles.Settings split) =>
        (SampleWorld.Build(BuiltSample.Sources, split), SampleWorld.BuildUpdate(BuiltSample.Sources, split));

    private void Install(VersionFiles.Settings version, (FileSet Package, FileSet Content) edition)
    {
        var (package, content) = edition;
        var addresses = new FileSet();
        VersionFiles.AddTo(addresses, version);
        foreach (var (path, bytes) in package.Files.Concat(addresses.Files)) Write(path, bytes);
        content.WriteTo(Folder + "/content");
        // Describes the edition's own map and pack, also when EnterCity replaces them afterwards.
        File.WriteAllBytes(Folder + "/content/ResourceVersion.xml",
            VersionFiles.Remote(version, ("files_100.map", content["files_100.map"], "files_100.pack", content["files_100.pack"])));
    }

    protected async Task<Servers> EnterCity(int unaskedMegabytes = 20, (FileSet, FileSet)? edition = null, (byte[] List, byte[] Pack)? forged = null,
        VersionFiles.Settings? settings = null)
    {
        var servers = await Serve(new());
        // Needs the running servers, whose address goes into the version files.
        Install(AddressedTo(servers, settings ?? Split), edition ?? Edition.Value);
        if (forged is var (list, pack))
        {
            // Written after Install, which would overwrite it, and before the launch, which reads
            // it.
            Write("LocalMap.map", list);
            File.WriteAllBytes(Pack, pack);
        }
        // Adds the limit in megabytes up to which the game downloads without asking.
        var setup = File.ReadAllText(Path.Combine(PanelWorld.Templates, "../tables/globalSetup.csv")) + $"AutoDownload,{unaskedMegabytes}\n";
        Write("GenerateData/globalSetup.bin", TableFile.FromCsv("globalSetup.csv", setup));
        Launcher.Launcher.Open();
        Until(() => GameObject.Find("[ClientProxy]") != null);
        Create("Ilka");
        // When settings leave nothing out there is no download to wait for. Without settings Split
        // applies, null doesn't match the pattern, and the wait takes place.
        if (settings is not { LeftOut: [] }) Until(Downloads.IsInitialized);
        // Beginners pass every gate.
        LuaConfigManager.Instance.GetCfg("PlayerInfo")!.LocalLuaTable!["level"] = 2;
        return servers;
    }
}
