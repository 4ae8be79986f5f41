namespace Tamsik.Update.Xml;

/// <summary>A version on offer. What the server does not tell is empty.</summary>
public sealed class DataModel
{
    /// <summary>Only of the test: "false" switches it off for everybody.</summary>
    public string ServerIp { get; set; } = "";

    public string ServerPort { get; set; } = "";
    public string LoginIp { get; set; } = "";
    public string LoginPort { get; set; } = "";

    /// <summary>The newest program: where it is to be had, its size and its sum.</summary>
    public string AppVersion { get; set; } = "";
    public string ClientUrl { get; set; } = "";
    public string AppSize { get; set; } = "";
    public string AppMd5 { get; set; } = "";

    public string BigAppVersion { get; set; } = "";
    public string SmallAppVersion { get; set; } = "";
    public string ServerList { get; set; } = "";

    /// <summary>Nobody may play with an older program.</summary>
    public bool EnableForceUpdate { get; set; } = true;

    /// <summary>Null when the server does not tell.</summary>
    public string[]? LanguageList { get; set; }

    /// <summary>The steps to the newest version, which comes last once they are sorted.</summary>
    public List<VersionModel> VersionModelBaseList { get; } = [];

    /// <summary>The first one is the expansion package.</summary>
    public List<VersionModel> VersionModelPatchList { get; } = [];

    public string ResVersion => VersionModelBaseList is [.., var newest] ? newest.ToVersion : "";

    public string PatchVersion => VersionModelPatchList is [.., var newest] ? newest.ToVersion : "";
}
