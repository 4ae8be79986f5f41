using Mirad;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>What the flows hand on to each other. It outlives a run, so that a second try starts from what the first one found.</summary>
public sealed class UpdateState(string storePath, string appPath, string appVersion)
{
    /// <summary>The data folder, which the game reads first.</summary>
    public string StorePath => storePath;

    /// <summary>The assets that came with the game.</summary>
    public string AppPath => appPath;

    /// <summary>Of the program.</summary>
    public string AppVersion => appVersion;

    /// <summary>Downloads wait here until all of them are there.</summary>
    public string WaitingPath => storePath + ".update";

    public string LocalXmlPath => storePath + "/LocalVersion.xml";

    /// <summary>The list of the files that are installed.</summary>
    public string LocalMapPath => storePath + "/LocalMap.map";

    public LocalVersionXml? LocalXml { get; set; }
    public ResourceVersionXml? RemoteXml { get; set; }

    /// <summary>The part of <see cref="RemoteXml"/> that is meant for this player.</summary>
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
    public Action<long>? DownloadNotice { get; init; }

    /// <summary>Where the list of a step's files waits.</summary>
    public string MapPathOf(VersionModel step) => $"{WaitingPath}/{step.Map_md5}.map";
}
