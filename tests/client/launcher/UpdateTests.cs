/*
 * Runs the whole updater against a local content server and a scripted host, and checks the end
 * code, the installed version and the files on disk. Install writes a game of version 100, Offer
 * publishes 101, and Update starts the manager afresh and waits in AwaitEnd until the finish
 * callback has queued a code. Faults come from settings of the server or from a change that Offer
 * applies after the checksums were taken. The manager and the launcher keep static state, so SetUp
 * resets it before a run and Dispose after the test.
 */
using System.Text;
using Common;
using Launcher;
using Mirad.Engine;
using Mirad.Sample;
using Tamsik.Update.Enum;
using Tamsik.Update.Flow;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;
using Tamsik.UpdateForm.Form;
using Xunit;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Mirad.Tests;

/// <summary>Updates of a small world, against a content server that fails in the way a test wants.</summary>
[Collection("game")]
public sealed partial class UpdateTests : GameTest
{
    /// <summary>
    /// The length of this path is part of the offset at which the table's bytes begin in the pack,
    /// so the tests compute that offset from it.
    /// </summary>
    private const string Table = "GenerateData/Item.bin";
    private const string Script = "Scripts/main.lua";

    private readonly ContentServer _server = new([]);
    private readonly ScriptedHost _host = new();
    /// <summary>
    /// Larger than the 10,000 and 100,000 bytes after which tests cut a transfer, so that both cuts
    /// fall inside the table.
    /// </summary>
    private readonly byte[] _newTable = new byte[200_000];
    /// <summary>
    /// Filled by the finish callback and emptied by AwaitEnd, one entry for each end of an update.
    /// </summary>
    private readonly Queue<(int Code, double Value)> _ends = [];

    /// <summary>What came with the last code.</summary>
    private double _value;

    /// <summary>What the log says about a failure.</summary>
    private string _reason = "";

    /// <summary>
    /// A fixed seed gives the same table in every run, so a failure can be repeated.
    /// </summary>
    public UpdateTests() => new Random(7).NextBytes(_newTable);

    /// <summary>
    /// Looked up on each use, because SetUp destroys the instance and a stored reference would
    /// point to the old one.
    /// </summary>
    private static UpdateManager Manager => UpdateManager.Instance;

    private VersionFiles.Settings Version(int number) => new(number, ContentServer: _server.Url.TrimEnd('/'));

    /// <summary>
    /// Built anew on each access, so a test can change its copy without affecting later
    /// comparisons.
    /// </summary>
    private Dictionary<string, byte[]> OldWorld => new()
    {
        [Table] = [1, 2, 3],
        [Script] = "return 1"u8.ToArray(),
        ["SkillConfig/old.bin"] = [4, 5],
    };

    /// <summary>
    /// Changes the table and the script, adds two files and keeps old.bin as it was.
    /// </summary>
    private Dictionary<string, byte[]> NewWorld =>
        new(OldWorld) { [Table] = _newTable, [Script] = "return 2"u8.ToArray(), ["SkillConfig/new.bin"] = [6, 7], [ThaiText] = [8, 9] };

    /// <summary>
    /// As a package the files go into one zip at DATA_PATH, and its presence later makes SetUp
    /// choose Android; otherwise they lie loose in the folder of packaged assets.
    /// </summary>
    private void Install(bool asPackage = false)
    {
        var files = OldFiles();
        if (asPackage) File.WriteAllBytes(PathUtils.DATA_PATH, FileSet.Zip(files.Files));
        else files.WriteTo(AppPaths.PackagedAssets);
    }

    /// <summary>
    /// The map lists the game's files but not the version files, which are added beside it.
    /// </summary>
    private FileSet OldFiles()
    {
        var files = new FileSet();
        VersionFiles.AddTo(files, Version(100));
        foreach (var (path, bytes) in OldWorld) files.Add(path, bytes);
        files.Add("LocalMap.map", MapFile.Write(OldWorld).Map);
        return files;
    }

