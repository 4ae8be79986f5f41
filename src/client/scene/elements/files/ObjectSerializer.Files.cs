using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace MapElement;

// Loads a tree from its file, and caches files.
public sealed partial class ObjectSerializer
{
    private static readonly Dictionary<string, XElement> m_cachedXmls = [];
    // The path of the last file.
    private static string? m_xmlPath;
    private static XElement? m_xmlParser;

    /// <summary>Null when the file is missing; also null, with an error in the log, when it is invalid.</summary>
    public static GameObject? DeserializeTree(string? aPath)
    {
        if (string.IsNullOrEmpty(aPath)) return null;
        m_xmlPath = aPath;
        m_xmlParser = m_cachedXmls.GetValueOrDefault(aPath) ?? LoadXML(aPath);
        try
        {
            return DeserializeGameObject(m_xmlParser, null);
        }
        catch (Exception e)
        {
            // Otherwise the damaged document would be reused even after the file was repaired.
            m_xmlParser = null;
            ULogFile.sharedInstance.LogError("Deserialize file: {0} failed!{1}", aPath, e);
            return null;
        }
    }

    public static XElement? LoadXML(string xmlPath) => TarselXmlUtils.LoadXml(xmlPath);

    /// <summary>Caches the document of the last tree, for maps that are entered often.</summary>
    public static void CachedCurXML(bool cache)
    {
        if (cache && m_xmlPath != null && m_xmlParser != null) m_cachedXmls.TryAdd(m_xmlPath, m_xmlParser);
        (m_xmlPath, m_xmlParser) = (null, null);
    }
}
