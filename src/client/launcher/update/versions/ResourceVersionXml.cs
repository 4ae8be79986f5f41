using System.Xml.Linq;
using Tarsel.Xml;

namespace Tamsik.Update.Xml;

/// <summary>What the content server says about its newest version: to everybody, and to those who test the next one.</summary>
public sealed class ResourceVersionXml
{
    public DataModel NormalFollow { get; private set; } = new();
    public DataModel TestFollow { get; private set; } = new();

    /// <summary>Devices that test.</summary>
    public string[] WhiteCode { get; private set; } = [];

    /// <summary>Program versions that test, each with ":true" behind it.</summary>
    public string[] WhiteUsers { get; private set; } = [];

    /// <summary>Other addresses of the content server, the first being the one that the file itself uses.</summary>
    public string[] Servers { get; private set; } = [];

    /// <summary>False when the file is missing or broken.</summary>
    public bool parseResouceVersionXml(string path)
    {
        if (TarselXmlUtils.LoadXml(path) is not { } root)
            return false;
        var test = root.Element("test_tag");
        var client = root.Element("CodeVersion_last");
        NormalFollow = DataModel.Read(root, client?.Element("Version"), client?.Element("url"), client?.Element("size"), client?.Element("md5"));
        TestFollow = DataModel.Read(test, test?.Element("app_current_version"), test?.Element("app_update_url"), test?.Element("test_size"), test?.Element("test_md5"));
        WhiteCode = Texts(test?.Element("legal_client_machine_list")?.Elements("legal_client_machine"));
        WhiteUsers = Texts(test?.Element("legal_client_user_list")?.Elements("legal_client_user"));
        Servers = Texts(root.Elements("notice").Elements("message"));
        return true;
    }

    private static string[] Texts(IEnumerable<XElement>? elements) => [.. (elements ?? []).Select(element => element.Value.Trim())];
}
