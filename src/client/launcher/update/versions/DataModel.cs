using System.Xml.Linq;
using Mirad;

namespace Tamsik.Update.Xml;

/// <summary>A version on offer.</summary>
public sealed class DataModel
{
    /// <summary>"false" switches the test off for everybody.</summary>
    public string ServerIp { get; private init; } = "";

    /// <summary>The newest program, and where it is to be had.</summary>
    public string AppVersion { get; private init; } = "";
    public string ClientUrl { get; private init; } = "";
    public long AppSize { get; private init; }

    /// <summary>Empty when the server does not tell.</summary>
    public string AppMd5 { get; private init; } = "";

    /// <summary>Nobody may play with an older program.</summary>
    public bool EnableForceUpdate { get; private init; } = true;

    /// <summary>Null when the server does not tell.</summary>
    public string[]? LanguageList { get; private init; }

    /// <summary>The steps to the newest version, which comes last.</summary>
    public VersionModel[] VersionModelBaseList { get; private init; } = [];

    /// <summary>The first one is the expansion package.</summary>
    public VersionModel[] VersionModelPatchList { get; private init; } = [];

    /// <summary>The newest version of the resources; empty when none is on offer.</summary>
    public string ResVersion => VersionModelBaseList is [.., var newest] ? newest.ToVersion : "";

    internal static DataModel Read(XElement? section, XElement? appVersion, XElement? clientUrl, XElement? appSize, XElement? appMd5) => new()
    {
        ServerIp = section?.Element("get_client_ip_server_ip")?.Value ?? "",
        AppVersion = appVersion?.Value ?? "",
        ClientUrl = VersionModel.Address(clientUrl),
        AppSize = VersionModel.Size(appSize),
        AppMd5 = appMd5?.Value ?? "",
        EnableForceUpdate = !bool.TryParse(section?.Element("ForceUpdate")?.Value, out var isForced) || isForced,
        LanguageList = section?.Element("languageList")?.Value is { Length: > 0 } list ? list.Split('@', StringSplitOptions.TrimEntries) : null,
        VersionModelBaseList = Steps(section, "VersionBase"),
        VersionModelPatchList = Steps(section, "VersionPatch"),
    };

    private static VersionModel[] Steps(XElement? section, string name) =>
        [.. (section?.Elements(name) ?? []).Select(VersionModel.Read).OrderBy(step => step.ToVersion, Comparer<string>.Create(Versions.Compare))];
}
