using Mirad;
using Tamsik.Update.Manager;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>What the flows hand on to each other. It outlives a run, so that a second try starts from what the first one found.</summary>
/// <param name="storePath">The data folder, which the game reads first.</param>
/// <param name="appPath">The assets that came with the game.</param>
/// <param name="appVersion">Of the program.</param>
public sealed class UpdateState(string storePath, string appPath, string appVersion)
{
    public const string VersionFile = "LocalVersion.xml";

    /// <summary>Its first line is the address at which the content server tells its newest version.</summary>
    public const string AddressFile = "CDNSever.info";

    /// <summary>The list of the files that are installed.</summary>
    public const string MapFile = "LocalMap.map";

    public string StorePath => storePath;
    public string AppPath => appPath;
    public string AppVersion => appVersion;

    public PlatformType Platform { get; init; } = PlatformType.Windows;

    /// <summary>Where the expansion package belongs; empty for a game that came whole.</summary>
    public string ObbFilePath { get; init; } = "";

    /// <summary>The kind of processor, as the folders of libraries are named.</summary>
    public string CpuABI { get; init; } = "";

    /// <summary>By which the content server knows the devices that test.</summary>
    public string DeviceId { get; init; } = "";

    public bool HasExpansion => ObbFilePath.Length > 0;

    public WaitingUpdate Waiting { get; } = new(storePath);

    public string LocalXmlPath => $"{storePath}/{VersionFile}";

    public string LocalMapPath => $"{storePath}/{MapFile}";

    public LocalVersionXml? LocalXml { get; set; }

    /// <summary>The part of the content server's word that is meant for this player.</summary>
    public DataModel CurrentRemoteData { get; set; } = new();

    /// <summary>The server's word was protected on its way here, and so are the sums of everything that it lists.</summary>
    public bool IsRemoteTrusted { get; set; }

    /// <summary>All files that change.</summary>
    public List<MapFileData> UpdateList { get; set; } = [];

    /// <summary>Those of them that have to be fetched.</summary>
    public List<MapFileData> RepairList { get; set; } = [];

    /// <summary>Ends the run.</summary>
    public CancellationToken Abort { get; set; }

    /// <summary>Asks the player about a download of so many bytes.</summary>
    public Action<long>? DownloadNotice { get; set; }

    /// <summary>Hands over a new program.</summary>
    public Action<string>? ClientArrived { get; set; }

    /// <summary>Whether a file of the update is taken only with its signature.</summary>
    public bool NeedsSignature(MapFileData file) => !CodeSignature.IsSignature(file.ReletePath)
        && (CodeSignature.IsLibrary(file.ReletePath) || !IsRemoteTrusted && CodeSignature.IsCode(file.ReletePath));
}
