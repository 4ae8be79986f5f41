using System.Xml.Linq;
using Tarsel.Xml;

namespace Mirad;

/// <summary>A version file, whose elements are found by a path of tags such as "ResourceVersion/loginSever/login_Ip". The first tag stands for the
/// root.</summary>
public abstract class VersionTree
{
    /// <summary>Empty if there is no such element.</summary>
    public static string Parse(XElement? dom, string domPath) => ParseDom(dom, domPath)?.Value ?? "";

    public static XElement? ParseDom(XElement? dom, string domPath) =>
        domPath.Length == 0 ? null : domPath.Split('/').Skip(1).Aggregate(dom, (element, tag) => element?.Element(tag));

    /// <summary>All elements with the path's last tag. Null if there is none.</summary>
    public static XElement[]? parseNodes(XElement? dom, string domPath) =>
        domPath.LastIndexOf('/') is > 0 and var last && ParseDom(dom, domPath[..last])?.Elements(domPath[(last + 1)..])
        .ToArray() is { Length: > 0 } nodes
            ? nodes
            : null;

    /// <summary>False if there is no such element; it isn't created.</summary>
    public static bool Set(XElement? dom, string domPath, string value) => TarselXmlUtils.Set(dom, domPath, value);

    /// <summary>Splits codes that are separated by "@". Null for an empty text.</summary>
    public static string[]? parseLanguage(XElement? dom, string domPath) =>
        Parse(dom, domPath) is { Length: > 0 } list ? list.Split('@', StringSplitOptions.TrimEntries) : null;

    /// <summary>The content servers that the file names, starting with the one in its own addresses.</summary>
    protected static string[] ServersIn(XElement? dom) =>
        [.. (parseNodes(dom, "ResourceVersion/notice") ?? []).Select(notice => Parse(notice, "notice/message").Trim())];
}
