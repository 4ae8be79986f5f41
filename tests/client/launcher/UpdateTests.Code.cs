/*
 * Tests updates whose content can run: scripts, native libraries and a new program. A test
 * installs a package, with or without a public key, puts an offer on the test server, may edit the
 * version file, then runs the update and compares the resulting code with what is on disk or was
 * handed over. InstallWithKey comes before the offer because it also turns on the signing of
 * version files. UpdateOverPlainHttp runs the same update without trust in the connection.
 */
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;
using Common;
using Mirad.Engine;
using Mirad.Sample;
using Tamsik.Update.Download;
using Tamsik.Update.Flow;
using Xunit;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Mirad.Tests;

// Updates that bring code: scripts, libraries, and a whole new program.
public sealed partial class UpdateTests
{
    /// <summary>
    /// The private half stays in the test; InstallWithKey puts only the public half into the
    /// package.
    /// </summary>
    private readonly ECDsa _publisherKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    /// <summary>The makers sign each version file.</summary>
    private bool _signsOffers;

    /// <summary>
    /// The last two cases use the ordinary trusted connection and show that a package with a key
    /// demands a valid signature there too.
    /// </summary>
    [Theory]
    [InlineData("signed", Codes.RET_SUCCESS)]
    [InlineData("signed by somebody else", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    [InlineData("signed under another name", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    [InlineData("changed after it was signed", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    [InlineData("signed", Codes.RET_SUCCESS, false)]
    [InlineData("signed by somebody else", Codes.RET_FAIL_RES_FILE_MD5_ERROR, false)]
    public void With_a_key_scripts_need_a_signature_on_every_connection(string script, int code, bool isPlainHttp = true)
    {
        InstallWithKey();
        using var attacker = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var signature = script switch
        {
            "signed by somebody else" => Sign(Script, NewWorld[Script], attacker),
            "signed under another name" => Sign("Scripts/other.lua", NewWorld[Script]),
            "changed after it was signed" => Sign(Script, OldWorld[Script]),
            _ => Sign(Script, NewWorld[Script]),
        };
        Offer(new Dictionary<string, byte[]>(NewWorld) { [Script + ".sig"] = signature });
        Assert.Equal(code, isPlainHttp ? UpdateOverPlainHttp() : Update());
        var world = code == Codes.RET_SUCCESS ? NewWorld : OldWorld;
        // The table needs no signature, but it is compared as well: one rejected script keeps the
        // whole update out, not just itself.
        Assert.Equal([world[Script], world[Table]], [Read(Script), Read(Table)]);
    }

    [Fact]
    public void An_unverified_script_of_an_earlier_run_is_not_installed_under_another_name()
    {
        InstallWithKey();
        var forged = "return 'forged'"u8.ToArray();
        // The changed byte in the pack makes the run fail with RET_FAIL before the signature is
        // judged, which leaves the forged script in the work folder for the next run to find.
        Offer(new Dictionary<string, byte[]>(NewWorld) { [Script] = forged, [Script + ".sig"] = [0] },
            () => _server.Pack[128 + Table.Length + 32 + 1000]++);
        Assert.Equal(Codes.RET_FAIL, UpdateOverPlainHttp());
        Assert.Equal(forged, File.ReadAllBytes(PathUtils.STREAMINGASSETS_PATH + ".update/files/" + Script));

        // Signed data is the name, a line feed and the content, so a line feed inside a name could
        // move the border between the two. A map with such a name is refused as a whole.
        Offer(new Dictionary<string, byte[]>(OldWorld) { [Script + "\nx.sig"] = [1] });
        Assert.Equal(Codes.RET_FAIL_PARSE_MAP_FILE, UpdateOverPlainHttp());
        Assert.Equal(OldWorld[Script], Read(Script));
    }

    /// <summary>
    /// There is no key here, so the connection alone decides. The folder name counts in spite of
    /// its case or a trailing dot, as in "scripts.", but "Conscripts" merely contains the word and
    /// passes. A path that climbs with ".." is refused even on a protected connection.
    /// </summary>
    [Theory]
    [InlineData("Scripts/libs/json.lua", true)]
    [InlineData("Scripts/libs/json.lua", false, false)]
    [InlineData("Language/EN_US/scripts./main.bin", false, false)]
    [InlineData("SkillConfig/../LIBS/x86/game.bin", false)]
    [InlineData("resources/Prefabs/Monsters/Conscripts/pikeman.glb", true, false)]
    public void Only_scripts_and_libraries_need_a_protected_connection_or_a_signature(string path, bool isInstalled, bool isProtected = true)
    {
        Install();
        Offer(new Dictionary<string, byte[]>(OldWorld) { [path] = [1, 2] });
        Assert.Equal(isInstalled ? Codes.RET_SUCCESS : Codes.RET_FAIL_RES_FILE_MD5_ERROR, isProtected ? Update() : UpdateOverPlainHttp());
        Assert.Equal(isInstalled, IsCopied(path));
    }

    /// <summary>
    /// The foreign library has no signature in either case. It does not stop the signed update,
    /// because it belongs to another processor than the reported arm64 and is not installed.
    /// </summary>
    [Theory]
    [InlineData(true, Codes.RET_RESTART_APP)]
    [InlineData(false, Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    public void A_native_library_needs_a_signature_and_a_restart(bool isSigned, int code)
    {
        const string Ours = "Libs/arm64/game.bin", Foreign = "Libs/x86/game.bin";
        InstallWithKey();
        _host.Answers["getCPUABI"] = "arm64";
        var world = new Dictionary<string, byte[]>(OldWorld) { [Ours] = [1], [Foreign] = [2] };
        if (isSigned) world[Ours + ".sig"] = Sign(Ours, [1]);
        Offer(world);
        Assert.Equal(code, Update());
        Assert.Equal((isSigned, false), (File.Exists(ResourcesUtils.InDataFolder(Ours)), File.Exists(ResourcesUtils.InDataFolder(Foreign))));
    }

    /// <summary>
    /// A wrong length already fails the download. The forged program has the right length but
    /// consists of zeros, so only the checksum can tell.
    /// </summary>
    [Theory]
    [InlineData("as promised", Codes.RET_SKIP_BY_DOWNLOAD_APP)]
    [InlineData("longer", Codes.RET_FAIL_EXCEPTION_DOWNLOAD)]
    [InlineData("shorter", Codes.RET_FAIL_EXCEPTION_DOWNLOAD)]
    [InlineData("forged", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    public void A_new_program_is_installed_only_with_the_expected_checksum(string program, int code)
    {
        Install();
        OfferProgram();
        _server.Files["game.apk"] = program switch
        {
            "longer" => [.. _newTable, 0],
            "shorter" => _newTable[1..],
            "forged" =>
            new byte[_newTable.Length],
            _ => _newTable
        };
        byte[]? handedOver = null;
        // The offered address ends in "game.apk?key=7", so the expected ending also proves that
        // the query is left out of the file name.
        Assert.Equal(code, Update(manager => manager.SetClientDownClientFunc((success, path) => handedOver =
            success && path.EndsWith("/game.apk", StringComparison.Ordinal) ? File.ReadAllBytes(path) : null, null)));
        Assert.Equal(code > 0 ? _newTable : null, handedOver);
        // The run ends with the program, so the resource version offered beside it is not
        // installed.
        Assert.Equal("100", InstalledVersion);
    }

    [Fact]
    public void A_program_of_an_unknown_size_may_be_large()
    {
        Install();
        OfferProgram();
        // One byte more than the limit for lists, which must not apply to a program whose size is
        // given as 0.
        var program = _server.Files["game.apk"] = new byte[FileDownload.MaxListSize + 1];
        EditVersionFile(offer =>
        {
            offer.Element("CodeVersion_last")!.SetElementValue("size", 0);
            offer.Element("CodeVersion_last")!.SetElementValue("md5", MapFile.Sum(program));
        });
        Assert.Equal(Codes.RET_SKIP_BY_DOWNLOAD_APP, Update());
    }

    [Fact]
    public void A_newer_program_at_the_same_address_replaces_one_that_was_not_installed()
    {
        Install();
        OfferProgram();
        Update();
        var newest = _server.Files["game.apk"] = [.. Enumerable.Repeat((byte)1, _newTable.Length + 1000)];
        // ReplaceAll also drops the checksum, so the leftover has to be recognised by other means.
        // The new program is 1000 bytes longer, and a leftover taken for its beginning would give
        // a mixed file.
        EditVersionFile(offer => offer.Element("CodeVersion_last")!.ReplaceAll(new XElement("Version", "1.11.0"),
            new XElement("url", _server.Url + "game.apk"), new XElement("size", newest.Length)));
        byte[]? handedOver = null;
        Update(manager => manager.SetClientDownClientFunc((_, path) => handedOver = File.ReadAllBytes(path), null));
        Assert.Equal(newest, handedOver);
    }

    [Fact]
    public void An_interrupted_program_download_reports_the_disk_space_for_the_rest()
    {
        Install();
        OfferProgram();
        var program = _server.Files["game.apk"] = new byte[3 << 20];
        EditVersionFile(offer => offer.Element("CodeVersion_last")!.SetElementValue("size", program.Length));
        _server.BreaksAfter = 500_000;
        Update();
        // The part already in the .tmp file needs no more space: of 3,145,728 bytes with 500,000
        // kept, 2,645,728 would be reported. The length is read from the disk because it depends
        // on how much arrived before the break.
        Assert.Equal(program.Length - FileDownload.LengthOf(ResourcesUtils.InDataFolder("Client/game.apk.tmp")), _value);
    }

    /// <summary>
    /// The checksum in the version file is right in both cases, so the signature alone makes the
    /// difference.
    /// </summary>
    [Theory]
    [InlineData(true, Codes.RET_SKIP_BY_DOWNLOAD_APP)]
    [InlineData(false, Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    public void A_checksum_from_an_unprotected_connection_does_not_verify_a_program(bool isSigned, int code)
    {
        InstallWithKey();
        OfferProgram();
        _server.Files["game.apk.sig"] = isSigned ? Sign("game.apk", _newTable) : [0];
        Assert.Equal(code, UpdateOverPlainHttp());
    }

    [Fact]
    public void A_program_without_its_signature_is_not_downloaded_again()
    {
        InstallWithKey();
        OfferProgram();
        _server.Files["game.apk.sig"] = Sign("game.apk", _newTable);
        _server.Missing = "game.apk.sig";
        Assert.Equal(Codes.RET_FAIL_EXCEPTION_DOWNLOAD, Update());
        _server.Missing = null;
        // Counted after the failed run, so that only the requests of the retry are compared below.
        // A second download of the program would exceed the three.
        var requests = _server.Ranges.Count;
        Assert.Equal(Codes.RET_SKIP_BY_DOWNLOAD_APP, Update());
        // For the version file and the two signatures.
        Assert.Equal(requests + 3, _server.Ranges.Count);
    }

    [Theory]
    [InlineData(true, Codes.RET_SKIP_BY_DOWNLOAD_APP)]
    [InlineData(false, Codes.RET_SKIP_BY_CANCEL)]
    public void Mobile_data_needs_consent_before_a_download(bool agrees, int code)
    {
        Install();
        OfferProgram();
        _host.Answers["getConnectedType"] = (int)Connection.Mobile;
        var asked = 0L;
        Assert.Equal(code, Update(manager => manager.SetDownloadNoticeFunc(size =>
        {
            asked = size;
            manager.CurrentFlow!.Resume(agrees);
        })));
        // One request fetches the version file, and the second, made only with consent, the
        // program.
        Assert.Equal((_newTable.Length, agrees ? 2 : 1), (asked, _server.Ranges.Count));
    }

    // The test server runs on this machine, which is always trusted, so the test has to take that trust away.
    private int UpdateOverPlainHttp()
    {
        // The callback runs for each flow, and RemoteXml may still be null in the early ones.
        var code = Update(manager => BaseFlow.SetPerFlowActionCallback(_ => manager.CurrentFlow!.RemoteXml?.IsTrusted = false));
        // The callback is static and would take the trust away from later updates too.
        BaseFlow.SetPerFlowActionCallback(null);
        return code;
    }

    /// <summary>
    /// The name is part of the signed data, so a signature does not fit the same content under
    /// another name.
    /// </summary>
    private byte[] Sign(string name, byte[] content, ECDsa? key = null) =>
        (key ?? _publisherKey).SignData([.. Encoding.UTF8.GetBytes(name + '\n'), .. content], HashAlgorithmName.SHA256,
            DSASignatureFormat.Rfc3279DerSequence);

    private void InstallWithKey()
    {
        Install();
        File.WriteAllText(AppPaths.PackagedAssets + "/CodeKey.pem", _publisherKey.ExportSubjectPublicKeyInfoPem());
        _signsOffers = true;
    }

    private void OfferProgram()
    {
        Offer(NewWorld);
        _server.Files["game.apk"] = _newTable;
        EditVersionFile(offer =>
        {
            // Together with a higher program version this makes the update fetch the program
            // instead of the resources.
            offer.SetElementValue("ForceUpdate", "true");
            offer.Element("CodeVersion_last")!.ReplaceAll(new XElement("Version", "1.10.0"),
                new XElement("url", _server.Url + "game.apk?key=7"), new XElement("size", _newTable.Length),
                new XElement("md5", MapFile.Sum(_newTable)));
        });
    }

    /// <summary>
    /// Needs a version file on the server, so it comes after Offer. Each call starts from the
    /// current file, so several edits add up. The bytes are replaced by a new array, and a
    /// reference to the old ones still holds the old file.
    /// </summary>
    private void EditVersionFile(Action<XElement> change)
    {
        var offer = XElement.Load(new MemoryStream(_server.Files["ResourceVersion.xml"]));
        change(offer);
        _server.Files["ResourceVersion.xml"] = Encoding.UTF8.GetBytes(offer.ToString());
    }
}
