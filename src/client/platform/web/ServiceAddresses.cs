using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace Mirad;

/// <summary>
/// The web services of this edition. The package's Services.xml names them for each group of areas, as in
/// <c>&lt;Services&gt;&lt;KR notice="…" point="…"/&gt;&lt;Default …/&gt;&lt;/Services&gt;</c>. One that it does not name lies beside the list of
/// servers in the version file. An address is empty when neither tells.
/// </summary>
public static class ServiceAddresses
{
    private const string ListPath = "/serverlist";

    public static string ServerList => Find("serverlist", "");
    public static string Notice => Find("notice", "/notice/");
    public static string Verification => Find("auth", "/auth/");
    public static string Points => Find("point", "/point");
    public static string Reports => Find("report", "/areas_log_report__.php");

    private static string Find(string service, string besideTheList)
    {
        var path = ResourcesUtils.InPackage("Services.xml");
        var edition = FileUtils.Exist(path) ? TarselXmlUtils.LoadXml(path) : null;
        var area = GameLocalVersion.Instance.CurArea.ToString();
        if ((Named(edition?.Element(area), service) ?? Named(edition?.Element("Default"), service)) is { } named)
            return named;
        var list = GameResourceVersion.Instance.ServerListUrl.TrimEnd('/');
        if (list.EndsWith(ListPath, StringComparison.Ordinal))
            list = list[..^ListPath.Length];
        return list.Length > 0 ? list + besideTheList : "";
    }

    private static string? Named(XElement? group, string service) => group?.Attribute(service)?.Value;
}
