using System.Text;
using System.Xml.Linq;

namespace Mirad.Sample;

internal static class XmlText
{
    /// <summary>Gives the same bytes on every system, so that a build on another machine causes no downloads.</summary>
    public static byte[] Bytes(XElement root) =>
        Encoding.UTF8.GetBytes($"<?xml version=\"1.0\" encoding=\"utf-8\"?>\n{root}\n".ReplaceLineEndings("\n"));
}
