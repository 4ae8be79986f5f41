using System.Text;
using System.Xml;
using System.Xml.Linq;
using Common;
using Mirad;
using Mirad.Engine;

namespace Tarsel.Xml;

/// <summary>Small XML documents whose texts are found by a path of tags, such as "local_info/LoadMode". The first tag stands for the root.</summary>
public static class TarselXmlUtils
{
    // A document type could make a small file unfold without end or read other files.
    private static readonly XmlReaderSettings Plain = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    /// <summary>The root of a file on disk or in the package. Null when there is none or, logged, when it is broken.</summary>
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

    /// <summary>Writes a whole document. Until it is complete the old one stays.</summary>
    public static bool SaveXml(string? filepath, XElement? root)
    {
        if (string.IsNullOrEmpty(filepath) || root is null) return false;
        FileUtils.CreateDirectory(filepath);
        var unfinished = filepath + ".new";
        File.WriteAllText(unfinished, $"<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n{root}");
        File.Move(unfinished, filepath, true);
        return true;
    }

    /// <summary>The text at a path; empty when there is nothing.</summary>
    public static string Parse(XElement? dom, string? domPath) => Find(dom, domPath)?.Value ?? "";

    /// <summary>Changes the text at a path. False when there is no such element: none is added.</summary>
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