    /// <param name="change">Makes the offer a bad one, after its sums were taken.</param>
    private void Offer(IEnumerable<KeyValuePair<string, byte[]>> world, Action? change = null)
    {
        var (map, pack) = MapFile.Write(world);
        (_server.Files["files.map"], _server.Pack) = (map, pack);
        // Takes the sums from the map and pack just written. Tests that need another number than
        // 101 edit this file afterwards.
        _server.Files["ResourceVersion.xml"] = VersionFiles.Remote(Version(101), ("files.map", map, "files.pack", pack));
        change?.Invoke();
    }

    /// <summary>Runs an update as a new start of the program does, and gives the code that it ended with.</summary>
    /// <param name="prepare">Gives the manager its further handlers.</param>
    private int Update(Action<UpdateManager>? prepare = null, PlatformType? platform = null)
    {
        // Comes first because it destroys the manager; handlers set before it would be lost with
        // the old instance.
        SetUp(platform);
        // Signs as late as possible, so that the signature covers the edits a test made after
        // Offer.
        if (_signsOffers) _server.Files[VersionFile + ".sig"] = Sign(VersionFile, _server.Files[VersionFile]);
        prepare?.Invoke(Manager);
        Manager.StartUpdate();
        return AwaitEnd();
    }

    private void SetUp(PlatformType? platform = null)
    {
        UpdateManager.Destroy();
        Restart();
        ResetLauncher();
        LauncherUpdate.UpdateNetworkReachability();
        LauncherUpdate.UpdateCurrentDiskSpace();
        // Unless a test names a platform, the form of the installation decides: a file at
        // DATA_PATH means Android, loose files mean Windows.
        UIUpdateForm.DescribeInstallation(platform ?? (File.Exists(PathUtils.DATA_PATH) ? PlatformType.Android : PlatformType.Windows));
        Manager.SetFinishCallback((_, ret, value, _) => _ends.Enqueue((ret, value)));
    }

