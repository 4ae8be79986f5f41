using System.Text;
using System.Xml.Linq;

namespace Mirad.Sample;

internal static class XmlText
{
    /// <summary>The same bytes on every system, so that players don't fetch unchanged files when a team changes its machine.</summary>
    public static byte[] Bytes(XElement root) =>
        Encoding.UTF8.GetBytes($"<?xml version=\"1.0\" encoding=\"utf-8\"?>\n{root}\n".ReplaceLineEndings("\n"));
}
