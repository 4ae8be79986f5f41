namespace Tamsik.Update.Xml;

/// <summary>A version that the server offers. Values that the server doesn't state are empty.</summary>
public sealed class DataModel
{
    /// <summary>Only used in the test section: "false" disables the test for everybody.</summary>
    public string ServerIp { get; set; } = "";

    public string ServerPort { get; set; } = "";
    public string LoginIp { get; set; } = "";
    public string LoginPort { get; set; } = "";

    /// <summary>The newest program: its address, size and checksum.</summary>
    public string AppVersion { get; set; } = "";
    public string ClientUrl { get; set; } = "";
    public string AppSize { get; set; } = "";
    public string AppMd5 { get; set; } = "";

    public string BigAppVersion { get; set; } = "";
    public string SmallAppVersion { get; set; } = "";
    public string ServerList { get; set; } = "";

    /// <summary>True if older programs can't be used any more.</summary>
    public bool EnableForceUpdate { get; set; } = true;

    /// <summary>Null if the server doesn't state it.</summary>
    public string[]? LanguageList { get; set; }

    /// <summary>The steps to the newest version, which is the last after sorting.</summary>
    public List<VersionModel> VersionModelBaseList { get; } = [];

    /// <summary>The first one is the expansion package.</summary>
    public List<VersionModel> VersionModelPatchList { get; } = [];

    public string ResVersion => VersionModelBaseList is [.., var newest] ? newest.ToVersion : "";

    public string PatchVersion => VersionModelPatchList is [.., var newest] ? newest.ToVersion : "";
}
