/*
 * Tests how an update reads the offer of the content server: test versions, version order,
 * languages, packed files, backup servers, disk space and store platforms. Most tests install a
 * package at version 100, offer version 101, change the version file through EditVersionFile and
 * compare the resulting code with the installed version or files. Several run a second update, or
 * restart the manager and wait with AwaitEnd, because the outcome depends on what the first run
 * left on disk or in static fields.
 */
using System.Xml.Linq;
using Common;
using Launcher;
using Mirad.Engine;
using Mirad.Sample;
using Tamsik.Update.Enum;
using Tamsik.Update.Flow;
using Tamsik.Update.Xml;
using Xunit;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Mirad.Tests;

// What the content server offers to whom, and the forms that files come in.
public sealed partial class UpdateTests
{
    /// <summary>
    /// Arrives only when Thai is the language to install, so its presence shows which language was
    /// fetched.
    /// </summary>
    private const string ThaiText = "Language/TH_TH/Text.bin";

    /// <summary>
    /// A user entry names a program version: the installed 1.0.0 matches the first one and not
    /// 1.0.1. With the switch off, even a listed machine gets the ordinary 101.
    /// </summary>
    [Theory]
    [InlineData("true", "machine", "device 7", "102")]
    [InlineData("true", "user", "1.0.0:true", "102")]
    [InlineData("true", "user", "1.0.1:true", "101")]
    [InlineData("false", "machine", "device 7", "101")]
    public void Listed_testers_get_the_test_version(string isOn, string list, string entry, string version)
    {
        Install();
        Offer(NewWorld);
        _host.Answers["getIMEI"] = "device 7";
        EditVersionFile(offer => offer.Element("test_tag")!.ReplaceAll(new XElement("get_client_ip_server_ip", isOn), StepOf(offer, "102"),
            new XElement($"legal_client_{list}_list", new XElement($"legal_client_{list}", entry))));
        Assert.Equal((Codes.RET_SUCCESS, version), (Update(), InstalledVersion));
    }

    /// <summary>
    /// The device alternates between tester and ordinary player. Going from 106 to 105 would be
    /// refused as a step back if both shared one numbering. The second 105 shows that the change
    /// lasts over a repeated start.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Test_versions_are_numbered_apart_from_the_real_ones(bool hasKey)
    {
        if (hasKey) InstallWithKey();
        else Install();
        _host.Answers["getIMEI"] = "device 7";
        foreach (var (tester, version) in ((string, string)[])[("device 7", "106"), ("", "105"), ("", "105"), ("device 7", "106")])
        {
            // The table holds its version as a single byte, so the check below compares the
            // installed content as well as the number.
            Offer(new Dictionary<string, byte[]>(OldWorld) { [Table] = [byte.Parse(version)] });
            EditVersionFile(offer =>
            {
                offer.Element("test_tag")!.ReplaceAll(new XElement("get_client_ip_server_ip", "true"), StepOf(offer, "106"),
                    new XElement("legal_client_machine_list", new XElement("legal_client_machine", tester)));
                offer.Element("VersionBase")!.SetElementValue("ToVersion", 105);
            });
            Assert.True(Update() > 0);
            Assert.Equal((version, byte.Parse(version)), (InstalledVersion, Assert.Single(Read(Table))));
        }
    }

