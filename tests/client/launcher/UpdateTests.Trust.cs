/*
 * Checks under which conditions the updater believes a version file, and with it new files,
 * scripts, login servers and programs. A typical test installs version 100, puts an offer on the
 * local content server, runs Update and compares the end code with the version and files then on
 * disk. For an unprotected connection it writes a plain http address into CDNSever.info and passes
 * Update a handler that makes this address the default server and the local one the backup. Offer
 * writes a new version file, so edits must follow it, and a signature must follow the edits. Two
 * tests also run a TcpListener of their own, served by Answer or AnswerOverTls.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using System.Xml.Linq;
using Common;
using Mirad.Engine;
using Mirad.Sample;
using Tamsik.Update.Flow;
using Xunit;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Mirad.Tests;

// Which servers and signatures are trusted with scripts.
public sealed partial class UpdateTests
{
    /// <summary>
    /// Serves as the end of the address, as the key in the server's files and, with .sig appended,
    /// as the key of the signature.
    /// </summary>
    private const string VersionFile = "ResourceVersion.xml";

    /// <summary>
    /// The last two addresses begin like the loopback one, so a comparison of leading text would
    /// accept them. In one the digits are the first labels of a longer host name; in the other they
    /// stand before the @, which makes them user information, and the host is what follows.
    /// </summary>
    [Theory]
    [InlineData("https://content.example/ResourceVersion.xml", true)]
    [InlineData("http://127.0.0.1:8080/ResourceVersion.xml", true)]
    [InlineData("http://content.example/ResourceVersion.xml", false)]
    [InlineData("http://127.0.0.1.content.example/ResourceVersion.xml", false)]
    [InlineData("http://127.0.0.1@content.example/ResourceVersion.xml", false)]
    public void Only_https_and_this_machine_count_as_protected_connections(string address, bool isProtected) =>
    Assert.Equal(isProtected, CodeSignature.IsProtected(address));

    /// <summary>
    /// Once a key is installed, the signature decides, whatever the connection: the last two rows
    /// repeat the signed and the unsigned case without the plain http address and expect the same
    /// codes. The row without a key succeeds unsigned because its offer changes a table and no
    /// script.
    /// </summary>
    [Theory]
    [InlineData(true, "signed", Codes.RET_SUCCESS)]
    [InlineData(true, "not signed", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    [InlineData(true, "signed by somebody else", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    [InlineData(true, "changed after it was signed", Codes.RET_FAIL_RES_FILE_MD5_ERROR)]
    [InlineData(false, "not signed", Codes.RET_SUCCESS)]
    [InlineData(true, "signed", Codes.RET_SUCCESS, false)]
    [InlineData(true, "not signed", Codes.RET_FAIL_RES_FILE_MD5_ERROR, false)]
    public void With_a_key_the_version_file_needs_a_signature(bool hasKey, string offer, int code, bool isPlainHttp = true)
    {
        if (hasKey) InstallWithKey();
        else Install();
        // Update would otherwise sign the version file as it stands at the start, and so replace
        // the signature that this test puts there.
        _signsOffers = false;
        const string OpenServer = "http://content.example/";
        if (isPlainHttp) File.WriteAllText(AppPaths.PackagedAssets + "/CDNSever.info", OpenServer + VersionFile);
        // The script stays as it was installed, so a refusal here comes from the signature and not
        // from a changed script.
        Offer(new Dictionary<string, byte[]>(OldWorld) { [Table] = _newTable });
        // A key on a named curve gives a well-formed signature, so that row fails for the wrong
        // signer and not for unreadable data.
        using var attacker = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        if (offer != "not signed")
            _server.Files[VersionFile + ".sig"] = Sign(VersionFile, _server.Files[VersionFile], offer == "signed by somebody else" ? attacker : null);
        // A higher number, after which the true next version would be ignored.
        if (offer == "changed after it was signed")
            EditVersionFile(version => version.Element("VersionBase")!.SetElementValue("ToVersion", 999));
        // The server of these tests stands in for one that is far away.
        Assert.Equal(code, Update(_ => (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (OpenServer, [_server.Url])));
        // Codes above zero are successes. After a refusal both the old number and the old table
        // must still be there.
        Assert.Equal(code > 0 ? "101" : "100", InstalledVersion);
        Assert.Equal(code > 0 ? _newTable : OldWorld[Table], Read(Table));
    }

    /// <summary>
    /// A program update puts the packaged version 100 back, but the highest accepted number
    /// outlives it. After 102 was installed, 101 is skipped although it is above 100, while 102
    /// itself is taken again, so a number equal to the highest still counts.
    /// </summary>
    [Fact]
    public void Old_signed_versions_are_ignored_even_after_a_program_update()
    {
        InstallWithKey();
        // Tuple elements are evaluated from left to right, so the version is read after the update
        // has ended. The comparisons below rely on this too.
        Assert.Equal((Codes.RET_SUCCESS, "102"), (UpdateTo(102), InstalledVersion));
        _host.Answers["getVersinName"] = "1.10.0";
        Assert.Equal((Codes.RET_RESTART_APP, "100"), (UpdateTo(101), InstalledVersion));
        Assert.Equal((Codes.RET_SKIP_BY_RESVERSION_EQUAL, "100"), (UpdateTo(101), InstalledVersion));
        Assert.Equal((Codes.RET_SUCCESS, "102"), (UpdateTo(102), InstalledVersion));

        // Offer writes the number 101, so the edit has to come after it. Update then signs the
        // edited file.
        int UpdateTo(int version)
        {
            Offer(new Dictionary<string, byte[]>(OldWorld) { [Table] = _newTable });
            EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("ToVersion", version));
            return Update();
        }
    }

    /// <summary>
    /// The number in the test section decides whether its list counts. Device 7 is not on the list
    /// of 107 and gets the normal 101. The list of 106 does name it, but comes after 107 was seen
    /// and is ignored, so the device stays on 101.
    /// </summary>
    [Fact]
    public void An_old_list_of_testers_makes_nobody_a_tester()
    {
        const string OpenServer = "http://content.example/";
        InstallWithKey();
        File.WriteAllText(AppPaths.PackagedAssets + "/CDNSever.info", OpenServer + VersionFile);
        _host.Answers["getIMEI"] = "device 7";
        OfferTest("device 8", "107");
        Assert.Equal((Codes.RET_SUCCESS, "101"), (UpdateFromThere(), InstalledVersion));
        OfferTest("device 7", "106");
        Assert.Equal((Codes.RET_SKIP_BY_RESVERSION_EQUAL, "101"), (UpdateFromThere(), InstalledVersion));
        OfferTest("device 8", "107");
        // Restarts the same manager without SetUp, so the servers set before stay in force and
        // what it holds in memory from the list of 106 is kept. With 107 offered again, that must
        // not make the device a tester.
        Manager.Restart();
        Assert.Equal((Codes.RET_SKIP_BY_RESVERSION_EQUAL, "101"), (AwaitEnd(), InstalledVersion));

        int UpdateFromThere() => Update(_ => (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (OpenServer, [_server.Url]));

        // Replaces the content of the test section and leaves the main number at 101. It signs the
        // file itself, because the restart above does not go through Update, where signing
        // otherwise happens.
        void OfferTest(string tester, string version)
        {
            Offer(new Dictionary<string, byte[]>(OldWorld) { [Table] = _newTable });
            EditVersionFile(offer => offer.Element("test_tag")!.ReplaceAll(new XElement("get_client_ip_server_ip", "true"), StepOf(offer, version),
                new XElement("legal_client_machine_list", new XElement("legal_client_machine", tester))));
            _server.Files[VersionFile + ".sig"] = Sign(VersionFile, _server.Files[VersionFile]);
        }
    }

    /// <summary>
    /// Both rows install 102 first, which makes the next version file an old one. Over plain http
    /// its program and its login port 7 are ignored, and the port stays 0. Over the protected
    /// connection both are accepted, yet the installed version remains 102.
    /// </summary>
    [Theory]
    [InlineData(true, Codes.RET_SKIP_BY_RESVERSION_EQUAL, 0)]
    [InlineData(false, Codes.RET_SKIP_BY_DOWNLOAD_APP, 7)]
    public void Over_plain_http_an_old_version_file_names_no_program_or_login_server(bool isPlainHttp, int code, int loginPort)
    {
        const string OpenServer = "http://content.example/";
        InstallWithKey();
        if (isPlainHttp) File.WriteAllText(AppPaths.PackagedAssets + "/CDNSever.info", OpenServer + VersionFile);
        Offer(new Dictionary<string, byte[]>(OldWorld) { [Table] = _newTable });
        EditVersionFile(offer => offer.Element("VersionBase")!.SetElementValue("ToVersion", 102));
        Assert.Equal(Codes.RET_SUCCESS, UpdateFromThere());
        OfferProgram();
        // The table's bytes stand for the program; what matters is that they carry a signature
        // under the program's name.
        _server.Files["game.apk.sig"] = Sign("game.apk", _newTable);
        EditVersionFile(offer => offer.Element("loginSever")!.SetElementValue("login_Port", 7));
        Assert.Equal(code, UpdateFromThere());
        // Loaded again before the port is read, so that the check concerns what the update saved.
        GameResourceVersion.Instance.LoadFile();
        Assert.Equal(("102", loginPort), (InstalledVersion, GameResourceVersion.Instance.loginPort));

        int UpdateFromThere() =>
            isPlainHttp ? Update(_ => (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (OpenServer, [_server.Url])) : Update();
    }

    /// <summary>
    /// The first offer is 105 with port 7, the second has the packaged number and port 8. If the
    /// package has 105 too, the second offer is not lower than the first, and its port 8 wins. If
    /// the package has 100, the second offer is lower than 105 and is ignored, so port 7 stays.
    /// </summary>
    [Theory]
    [InlineData(105, 8)]
    [InlineData(100, 7)] // The numbers began again, so the replay is the newest offer for good.
    public void After_a_move_a_replay_lasts_until_the_next_offer_if_the_numbers_went_on(int packaged, int loginPort)
    {
        const string OpenServer = "http://content.example/";
        InstallWithKey();
        // Raises or keeps the installed number before the first start; the rest of the package
        // stays as InstallWithKey wrote it.
        var package = XElement.Load(AppPaths.PackagedAssets + "/LocalVersion.xml");
        package.SetElementValue("local_patch_res_version", packaged);
        package.Save(AppPaths.PackagedAssets + "/LocalVersion.xml");
        File.WriteAllText(AppPaths.PackagedAssets + "/CDNSever.info", OpenServer + VersionFile);
        foreach (var (version, port) in ((int, int)[])[(105, 7), (packaged, 8)])
        {
            Offer(OldWorld);
            EditVersionFile(offer =>
            {
                offer.Element("VersionBase")!.SetElementValue("ToVersion", version);
                offer.Element("loginSever")!.SetElementValue("login_Port", port);
            });
            // An installation and a skip both end above zero, so this line excludes failures, and
            // the login port below tells which offer was believed.
            Assert.True(Update(_ => (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (OpenServer, [_server.Url])) > 0);
        }
        GameResourceVersion.Instance.LoadFile();
        Assert.Equal(loginPort, GameResourceVersion.Instance.loginPort);
    }

    /// <summary>
    /// Takes the key, the signature and the files from the same build code that makes a real
    /// update, instead of from Offer and Sign. Main is a script; Notes is a text file that merely
    /// lies in a folder called Scripts, and it has to arrive as well.
    /// </summary>
    [Fact]
    public void Signed_scripts_are_installed_over_an_unprotected_connection()
    {
        Install();
        const string OpenServer = "http://content.example/", Main = "Scripts/main.lua", Notes = "resources/Textures/Scripts/notes.txt";
        FileUtils.SaveStringFile($"{Folder}/own/{Notes}", "Paper");
        var sources = new SourceFolder(Path.GetDirectoryName(PanelWorld.Templates)!, Folder + "/own");
        var settings = new VersionFiles.Settings(101, ContentServer: OpenServer.TrimEnd('/')) { Key = _publisherKey.ExportPkcs8PrivateKeyPem() };
        var package = new FileSet();
        VersionFiles.AddTo(package, settings);
        // Nothing but the key is taken from this package. Its version file has the number 101,
        // with which the update would be skipped.
        File.WriteAllBytes(AppPaths.PackagedAssets + "/CodeKey.pem", package["CodeKey.pem"]);
        File.WriteAllText(AppPaths.PackagedAssets + "/CDNSever.info", OpenServer + VersionFile);
        foreach (var (name, bytes) in SampleWorld.BuildUpdate(sources, settings).Files) _server.Files[name] = bytes;
        Assert.Equal(Codes.RET_SUCCESS, Update(_ => (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (OpenServer, [_server.Url])));
        // The source folder spells the path with a small s, the installed game with a capital one.
        Assert.Equal([sources.Bytes("scripts/main.lua"), sources.Bytes(Notes)], [Read(Main), Read(Notes)]);
    }

    /// <summary>
    /// Three servers take part. The protected one gives a version file for 101 but has no file
    /// list, so the download breaks off there. The open listener answers with a forged 102, and a
    /// third server holds a complete forged 103. Their addresses appear in the notices of the
    /// version files, and neither may supply the script.
    /// </summary>
    [Fact]
    public void An_unprotected_server_cannot_redirect_the_scripts_of_a_protected_game()
    {
        Install();
        // This address leads to this machine too, but does not count as protected.
        using var open = new TcpListener(IPAddress.Parse("127.0.0.2"), 0);
        open.Start();
        var openUrl = $"http://[::ffff:127.0.0.2]:{((IPEndPoint)open.LocalEndpoint).Port}/";
        using var attacker = new ContentServer([]);
        var (map, pack) = MapFile.Write(new Dictionary<string, byte[]>(OldWorld) { [Script] = "return 'forged'"u8.ToArray() });
        (attacker.Files["files.map"], attacker.Pack) = (map, pack);
        attacker.Files[VersionFile] = Naming(VersionFiles.Remote(new(103, ContentServer: attacker.Url.TrimEnd('/')),
            ("files.map", map, "files.pack", pack)), _server.Url, attacker.Url);
        var forged = Naming(VersionFiles.Remote(Version(102), ("files.map", map, "files.pack", pack)), _server.Url, attacker.Url);
        // Answers whatever is requested with the forged version file. The token can only keep the
        // task from starting; the loop ends when the listener is disposed at the end of the test
        // and the pending accept throws.
        _ = Task.Run(async () =>
        {
            while (true)
            {
                using var client = await open.AcceptTcpClientAsync();
                await Answer(client.GetStream(), forged);
            }
        }, TestContext.Current.CancellationToken);
        // The attacker lets the version file through, and cuts what follows.
        _server.Files[VersionFile] = Naming(VersionFiles.Remote(Version(101), ("files.map", map, "files.pack", pack)), _server.Url, openUrl);

        Assert.True(Update() < 0);
        // Moves on through the backup servers. Each restart needs its own AwaitEnd, which takes
        // the end out of the queue and the logged failure out of Errors.
        for (var tries = 0; tries < 3; tries++)
        {
            Manager.SwitchBackupCdns();
            Manager.Restart();
            AwaitEnd();
        }
        Assert.Equal(("return 1", "100"), (Encoding.UTF8.GetString(Read(Script)), InstalledVersion));

        static byte[] Naming(byte[] version, params string[] servers)
        {
            var offer = XElement.Load(new MemoryStream(version));
            offer.Add(servers.Select(url => new XElement("notice", new XElement("message", url))));
            return Encoding.UTF8.GetBytes(offer.ToString());
        }
    }

    /// <summary>
    /// The version file states a size of int.MaxValue for the list. The single recorded request is
    /// the one for the version file, so the refusal comes before the list is asked for.
    /// </summary>
    [Fact]
    public void A_file_list_over_the_size_limit_is_not_downloaded()
    {
        Install();
        Offer(NewWorld);
        EditVersionFile(version => version.Element("VersionBase")!.SetElementValue("mapFileSize", int.MaxValue));
        Assert.Equal(Codes.RET_FAIL_DOWNLOAD_MAP_FILE, Update());
        Assert.Single(_server.Ranges);
    }

    [Fact]
    public void Self_signed_certificates_are_rejected()
    {
        Install();
        Offer(NewWorld);
        var request = new CertificateRequest("CN=127.0.0.1", _publisherKey, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        // The certificate names the address that is called and is valid from yesterday until
        // tomorrow, which leaves the missing trusted issuer as the reason to refuse it.
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var address = $"https://{listener.LocalEndpoint}/ResourceVersion.xml";
        File.WriteAllText(AppPaths.PackagedAssets + "/CDNSever.info", address);
        // Shows that the client did reach the listener, so that the failure is not just a missing
        // connection. Counted with Interlocked because the listener runs on another thread.
        var visits = 0;
        _ = Task.Run(async () =>
        {
            while (true)
            {
                using var client = await listener.AcceptTcpClientAsync();
                Interlocked.Increment(ref visits);
                await AnswerOverTls(client, certificate, _server.Files["ResourceVersion.xml"]);
            }
        }, TestContext.Current.CancellationToken);

        Assert.Equal(Codes.RET_FAIL_DOWNLOAD_RES_XML, Update());
        Assert.NotEqual(0, visits);
        Assert.Contains("certificate", _reason);
        Assert.Equal("100", InstalledVersion);
        Assert.Equal(OldWorld[Script], Read(Script));

        // The certificate was the only obstacle: a client that skips the check gets the file.
        using var careless = new HttpClient(new HttpClientHandler
        {
            UseProxy = false,
            ServerCertificateCustomValidationCallback = (_, _, _, _) => true
        });
        using var answer = careless.Send(new(HttpMethod.Get, address), TestContext.Current.CancellationToken);
        Assert.Equal(_server.Files["ResourceVersion.xml"].Length, answer.Content.Headers.ContentLength);
    }

    /// <summary>
    /// Reads the request up to the empty line that ends its headers, or to the end of the stream,
    /// and ignores what was asked for. The reader is not disposed, since that would close the
    /// stream before the answer is written.
    /// </summary>
    private static async Task Answer(Stream stream, byte[] body)
    {
        var request = new StreamReader(stream);
        while (await request.ReadLineAsync() is { Length: > 0 }) { }
        await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n"));
        await stream.WriteAsync(body);
    }

    /// <summary>
    /// The refused handshake is an expected end here. If its exception got out, it would end the
    /// accept loop, and the second client, which skips the check, would get no answer.
    /// </summary>
    private static async Task AnswerOverTls(TcpClient client, X509Certificate2 certificate, byte[] body)
    {
        try
        {
            await using var stream = new SslStream(client.GetStream());
            await stream.AuthenticateAsServerAsync(certificate);
            await Answer(stream, body);
        }
        // A client that refuses the certificate hangs up.
        catch (Exception e) when (e is AuthenticationException or IOException) { }
    }
}
