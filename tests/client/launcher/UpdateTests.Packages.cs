/*
 * Tests how files reach the data folder, from a package of each platform, from a separate
 * expansion file and from a downloaded update. The tests fill a package or an offer with chosen
 * paths, run one or more updates and look at the data folder between them. Much of this concerns
 * what an earlier run left behind, such as files where folders are needed, partial downloads or an
 * installation that stopped halfway, so the order of the offers matters.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Xml.Linq;
using Common;
using Launcher;
using Mirad.Engine;
using Mirad.Sample;
using Tamsik.Update.Enum;
using Xunit;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Mirad.Tests;

// The ways in which files get into the data folder: out of each kind of package, and out of an update that has arrived.
public sealed partial class UpdateTests
{
    private static readonly byte[] Bundle = BundleFile.Write([("Scenes/Field.scene.xml", new byte[50_000])], isDecompressed: true);

    private static byte[] Zipped(string entry, byte[] content)
    {
        var packed = new MemoryStream();
        // Both have to be closed before the bytes are taken, because the archive writes its
        // directory only when it is disposed.
        using (var zip = new ZipArchive(packed, ZipArchiveMode.Create))
        using (var stream = zip.CreateEntry(entry).Open())
            stream.Write(content);
        return packed.ToArray();
    }

    private static bool IsCopied(string path) => File.Exists(ResourcesUtils.InDataFolder(path));

    /// <summary>
    /// On IOS, TempScripts/late.lua arrives as Scripts/late.lua and the .cdir archive is unpacked,
    /// while loose sounds stay in the package. The other two copy the sounds, but a bundle only if
    /// it is listed.
    /// </summary>
    [Theory]
    [InlineData(PlatformType.Android, "listed.bundle Sounds/a.bin", "unlisted.bundle")]
    [InlineData(PlatformType.Windows, "listed.bundle Sounds/a.bin", "unlisted.bundle a.meta")]
    [InlineData(PlatformType.IOS, "Scripts/late.lua Deep/inner.bin", "Sounds/a.bin TempScripts/late.lua folder.cdir")]
    public void Each_package_type_copies_the_files_that_cannot_be_read_in_place(PlatformType platform, string copied, string left)
    {
        var files = OldFiles();
        files.Add("listed.bundle", Bundle);
        // Comes after the listed bundle and before the files below, which are therefore missing
        // from the list.
        PackageFiles.AddTo(files, new HashSet<string>());
        foreach (var path in (string[])["unlisted.bundle", "Sounds/a.bin", "a.meta", "TempScripts/late.lua"])
            files.Add(path, [1, 2]);
        files.Add("folder.cdir", Zipped("Deep/inner.bin", [3]));
        // An Android package is a single archive, while the others are plain folders.
        if (platform == PlatformType.Android) File.WriteAllBytes(PathUtils.DATA_PATH, FileSet.Zip(files.Files));
        else files.WriteTo(AppPaths.PackagedAssets);
        // Offers the version of the package itself, so the files can come only from the package.
        _server.Files["ResourceVersion.xml"] = VersionFiles.Remote(Version(100), null);

        Assert.Equal(Codes.RET_SKIP_BY_RESVERSION_EQUAL, Update(platform: platform));
        Assert.All([Table, .. copied.Split(' ')], path => Assert.True(IsCopied(path)));
        Assert.All(left.Split(' '), path => Assert.False(IsCopied(path)));
        Assert.Equal(BundleFile.Installed(Bundle), Read("listed.bundle"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_missing_or_damaged_expansion_package_is_downloaded_once(bool isDamaged)
    {
        // The program holds only its version files, so the table has to come from the expansion.
        var program = new FileSet();
        VersionFiles.AddTo(program, Version(100));
        program.WriteTo(AppPaths.PackagedAssets);
        var version = XElement.Load(AppPaths.PackagedAssets + "/LocalVersion.xml");
        version.SetElementValue("IsOBBPackage", "true");
        version.Save(AppPaths.PackagedAssets + "/LocalVersion.xml");
        var files = OldFiles();
        // The copy inside the expansion has to match the edited version file of the program.
        files.Remove("LocalVersion.xml");
        files.Add("LocalVersion.xml", File.ReadAllBytes(AppPaths.PackagedAssets + "/LocalVersion.xml"));
        var expansion = _server.Files["main.obb"] = FileSet.Zip(files.Files);
        _server.Files["ResourceVersion.xml"] = VersionFiles.Remote(Version(100), null);
        EditVersionFile(offer => offer.Add(new XElement("VersionPatch", new XElement("ToVersion", 100),
            new XElement("PatchFile", _server.Url + "main.obb"),
            new XElement("PatchFileMD5", MapFile.Sum(expansion)), new XElement("FileSize", expansion.Length))));
        // The damaged file has the right length but consists of zeros, so its size alone does not
        // give it away.
        if (isDamaged) FileUtils.SaveByteFile(PlatformToolPlugin.GetObbFilePath(), new byte[expansion.Length]);

        Assert.Equal(Codes.RET_SKIP_BY_RESVERSION_EQUAL, Update());
        Assert.Equal(OldWorld[Table], Read(Table));
        // Another download would now bring a broken file, so the second run passes only if it uses
        // the one it has.
        _server.Files["main.obb"] = [0];
        Assert.Equal(Codes.RET_SKIP_BY_RESVERSION_EQUAL, Update());
    }

    [Fact]
    public void Bundles_of_an_update_are_installed_decompressed()
    {
        Install();
        Offer(new Dictionary<string, byte[]>(OldWorld) { ["Assets/1.bundle"] = Bundle });
        Assert.Equal(Codes.RET_SUCCESS, Update());
        Assert.Equal(BundleFile.Installed(Bundle), Read("Assets/1.bundle"));
    }

    /// <summary>
    /// A path may take the place of a file only if the same update removes that file. Otherwise the
    /// map is refused before anything changes, and version 100 stays.
    /// </summary>
    [Theory]
    [InlineData("GenerateData", false)]           // has the table in it
    [InlineData("SkillConfig/old.bin/a", false)]  // leads through a file that stays
    [InlineData("SkillConfig/old.bin/a", true)]   // leads through one that goes
    [InlineData("SkillConfig", true)]             // had that in it
    [InlineData("LocalMap.map/a", true)]          // below a file of the installation, and ignored
    public void An_update_with_a_path_conflict_is_rejected_and_the_next_valid_one_installed(string path, bool isTaken)
    {
        Install();
        var world = new Dictionary<string, byte[]>(OldWorld) { [path] = [1] };
        if (isTaken) world.Remove("SkillConfig/old.bin");
        Offer(world);
        Assert.Equal(isTaken ? Codes.RET_SUCCESS : Codes.RET_FAIL_PARSE_MAP_FILE, Update());
        Assert.Equal((isTaken ? "101" : "100", OldWorld[Table].Length), (InstalledVersion, Read(Table).Length));

        Offer(NewWorld);
        // Some cases have installed 101 already, so the valid offer needs a higher number.
        EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("ToVersion", 102));
        Assert.Equal((Codes.RET_SUCCESS, "102"), (Update(), InstalledVersion));
        // The old file has to come back where the update before had put a folder, or had dropped
        // it.
        Assert.All(["SkillConfig/old.bin", "SkillConfig/new.bin", Table], file => Assert.Equal(NewWorld[file], Read(file)));
    }

    [Fact]
    public void A_new_program_restores_a_file_that_an_update_replaced_by_a_folder()
    {
        Install();
        var world = new Dictionary<string, byte[]>(OldWorld) { ["SkillConfig/old.bin/a"] = [1] };
        world.Remove("SkillConfig/old.bin");
        Offer(world);
        Assert.Equal(Codes.RET_SUCCESS, Update());
        // The program now reports a newer version, which makes the update copy the package again,
        // over the folder that stands where old.bin belongs.
        _host.Answers["getVersinName"] = "1.10.0";
        Assert.Equal(Codes.RET_RESTART_APP, Update());
        Assert.Equal(OldWorld["SkillConfig/old.bin"], Read("SkillConfig/old.bin"));
    }

    [Theory]
    [InlineData("", "999", true)]                 // is still the same, so 101 is an old version
    [InlineData("CDNSever.info", "101", false)]   // leads to another address
    [InlineData("CodeKey.pem", "101", false)]
    [InlineData("LocalMap.map", "100", true)]
    [InlineData("LocalVersion.xml", "100", true)] // has another number
    [InlineData("a missing note", "100", true)]   // was copied by an older program
    public void Another_package_keeps_the_downloads_but_not_the_code_of_another_address_or_key(string changed, string version, bool keepsCode)
    {
        const string Planted = "Language/EN_US/Scripts/main.lua", Model = "SkillConfig/late.bin", Chat = "Data/Chat/7/a.lua.txt";
        InstallWithKey();
        // The script and the model come in separate updates. Version 999 no longer lists the
        // script, but it stays on disk, so the test can tell whether it is cleared away later.
        OfferAs(998, new(OldWorld) { [Planted] = [1], [Planted + ".sig"] = Sign(Planted, [1]) });
        OfferAs(999, new(OldWorld) { [Model] = [2] });
        // Written as the game would and listed in no version, so it has to survive each case.
        FileUtils.SaveStringFile(ResourcesUtils.InDataFolder(Chat), "Hello!");

        // Generates the new pair in the same object, so later offers are signed with the key that
        // the package now holds.
        if (changed == "CodeKey.pem") _publisherKey.GenerateKey(ECCurve.NamedCurves.nistP256);
        var file = $"{AppPaths.PackagedAssets}/{changed}";
        if (changed == "CodeKey.pem") File.WriteAllText(file, _publisherKey.ExportSubjectPublicKeyInfoPem());
        else if (changed == "LocalMap.map") File.WriteAllBytes(file, MapFile.Write(new Dictionary<string, byte[]>(OldWorld) { ["new"] = [1] }).Map);
        else if (changed == "a missing note") File.Delete(ResourcesUtils.InDataFolder("CopiedPackage.txt"));
        else if (changed.Length > 0) File.AppendAllText(file, "\n");
        // The second start must come to the same result, so the change of package may not be
        // handled again or undone.
        for (var starts = 0; starts < 2; starts++)
        {
            OfferAs(101, new(OldWorld) { [Table] = _newTable });
            Assert.Equal((version, keepsCode, true, true), (InstalledVersion, IsCopied(Planted), IsCopied(Model), IsCopied(Chat)));
        }

        void OfferAs(int number, Dictionary<string, byte[]> world)
        {
            Offer(world);
            EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("ToVersion", number));
            Assert.True(Update() > 0);
        }
    }

    [Fact]
    public void Leftovers_of_a_failed_download_do_not_block_the_next_version()
    {
        Install();
        // The changed byte makes the run fail after "New" may have arrived as a file, just where
        // the next version needs a folder.
        Offer(new Dictionary<string, byte[]>(NewWorld) { ["New"] = [1] }, () => _server.Pack[128 + Table.Length + 32 + 1000]++);
        Assert.Equal(Codes.RET_FAIL, Update());
        Offer(new Dictionary<string, byte[]>(NewWorld) { ["New/a"] = [1] });
        Assert.Equal(Codes.RET_SUCCESS, Update());
        Assert.True(IsCopied("New/a"));
    }

    [Fact]
    public void Partial_downloads_of_one_version_do_not_fail_the_next()
    {
        Install();
        Offer(LargeFiles(1));
        _server.BreaksAfter = 10_000;
        Assert.Equal(Codes.RET_FAIL, Update());
        _server.BreaksAfter = int.MaxValue;
        Offer(LargeFiles(2));
        Assert.Equal(Codes.RET_SUCCESS, Update());

        // More than may fail before the server counts as faulty.
        static Dictionary<string, byte[]> LargeFiles(byte content) =>
            Enumerable.Range(0, 20).ToDictionary(number => $"Files/{number}", _ => Enumerable.Repeat(content, 50_000).ToArray());
    }

    [Fact]
    public void An_interrupted_installation_is_finished_offline()
    {
        Install();
        _server.Files["ResourceVersion.xml"] = VersionFiles.Remote(Version(100), null);
        Update();
        Offer(NewWorld);
        // The new number cannot be written, and a file goes back to where it was before.
        var obstacle = Directory.CreateDirectory(ResourcesUtils.InDataFolder("LocalVersion.xml.new"));
        Assert.Equal(Codes.RET_FAIL_SAVE_LOCAL_XML_FILE, Update());
        // Puts the installation back to a state halfway through the moves: the table is in place,
        // and this file still waits in the work folder.
        File.Move(ResourcesUtils.InDataFolder("SkillConfig/new.bin"), PathUtils.STREAMINGASSETS_PATH + ".update/files/SkillConfig/new.bin");
        Assert.Equal(NewWorld[Table], Read(Table));
        Assert.Equal("100", InstalledVersion);

        obstacle.Delete();
        _server.Dispose();
        // The version file cannot be fetched, and the run says so, but the waiting files and the
        // number 101 are installed first.
        Assert.Equal(Codes.RET_FAIL_DOWNLOAD_RES_XML, Update());
        Assert.Equal("101", InstalledVersion);
        Assert.Equal(NewWorld["SkillConfig/new.bin"], Read("SkillConfig/new.bin"));
    }
}
