using System.Xml.Linq;

namespace Mirad.Sample;

/// <summary>What the client knows of its own version and of the place where newer ones lie.</summary>
public static class VersionFiles
{
    /// <param name="Version">Of the resources: a whole number of three digits, since parts of the client compare it as text.</param>
    /// <param name="Language">One of the columns of texts.csv.</param>
    /// <param name="ContentServer">Its address, such as http://127.0.0.1:8080.</param>
    /// <param name="LoginHost">Of the login server, by name or number.</param>
    /// <param name="InBundles">Whether models, sounds and maps come in bundles with a catalogue, and not as packaged resources.</param>
    public sealed record Settings(int Version = 100, string Language = "EN_US", string ContentServer = "http://127.0.0.1:8080", int LoginPort = 0,
        bool InBundles = false,
        string LoginHost = "127.0.0.1")
    {
        /// <summary>Assets whose bundles the package lacks, so that the game downloads them while it runs.</summary>
        public string[] LeftOut { get; init; } = [];

        /// <summary>A private key in PEM, with which updates are signed; null for none.</summary>
        public string? Key { get; init; }

        public int LoadMode => !InBundles ? 0 : LeftOut.Length == 0 ? 1 : 2;
    }

    public static void AddTo(FileSet files, Settings settings)
    {
        files.Add("LocalVersion.xml", XmlText.Bytes(new XElement("local_info",
            new XElement("version_url", $"{settings.ContentServer}/ResourceVersion.xml"),
            new XElement("CDNServer", settings.ContentServer),
            new XElement("local_base_res_version", settings.Version),
            new XElement("local_patch_res_version", settings.Version),
            new XElement("local_app_version", "1.0.0"),
            new XElement("platform_fid", "sample"),
            new XElement("fgi", "sample"),
            new XElement("hasCopy", "false"),
            new XElement("developer", "sample"),
            new XElement("enableDownload", "true"),
            new XElement("download_patch_level", 20),
            new XElement("LanguageType", settings.Language),
            new XElement("AreaType", 3),
            new XElement("LoadMode", settings.LoadMode),
            new XElement("DerOdodiVer", 0),
            new XElement("UseDecompress", "false"),
            new XElement("IsOBBPackage", "false"))));
        files.Add("CDNSever.info", System.Text.Encoding.UTF8.GetBytes($"{settings.ContentServer}/ResourceVersion.xml\n"));
        files.Add("ResourceVersion.xml", Remote(settings, null));
        if (settings.Key != null) files.Add("CodeKey.pem", Signature.PublicKey(settings.Key));
    }

    /// <summary>The newest version as the content server tells it.</summary>
    /// <param name="update">The list of the files and their pack, below the server's address; null when there is nothing to fetch.</param>
    public static byte[] Remote(Settings settings, (string Map, byte[] MapBytes, string Pack, byte[] PackBytes)? update) =>
        XmlText.Bytes(new XElement("ResourceVersion",
        new XElement("net_protocol_version", 824),
        new XElement("game_notice_title", "false"),
        new XElement("languageList", "ZH_CN@EN_US"),
        new XElement("serverListURL", $"{settings.ContentServer}/serverlist"),
        new XElement("ForceUpdate", "false"),
        new XElement("loginSever", new XElement("login_Ip", settings.LoginHost), new XElement("login_Port", settings.LoginPort)),
        new XElement("CodeVersion_last", new XElement("Version", "1.0.0"), new XElement("url", ""), new XElement("size", 0)),
        new XElement("test_tag", new XElement("get_client_ip_server_ip", "false"), new XElement("get_client_ip_server_port", "false")),
        update is var (map, mapBytes, pack, packBytes)
            ? new XElement("VersionBase",
                new XElement("FromVersion", 0),
                new XElement("ToVersion", settings.Version),
                new XElement("PatchFile", $"{settings.ContentServer}/{pack}"),
                new XElement("PatchFileMD5", MapFile.Sum(packBytes)),
                new XElement("FileSize", packBytes.Length),
                new XElement("mapFile", $"{settings.ContentServer}/{map}"),
                new XElement("mapFileMD5", MapFile.Sum(mapBytes)),
                new XElement("mapFileSize", mapBytes.Length))
            : null));
}
