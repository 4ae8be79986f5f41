using System.Text;
using System.Xml;
using System.Xml.Linq;
using Common;
using Mirad;
using Mirad.Engine;

namespace Tarsel.Xml;

/// <summary>Small XML documents, accessed by paths such as "local_info/LoadMode". The first part is the root.</summary>
public static class TarselXmlUtils
{
    // A DTD could expand a small file without limit or read other files.
    private static readonly XmlReaderSettings Plain = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    /// <summary>The root of a file on disk or in the package. Null if there is none, or if it is invalid, which is logged.</summary>
    public static XElement? LoadXml(string? filepath)
    {
        if (string.IsNullOrEmpty(filepath) || !FileUtils.Exist(filepath)) return null;
        try
        {
            using var stream = FileUtils.OpenFileStream(filepath) ?? throw new IOException("The file cannot be opened.");
            using var reader = new StreamReader(stream, Encoding.UTF8);
            return Read(reader);
        }
        catch (Exception e) when (e is IOException or XmlException or InvalidDataException)
        {
            Log.Error($"load xml failed! path:{filepath}, exception:{e}");
            return null;
        }
    }

    public static XElement? LoadXmlContent(string? content)
    {
        if (string.IsNullOrEmpty(content)) return null;
        try
        {
            return Read(new StringReader(content));
        }
        catch (XmlException e)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "load xml content failed! path:{0}, exception:{1}", content, e);
            return null;
        }
    }

    /// <summary>Writes a document; an existing file is replaced only after it was written completely.</summary>
    public static bool SaveXml(string? filepath, XElement? root)
    {
        if (string.IsNullOrEmpty(filepath) || root is null) return false;
        FileUtils.CreateDirectory(filepath);
        var unfinished = filepath + ".new";
        File.WriteAllText(unfinished, $"<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n{root}");
        File.Move(unfinished, filepath, true);
        return true;
    }

    /// <summary>The text at a path; empty if there is none.</summary>
    public static string Parse(XElement? dom, string? domPath) => Find(dom, domPath)?.Value ?? "";

    /// <summary>Sets the text at a path. False if the element doesn't exist; it isn't created.</summary>
    public static bool Set(XElement? dom, string? domPath, string value)
    {
        if (Find(dom, domPath) is not { } element) return false;
        element.Value = value;
        return true;
    }

    private static XElement? Find(XElement? dom, string? domPath) =>
        string.IsNullOrEmpty(domPath) ? null : domPath.Split('/').Skip(1).Aggregate(dom, (element, tag) => element?.Element(tag));

    private static XElement? Read(TextReader text)
    {
        using var reader = XmlReader.Create(text, Plain);
        return XDocument.Load(reader).Root;
    }
}
