using System.Xml.Linq;
using Common;
using Mirad;
using Tarsel.Xml;

namespace Tamsik.Update.Xml;

/// <summary>What this installation notes about itself. The launcher changes single texts of the file and leaves the others as they are.</summary>
public sealed class LocalVersionXml
{
    private XElement? _root;
    private string _path = "";

    /// <summary>Where the content server tells its newest version.</summary>
    public string ResourceVersionUrl => Text("version_url");

    public string BaseResVersion => Text("local_base_res_version");
    public string PatchResVersion => Text("local_patch_res_version");
    public string LocalAppVersion => Text("local_app_version");

    /// <summary>Whether the package was unpacked to the end.</summary>
    public bool HasCopy => Text("hasCopy").Equals("true", StringComparison.OrdinalIgnoreCase);

    public bool EnableDownload => Text("enableDownload") != "false";
    public string LanguangeType => Text("LanguageType");

    /// <summary>The number of the edition, which has a background of its own.</summary>
    public int DerOdodiVer => int.TryParse(Text("DerOdodiVer"), out var edition) ? edition : 0;

    /// <summary>False when the file is missing or broken.</summary>
    public bool parseLocalVersionXml(string path)
    {
        (_path, _root) = (path, TarselXmlUtils.LoadXml(path));
        return _root is not null;
    }

    /// <summary>Writes what is not empty into the file. False when it could not be written.</summary>
    public bool save(string baseVersion, string patchVersion, string hasCopy, string appVersion)
    {
        Set("local_base_res_version", baseVersion);
        Set("local_patch_res_version", patchVersion);
        Set("hasCopy", hasCopy);
        Set("local_app_version", appVersion);
        return Write();
    }

    public bool saveLanguage(string language)
    {
        Set("LanguageType", language);
        return Write();
    }

    private string Text(string element) => TarselXmlUtils.Parse(_root, "local_info/" + element);

    private void Set(string element, string value)
    {
        if (value.Length > 0)
            TarselXmlUtils.Set(_root, "local_info/" + element, value);
    }

    private bool Write()
    {
        try
        {
            return TarselXmlUtils.SaveXml(_path, _root);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.LaunchLog, e);
            return false;
        }
    }
}