    /// <summary>
    /// In both cases 101 stays installed, so its pack address must stay too, while the login port
    /// is taken from the newer version file.
    /// </summary>
    [Theory]
    [InlineData("102", Codes.RET_FAIL, 7)]                      // cannot be fetched
    [InlineData("100", Codes.RET_SKIP_BY_RESVERSION_EQUAL, 7)]  // is older
    public void Downloads_use_the_pack_of_the_installed_version(string offered, int code, int loginPort)
    {
        Install();
        Offer(NewWorld);
        Update();
        Offer(OldWorld, () => _server.Pack = []);
        EditVersionFile(offer =>
        {
            offer.Element("VersionBase")!.SetElementValue("ToVersion", offered);
            // Without an own pack address the last check could not tell the two offers apart.
            offer.Element("VersionBase")!.SetElementValue("PatchFile", _server.Url + "other.pack");
            offer.Element("loginSever")!.SetElementValue("login_Port", 7);
        });
        Assert.Equal(code, Update());
        Assert.Equal("101", InstalledVersion);
        // Reads the stored state back, so the check covers what a new process would see.
        GameResourceVersion.Instance.LoadFile();
        Assert.Equal((_server.Url + "files.pack", loginPort), (GameResourceVersion.Instance.ResInfo!.url, GameResourceVersion.Instance.loginPort));
    }

    [Fact]
    public void The_newest_version_has_the_highest_number_in_any_order()
    {
        Install();
        Offer(NewWorld);
        // As text, "999" would sort above "1000". The original step 101 comes last in the file, so
        // taking the last one would fail as well.
        EditVersionFile(offer => offer.AddFirst(StepOf(offer, "1000"), StepOf(offer, "0"), StepOf(offer, "999")));
        Assert.Equal((Codes.RET_SUCCESS, "1000"), (Update(), InstalledVersion));
    }

    /// <summary>
    /// The first run installs 101 in the old language. The second finds the same number, so it can
    /// fetch something only because of the chosen language. A choice that is not on offer falls
    /// back to the installed English, even where the list lacks English too.
    /// </summary>
    [Theory]
    [InlineData("ZH_CN@EN_US@TH_TH", "TH_TH", true)]
    [InlineData("ZH_CN@EN_US", "EN_US", false)]
    [InlineData("ZH_CN", "EN_US", false)]
    public void A_chosen_language_is_downloaded_if_the_server_offers_it(string offered, string language, bool isFetched)
    {
        Install();
        Offer(NewWorld);
        EditVersionFile(offer => offer.SetElementValue("languageList", offered));
        Update();
        LanguageSelector.SetPlayerPrefLanguage("TH_TH");
        Assert.Equal(isFetched ? Codes.RET_SUCCESS : Codes.RET_SKIP_BY_RESVERSION_EQUAL, Update());
        LanguageSelector.SaveLanguageSetting();
        Assert.Equal((isFetched, language), (IsCopied(ThaiText), LanguageSelector.FirstLanguage));
        // Once fetched or refused, the language must not cause another download.
        Assert.Equal(Codes.RET_SKIP_BY_RESVERSION_EQUAL, Update());
    }

    [Fact]
    public void Without_a_list_of_languages_the_installed_one_is_updated()
    {
        Install();
        // The package itself is changed before the first update, so Thai counts as installed and
        // not as a choice of the player.
        var version = XElement.Load(AppPaths.PackagedAssets + "/LocalVersion.xml");
        version.SetElementValue("LanguageType", "TH_TH");
        version.Save(AppPaths.PackagedAssets + "/LocalVersion.xml");
        Offer(NewWorld);
        EditVersionFile(offer => offer.Element("languageList")!.Remove());
        Assert.Equal((Codes.RET_SUCCESS, true), (Update(), IsCopied(ThaiText)));
    }

    /// <summary>
    /// While the server offers 101 to an installed 102, nothing is fetched and the language stays
    /// English. The choice has to outlast that, so that the return to 102 can still fetch it.
    /// </summary>
    [Fact]
    public void A_language_chosen_during_a_server_rollback_is_installed_later()
    {
        Install();
        OfferAs(102);
        Update();
        LanguageSelector.SetPlayerPrefLanguage("TH_TH");
        foreach (var (version, isFetched) in ((int, bool)[])[(101, false), (102, true)])
        {
            OfferAs(version);
            Update();
            LanguageSelector.SaveLanguageSetting();
            // Drops the loaded instance, so that the language below comes from what was saved.
            GameLocalVersion.Destroy();
            Assert.Equal((isFetched, isFetched ? LanguageType.TH_TH : LanguageType.EN_US),
                (IsCopied(ThaiText), GameLocalVersion.Instance.CurLanguage));
        }

        void OfferAs(int version)
        {
            Offer(NewWorld);
            EditVersionFile(offer =>
            {
                offer.SetElementValue("languageList", "ZH_CN@EN_US@TH_TH");
                offer.Element("VersionBase")!.SetElementValue("ToVersion", version);
            });
        }
    }

