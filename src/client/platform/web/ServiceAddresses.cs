using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace Mirad;

/// <summary>
/// The addresses of this edition's web services. The package's Services.xml has them per group of areas, as in
/// <c>&lt;Services&gt;&lt;KR notice="…" point="…"/&gt;&lt;Default …/&gt;&lt;/Services&gt;</c>. The others are on the host that the version file
/// names for the server list. Progress events, reports and verification codes contain personal data and are only sent there over HTTPS.
/// An address is empty if neither file has it.
/// </summary>
public static class ServiceAddresses
{
    private const string ListPath = "/serverlist";
    private const int SecurePort = 443, PointPort = 40001;

    public static string ServerList => Find("serverlist", "");
    public static string Notice => Find("notice", "/notice/");
    public static string Verification => Find("auth", "/auth/", IsListSecure ? 0 : SecurePort);
    public static string Points => Find("point", "/point", PointPort);
    public static string Reports => Find("report", "/areas_log_report__.php", SecurePort);

    private static bool IsListSecure => GameResourceVersion.Instance.ServerListUrl.StartsWith("https:", StringComparison.OrdinalIgnoreCase);

    private static string Find(string service, string fallbackPath, int securePort = 0)
    {
        var path = ResourcesUtils.InPackage("Services.xml");
        var edition = FileUtils.Exist(path) ? TarselXmlUtils.LoadXml(path) : null;
        var area = GameLocalVersion.Instance.CurArea.ToString();
        if ((Named(edition?.Element(area), service) ?? Named(edition?.Element("Default"), service)) is { } named)
            return named;
        var list = GameResourceVersion.Instance.ServerListUrl.TrimEnd('/');
        if (securePort > 0)
            return Uri.TryCreate(list, UriKind.Absolute, out var address)
                ? new UriBuilder("https", address.Host, securePort, fallbackPath).Uri.AbsoluteUri : "";
        if (list.EndsWith(ListPath, StringComparison.Ordinal)) list = list[..^ListPath.Length];
        return list.Length > 0 ? list + fallbackPath : "";
    }

    private static string? Named(XElement? group, string service) => group?.Attribute(service)?.Value;
}
