using System.Xml.Linq;

namespace Mirad.Sample;

/// <summary>The client's version, and the server that it gets updates from.</summary>
public static class VersionFiles
{
    /// <param name="Version">The resource version. It needs three digits, because parts of the client compare it as text.</param>
    /// <param name="Language">One of the columns of texts.csv.</param>
    /// <param name="ContentServer">The URL, such as http://127.0.0.1:8080.</param>
    /// <param name="LoginHost">Host name or IP address of the login server.</param>
    /// <param name="InBundles">True if models, sounds and maps are in bundles with a catalogue instead of packaged resources.</param>
    public sealed record Settings(int Version = 100, string Language = "EN_US", string ContentServer = "http://127.0.0.1:8080", int LoginPort = 0,
        bool InBundles = false,
        string LoginHost = "127.0.0.1")
    {
        /// <summary>Assets whose bundles aren't in the package; the game downloads them while it runs.</summary>
        public string[] LeftOut { get; init; } = [];

        /// <summary>The private key that signs updates, in PEM; null for unsigned updates.</summary>
        public string? Key { get; init; }

        /// <summary>Names the folder of each player's files; empty for the usual one.</summary>
        public string Game { get; init; } = "";

        /// <summary>The languages on offer, separated by "@".</summary>
        public string Languages { get; init; } = "EN_US@ZH_CN";

        public int LoadMode => !InBundles ? 0 : LeftOut.Length == 0 ? 1 : 2;

        /// <summary>Offers the columns of texts.csv. Without English, the first one is for players whose language is missing.</summary>
        public Settings WithLanguagesOf(SourceFolder sources)
        {
            var languages = TextTable.FromCsv(sources.Layers("texts.csv")).Select(texts => texts.Language).ToList();
            return this with
            {
                Languages = string.Join('@', languages),
                Language = languages.Contains(Language) ? Language : languages.FirstOrDefault(Language),
            };
        }
    }

    public static void AddTo(FileSet files, Settings settings)
    {
        files.Add("LocalVersion.xml", XmlText.Bytes(new XElement("local_info",
            new XElement("game", settings.Game),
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

    /// <summary>The newest version, as published on the content server.</summary>
    /// <param name="update">Paths of the file list and the pack on the server; null if there is no update.</param>
    public static byte[] Remote(Settings settings, (string Map, byte[] MapBytes, string Pack, byte[] PackBytes)? update) =>
        XmlText.Bytes(new XElement("ResourceVersion",
        new XElement("net_protocol_version", 824),
        new XElement("game_notice_title", "false"),
        new XElement("languageList", settings.Languages),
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