    [Fact]
    public void The_chosen_language_survives_an_offline_start()
    {
        Install();
        Offer(NewWorld);
        Update();
        LanguageSelector.SetPlayerPrefLanguage("ZH_CN");
        // Comes between choosing and saving, so the choice has to be found again without an update
        // in between.
        LanguageSelector.Reset();
        LanguageSelector.SaveLanguageSetting();
        GameLocalVersion.Destroy();
        Assert.Equal(("ZH_CN", LanguageType.ZH_CN), (LanguageSelector.FirstLanguage, GameLocalVersion.Instance.CurLanguage));
    }

    /// <summary>
    /// The forced check makes the run look at the files again, but it must not lift the rule
    /// against older versions: 101 is on offer and 102 is installed.
    /// </summary>
    [Fact]
    public void The_check_after_a_repair_installs_no_older_version()
    {
        Install();
        Offer(NewWorld);
        EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("ToVersion", 102));
        Update();
        BaseFlow.EnableForceMD5Check(true);
        Offer(OldWorld);
        Assert.Equal((Codes.RET_SKIP_BY_RESVERSION_EQUAL, "102"), (Update(), InstalledVersion));
        Assert.Equal(NewWorld[Script], Read(Script));
    }

    /// <summary>
    /// The .c file is an archive whose entry has to carry the name of the target plus ".temp":
    /// new.c holds new.bin.temp and becomes new.bin. With another entry name the whole update
    /// fails, so the empty file is missing too.
    /// </summary>
    [Theory]
    [InlineData("new.bin.temp", Codes.RET_SUCCESS)]
    [InlineData("other.bin.temp", Codes.RET_FAIL_UNZIP_RES_FILE)]
    public void Packed_and_empty_files_are_installed(string entry, int code)
    {
        Install();
        Offer(new Dictionary<string, byte[]>(OldWorld) { ["Files/new.c"] = Zipped(entry, [6, 7]), ["Files/empty.bin"] = [] });
        Assert.Equal(code, Update());
        Assert.Equal((code > 0, code > 0, false), (IsCopied("Files/new.bin"), IsCopied("Files/empty.bin"), IsCopied("Files/new.c")));
    }

    [Fact]
    public void A_packed_file_larger_than_its_listed_size_is_rejected()
    {
        Install();
        // A megabyte of zeros packs into a tiny archive, so the excess shows only while unpacking.
        Offer(new Dictionary<string, byte[]>(OldWorld) { ["Files/new.c"] = Zipped("new.bin.temp", new byte[1 << 20]) });
        Assert.Equal(Codes.RET_FAIL_UNZIP_RES_FILE, Update());
        // The pattern also matches new.bin.temp, so a partly unpacked file would be found as well.
        Assert.Empty(Directory.GetFiles(Folder, "new.bin*", SearchOption.AllDirectories));
    }

    [Fact]
    public void The_check_after_a_repair_finds_modified_files()
    {
        Install();
        Offer(NewWorld);
        Update();
        // The length stays the same, so only a comparison of checksums can find the change.
        File.WriteAllBytes(ResourcesUtils.InDataFolder(Table), new byte[_newTable.Length]);
        BaseFlow.EnableForceMD5Check(true);
        // Server threads add to this list, hence the lock. Clearing it leaves only the requests of
        // the repair.
        lock (_server.Ranges) _server.Ranges.Clear();
        Assert.Equal(Codes.RET_SUCCESS, Update());
        Assert.Equal(_newTable, Read(Table));
        // Requests for whole files appear as null. The one real range is the damaged table, so
        // intact files are not fetched again.
        Assert.Single(_server.Ranges, range => range is not null);
    }

    [Fact]
    public void A_retry_downloads_the_version_file_again()
    {
        Install();
        Offer(NewWorld);
        // EditVersionFile stores a new array, so this one keeps the valid file.
        var corrected = _server.Files["ResourceVersion.xml"];
        EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("mapFileMD5", new string('0', 32)));
        Assert.Equal(Codes.RET_FAIL_MAP_MD5_ERROR, Update());
        _server.Files["ResourceVersion.xml"] = corrected;
        Manager.Restart();
        Assert.Equal((Codes.RET_SUCCESS, "101"), (AwaitEnd(), InstalledVersion));
    }

    [Fact]
    public void After_a_failure_the_files_come_from_the_next_server()
    {
        Install();
        Offer(NewWorld);
        // Takes the intact pack before the next line gives the main server one full of zeros. The
        // version file lists both servers in its notices, the main one first.
        using var other = new ContentServer(_server.Pack);
        _server.Pack = new byte[_server.Pack.Length];
        EditVersionFile(offer => offer.Add(((string[])[_server.Url, other.Url]).Select(url => new XElement("notice", new XElement("message", url)))));
        Assert.Equal(Codes.RET_FAIL, Update());
        Manager.SwitchBackupCdns();
        Manager.Restart();
        Assert.Equal(Codes.RET_SUCCESS, AwaitEnd());
        // The next server has the pack but no version file, so asking it for one fails and is
        // logged.
        ExpectError("load xml failed!");
        Assert.Single(other.Ranges, range => range is null);
    }

    [Fact]
    public void While_the_main_server_is_down_a_retry_asks_the_next_one()
    {
        Install();
        Offer(NewWorld);
        using var other = new ContentServer(_server.Pack);
        EditVersionFile(offer => offer.Add(((string[])[_server.Url, other.Url]).Select(url => new XElement("notice", new XElement("message", url)))));
        // Here the next server needs the version file itself, since the main one will no longer
        // answer.
        other.Files[VersionFile] = _server.Files[VersionFile];
        // Installs the version and stores the list of servers, without which the retry would have
        // nowhere to go.
        Update();
        _server.Dispose();
        // A new process knows the servers from the last version file, which it reads first.
        (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = ("", null);
        GameResourceVersion.Instance.LoadFile();
        Assert.Equal(Codes.RET_FAIL_DOWNLOAD_RES_XML, Update());
        Manager.SwitchBackupCdns();
        Manager.Restart();
        // The version is already installed, so reaching this code proves that the version file
        // came from the other server.
        Assert.Equal(Codes.RET_SKIP_BY_RESVERSION_EQUAL, AwaitEnd());
    }

    [Fact]
    public void A_restart_ends_a_run_that_waits_for_the_player()
    {
        Install();
        OfferProgram();
        _host.Answers["getConnectedType"] = (int)Connection.Mobile;
        var questions = 0;
        // The restart comes from inside the question. The first run then ends as aborted, and the
        // second asks again and gets its consent.
        Assert.Equal(Codes.RET_SKIP_BY_ABORT, Update(manager => manager.SetDownloadNoticeFunc(_ =>
        {
            if (++questions == 1) manager.Restart();
            else manager.CurrentFlow!.Resume(true);
        })));
        Assert.Equal(Codes.RET_SKIP_BY_DOWNLOAD_APP, AwaitEnd());
    }

    [Fact]
    public void Too_little_disk_space_is_reported_with_the_missing_bytes()
    {
        Install();
        Offer(OldWorld);
        // With everything else installed, the 500,000 bytes of the table are all that the next
        // update has to fetch.
        Update();
        Offer(new Dictionary<string, byte[]>(OldWorld) { [Table] = _newTable });
        EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("ToVersion", 102));
        _host.Answers["GetFreeDiskspaceMByte"] = 0.25;
        // A quarter of a megabyte is 262,144 bytes, which leaves 237,856 missing.
        Assert.Equal((Codes.RET_FAIL_DISK_SPACE_INSUFFICIENT, 500_000 - 262_144), (Update(), _value));
    }

    [Theory]
    [InlineData("ResourceVersion.xml", false, 1)]
    [InlineData(Table, true, 120)] // The package needs 220 MB, and there were 100.
    public void A_failure_on_a_full_disk_names_the_missing_space(string unwritable, bool isCopying, int megabytes)
    {
        Install();
        Offer(OldWorld);
        Update();
        File.WriteAllBytes($"{AppPaths.PackagedAssets}/{PackageContents.SizesFile}",
            [.. ((long[])[0, 200 << 20, 0, 0]).SelectMany(BitConverter.GetBytes)]);
        // Without its version file the data folder counts as not filled, and the package is copied
        // again.
        if (isCopying) File.Delete(ResourcesUtils.InDataFolder("LocalVersion.xml"));
        // A folder in the place of the temporary file makes the write fail, as a full disk would.
        Directory.CreateDirectory(ResourcesUtils.InDataFolder(unwritable + ".new"));
        _host.Answers["GetFreeDiskspaceMByte"] = 100.0;
        Assert.Equal(Codes.RET_FAIL_DISK_SPACE_INSUFFICIENT, Update(_ => _host.Answers["GetFreeDiskspaceMByte"] = 0.0));
        Assert.Equal(megabytes, _value / (1 << 20), 0.01);
        // The failed write also logs errors that name the file; they belong to this test.
        Errors.RemoveAll(error => error.Contains(unwritable));
    }

    [Fact]
    public void Store_platforms_open_the_store_for_a_new_program()
    {
        Install();
        Directory.CreateDirectory(AppPaths.PackagedAssets + "/TempScripts");
        File.WriteAllText(AppPaths.PackagedAssets + "/TempScripts/a.lua", "");
        OfferProgram();
        var address = "";
        Assert.Equal(Codes.RET_SKIP_BY_DOWNLOAD_APP, Update(manager =>
        {
            manager.SetDownloadNoticeFunc(_ => manager.CurrentFlow!.Resume(true));
            manager.SetClientDownClientFunc((_, path) => address = path, null);
        }, PlatformType.IOS));
        // The store gets the address unchanged, with its query. The single request is the version
        // file, so the program itself was not downloaded.
        Assert.Equal((_server.Url + "game.apk?key=7", 1), (address, _server.Ranges.Count));
    }

    /// <summary>
    /// The reseller's name completes the folder: "vaski_" and "north" give "vaski_north". An
    /// address without a file name is refused, and the version stays empty.
    /// </summary>
    [Theory]
    [InlineData("vaski_/ResourceVersion.xml", Codes.RET_SUCCESS)]
    [InlineData("vaski_/", Codes.RET_FAIL_RES_XML_PATH_ERROR)]
    public void Each_reseller_has_its_own_version_file(string path, int code)
    {
        _host.Answers["getChildChannel"] = "north";
        PlatformToolPlugin.getChildChannel();
        _server.Files["vaski_north/ResourceVersion.xml"] = VersionFiles.Remote(Version(101), ("files.map", [], "files.pack", []));
        FileUtils.SaveStringFile(Folder + "/CDNSever.info", _server.Url + path);
        var remote = new ResourceVersionXml();
        Assert.Equal((code, code > 0 ? "101" : ""), (remote.DownloadAndParseRemoteXML(Folder), remote.NormalFollow.ResVersion));
    }

    private static XElement StepOf(XElement offer, string version)
    {
        // The constructor makes a deep copy, so the step in the offer keeps its own number. Map,
        // pack and checksums are the same in both.
        var step = new XElement(offer.Element("VersionBase")!);
        step.SetElementValue("ToVersion", version);
        return step;
    }
}
