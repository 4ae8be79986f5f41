using System.Xml.Linq;
using Mirad;

namespace Tamsik.Update.Xml;

/// <summary>A version on offer.</summary>
public sealed class DataModel
{
    /// <summary>"false" switches the test off for everybody.</summary>
    public string ServerIp { get; private init; } = "";

    /// <summary>The newest program, and the page that has it.</summary>
    public string AppVersion { get; private init; } = "";
    public string ClientUrl { get; private init; } = "";

    /// <summary>Nobody may play with an older program.</summary>
    public bool EnableForceUpdate { get; private init; } = true;

    /// <summary>Null when the server does not tell.</summary>
    public string[]? LanguageList { get; private init; }

    /// <summary>The steps to the newest version, which comes last.</summary>
    public VersionModel[] VersionModelBaseList { get; private init; } = [];

    /// <summary>The newest version of the resources; empty when none is on offer.</summary>
    public string ResVersion => VersionModelBaseList is [.., var newest] ? newest.ToVersion : "";

    internal static DataModel Read(XElement? section, XElement? appVersion, XElement? clientUrl) => new()
    {
        ServerIp = section?.Element("get_client_ip_server_ip")?.Value ?? "",
        AppVersion = appVersion?.Value ?? "",
        ClientUrl = clientUrl?.Value ?? "",
        EnableForceUpdate = !bool.TryParse(section?.Element("ForceUpdate")?.Value, out var isForced) || isForced,
        LanguageList = section?.Element("languageList")?.Value is { Length: > 0 } list ? list.Split('@', StringSplitOptions.TrimEntries) : null,
        VersionModelBaseList = [.. (section?.Elements("VersionBase") ?? []).Select(VersionModel.Read).Order(Comparer<VersionModel>.Create((a, b) => Versions.Compare(a.ToVersion, b.ToVersion)))],
    };
}