    /// <summary>
    /// Calls the manager's UI step again and again, as the running program would, until an end is
    /// queued, and fails after 60 seconds. On a failure code it also demands exactly one logged
    /// error with that code: for -3 it looks for ": -3" at the end of a line. This entry moves from
    /// Errors to _reason. An abort and a lack of disk space are exempt.
    /// </summary>
    private int AwaitEnd()
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Manager.UpdateCallUIFunc();
            return _ends.Count > 0;
        }, TimeSpan.FromSeconds(60)));
        (var code, _value) = _ends.Dequeue();
        if (code is <= 0 and not (Codes.RET_SKIP_BY_ABORT or Codes.RET_FAIL_DISK_SPACE_INSUFFICIENT))
            Errors.Remove(_reason = Assert.Single(Errors, error => error.Contains($": {code}\n")));
        return code;
    }

    /// <summary>
    /// Clears what the launcher keeps in static fields, so that neither an earlier start nor an
    /// earlier test shows through.
    /// </summary>
    private static void ResetLauncher()
    {
        LocalVersion.Destroy();
        BuildVersion.Reset();
        LanguageSelector.Reset();
        BaseFlow.SetDownloadNoticeCallback(null);
    }

    /// <summary>
    /// Resolves the path as the game does, so it gives the updated copy after an update and the
    /// packaged file before one.
    /// </summary>
    private static byte[] Read(string path) => File.ReadAllBytes(ResourcesUtils.GetAssetRealPath(path));

    private static string InstalledVersion
    {
        get
        {
            // Drops the loaded instance, so that the number is read anew and not remembered from
            // before the update.
            GameLocalVersion.Destroy();
            return GameLocalVersion.Instance.resVersion;
        }
    }

    public override void Dispose()
    {
        // The manager goes before the server that it may still be loading from. The server may
        // already be disposed here, since the test without an answer does that itself.
        UpdateManager.Destroy();
        _server.Dispose();
        _host.Dispose();
        ResetLauncher();
        Manager.SetBackupCdn(null);
        RunLog.End();
        base.Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_update_is_installed_once(bool asPackage)
    {
        Install(asPackage);
        Offer(NewWorld);
        Assert.Equal(Codes.RET_SUCCESS, Update());
        Assert.Equal("101", InstalledVersion);
        foreach (var path in (string[])[Table, Script, "SkillConfig/new.bin"]) Assert.Equal(NewWorld[path], Read(path));
        Assert.False(Directory.Exists(PathUtils.STREAMINGASSETS_PATH + ".update"));
        Assert.False(Directory.Exists(PathUtils.STREAMINGASSETS_PATH + "/Language"), "Another language than the player's was fetched.");

        var requests = _server.Ranges.Count;
        // Imitates what a broken run leaves behind. The second start must remove it although there
        // is nothing to install, and must make just one more request.
        var leftover = Directory.CreateDirectory(PathUtils.STREAMINGASSETS_PATH + ".update/files").FullName;
        Assert.Equal(Codes.RET_SKIP_BY_RESVERSION_EQUAL, Update());
        Assert.Equal((requests + 1, false), (_server.Ranges.Count, Directory.Exists(leftover)));
    }

    [Fact]
    public void An_interrupted_update_leaves_the_old_game_intact_and_resumes_later()
    {
        Install();
        Offer(NewWorld);
        // The connection breaks inside the table, so part of the pack is already stored when the
        // update fails.
        _server.BreaksAfter = 10_000;
        Assert.Equal(Codes.RET_FAIL, Update());
        Assert.Equal(("100", "return 1"), (InstalledVersion, Encoding.UTF8.GetString(Read(Script))));
        Assert.Equal(OldWorld[Table], Read(Table));

        _server.BreaksAfter = int.MaxValue;
        // The server adds to this list from its own threads, hence the lock. Clearing it leaves
        // just the requests of the resumed run. The path has 21 characters, so the table begins at
        // 128 + 21 + 32 = 181, and none of these requests may start with "bytes=181-".
        lock (_server.Ranges) _server.Ranges.Clear();
        Assert.Equal(Codes.RET_SUCCESS, Update());
        Assert.Equal(_newTable, Read(Table));
        // What the pack holds from the table's first byte on was not asked for again.
        Assert.DoesNotContain(_server.Ranges, range => range is not null
            && range.StartsWith($"bytes={128 + Table.Length + 32}-", StringComparison.Ordinal));
    }

    [Fact]
    public void Version_files_and_player_data_in_an_update_are_ignored()
    {
        Install();
        const string Chat = "Data/Chat/7/world.txt";
        FileUtils.SaveStringFile(ResourcesUtils.InDataFolder(Chat), "Hello!");
        // The first two names would overwrite the version files with garbage. The third resolves
        // to the Data folder, where the chat is kept. The update must still succeed, with the
        // number 101 and the chat in place.
        Offer(new Dictionary<string, byte[]>(NewWorld)
        {
            ["LocalVersion.xml"] = [1, 2],
            ["ResourceVersion.xml"] = [3, 4],
            ["SkillConfig/../Data"] = [5, 6],
        });
        Assert.Equal(Codes.RET_SUCCESS, Update());
        Assert.Equal(("101", true), (InstalledVersion, IsCopied(Chat)));
    }

    /// <summary>
    /// The name picks the fault in the test below, the code is the expected end, and the last text
    /// must occur in the logged failure. The file outside of the folder has no case in the switch,
    /// because its fault lies in the world from which the list is made.
    /// </summary>
    public static TheoryData<string, int, string> BadOffers => new()
    {
        { "a forged file", Codes.RET_FAIL, Table + " has the wrong checksum" },
        { "a pack that ends too early", Codes.RET_FAIL, "bytes too early" },
        { "a server without ranges", Codes.RET_FAIL, "200 OK" },
        { "a forged list", Codes.RET_FAIL_MAP_MD5_ERROR, "md5" },
        { "a file outside of the folder", Codes.RET_FAIL_PARSE_MAP_FILE, "files.map" },
        { "a list without a checksum", Codes.RET_FAIL_MAP_MD5_ERROR, "no valid checksum for http" },
        { "a program without an address", Codes.RET_FAIL_RES_XML_PATH_ERROR, "requires the program 1.10.0" },
        { "a broken answer", Codes.RET_FAIL_PARSE_RES_XML_FILE, "" },
        { "the login page of a public Wi-Fi", Codes.RET_FAIL_PARSE_RES_XML_FILE, "" },
        { "another address", Codes.RET_FAIL_DOWNLOAD_RES_XML, "302" },
        { "no answer", Codes.RET_FAIL_DOWNLOAD_RES_XML, "refused" },
    };

    [Theory]
    [MemberData(nameof(BadOffers))]
    public void An_invalid_update_is_rejected_with_a_reason_and_changes_nothing(string offer, int code, string reason)
    {
        Install();
        var world = offer == "a file outside of the folder" ? new(NewWorld) { ["../../escaped.bin"] = [1, 2] } : NewWorld;
        Offer(world, () =>
        {
            switch (offer)
            {
                // Alters the 1001st byte of the table, at 181 + 1000 = 1181 in the pack. The list
                // still holds the sum of the true bytes.
                case "a forged file": _server.Pack[128 + Table.Length + 32 + 1000]++; break;
                case "a pack that ends too early": _server.Pack = _server.Pack[..100_000]; break;
                case "a list without a checksum":
                    EditVersionFile(version => version.Element("VersionBase")!.SetElementValue("mapFileMD5", ""));
                    break;
                case "a program without an address":
                    // Has to come before the edit, which empties the address in the entry for the
                    // program.
                    OfferProgram();
                    EditVersionFile(version => version.Element("CodeVersion_last")!.SetElementValue("url", ""));
                    break;
                case "a forged list": _server.Files["files.map"][^1]++; break;
                case "a broken answer": _server.Files["ResourceVersion.xml"] = "<ResourceVersion>"u8.ToArray(); break;
                case "the login page of a public Wi-Fi":
                    _server.Files["ResourceVersion.xml"] = "<html><body>Log in</body></html>"u8.ToArray();
                    break;
                case "a server without ranges": _server.KnowsRanges = false; break;
                case "another address": _server.IsMoved = true; break;
                case "no answer": _server.Dispose(); break;
            }
        });
        Assert.Equal(code, Update());
        Assert.Contains(reason, _reason);
        if (offer == "a broken answer") ExpectError("load xml failed!");
        // The forged file must not count as arrived, so the progress has to stay below the total.
        UpdateManager.Instance.GetDownloadInfo(out _, out var total, out var arrived, out _);
        if (offer == "a forged file") Assert.InRange(arrived, 0, total - 1);
        Assert.Equal("100", InstalledVersion);
        Assert.Equal(OldWorld[Table], Read(Table));
        Assert.Empty(Directory.GetFiles(Folder, "escaped.bin", SearchOption.AllDirectories));
    }

    /// <summary>
    /// The new world changes the script. Over plain http and without an installed key this ends
    /// with the same code as a missing signature.
    /// </summary>
    [Theory]
    [InlineData(true, Codes.RET_SUCCESS)]
    [InlineData(false, Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    public void Scripts_are_accepted_only_over_a_protected_connection(bool isTrusted, int code)
    {
        Install();
        Offer(NewWorld);
        Assert.Equal(code, isTrusted ? Update() : UpdateOverPlainHttp());
    }

    /// <summary>
    /// When the program's version changes, the packaged files replace those of the last update, and
    /// the run asks for a restart and a full check of the sums. The start after that installs 101
    /// once more.
    /// </summary>
    [Fact]
    public void A_new_program_restores_its_packaged_files()
    {
        Install();
        Offer(NewWorld);
        Update();
        _host.Answers["getVersinName"] = "1.10.0";
        Assert.Equal(Codes.RET_RESTART_APP, Update());
        Assert.Equal(OldWorld[Table], Read(Table));
        Assert.Equal(OldWorld[Script], Read(Script));
        Assert.Equal("100", InstalledVersion);
        Assert.True(BaseFlow.IsForceMD5Check());
        Assert.Equal((Codes.RET_SUCCESS, "101"), (Update(), InstalledVersion));
    }
}
