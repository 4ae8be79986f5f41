using System.Xml.Linq;
using Mirad;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using Tarsel.Xml;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Xml;

/// <summary>The version file of this installation. The launcher changes single values and keeps the others.</summary>
public sealed class LocalVersionXml : VersionTree
{
    private const string _TAG = "LocalVersion ", Root = "local_info/";

    private XElement? _dom;
    private string _path = "";

    /// <summary>The address of the content server's version file.</summary>
    public string ResourceVersionUrl { get; set; } = "";

    public string BaseResVersion { get; set; } = "";
    public string PatchResVersion { get; set; } = "";
    public string LocalAppVersion { get; set; } = "";
    public string Fid { get; set; } = "";
    public string Fgi { get; set; } = "";

    /// <summary>"true" after the package was unpacked completely.</summary>
    public string HasCopy { get; set; } = "";

    /// <summary>Above 1 the package is incomplete, and the game downloads the rest while it runs.</summary>
    public int LoadMode { get; set; }

    /// <summary>The number of the edition, which selects its background.</summary>
    public int DerOdodiVer { get; set; }

    /// <summary>0 if the file names the language by its code.</summary>
    public int LanguangeType { get; set; }

    public string Developer { get; set; } = "";

    /// <summary>Only "false" disables updates.</summary>
    public string EnableDownload { get; set; } = "";

    public int parseLocalVersionXml(string path)
    {
        UpdateLog.INFO_LOG($"{_TAG}parseLocalVersionXml(string path):  {path}");
        if (TarselXmlUtils.LoadXml(path) is not { } dom)
        {
            UpdateLog.ERROR_LOG($"{_TAG}File not exist or invalid: {path}");
            return RET_FAIL_PARSE_LOCAL_XML_FILE;
        }
        (_dom, _path) = (dom, path);
        parse(dom);
        return RET_SUCCESS;
    }

    /// <summary>Writes all values that aren't empty back to the file.</summary>
    public int save(string baseVersion, string patchVersion, string hasCopy, string appVersion)
    {
        UpdateLog.INFO_LOG(_TAG + "save()");
        var before = (BaseResVersion, PatchResVersion, HasCopy, LocalAppVersion);
        BaseResVersion = Change("local_base_res_version", BaseResVersion, baseVersion);
        PatchResVersion = Change("local_patch_res_version", PatchResVersion, patchVersion);
        HasCopy = Change("hasCopy", HasCopy, hasCopy);
        LocalAppVersion = Change("local_app_version", LocalAppVersion, appVersion);
        if (before != (BaseResVersion, PatchResVersion, HasCopy, LocalAppVersion)) return Write();
        UpdateLog.DEBUG_LOG("没有改动，不保存localversion.xml"); // "No changes, localversion.xml is not saved"
        return RET_SUCCESS;
    }

    public void saveLanguage(string language)
    {
        if (Parse(_dom, Root + "LanguageType") != language && Set(_dom, Root + "LanguageType", language)) Write();
    }

    private void parse(XElement dom)
    {
        ResourceVersionUrl = Text("version_url");
        BaseResVersion = Text("local_base_res_version");
        PatchResVersion = Text("local_patch_res_version");
        LocalAppVersion = Text("local_app_version");
        Fid = Text("platform_fid");
        Fgi = Text("fgi");
        HasCopy = Text("hasCopy");
        Developer = Text("developer");
        EnableDownload = Text("enableDownload");
        LanguangeType = BaseFlow.ParseInt(Text("LanguageType"));
        LoadMode = BaseFlow.ParseInt(Text("LoadMode"));
        DerOdodiVer = BaseFlow.ParseInt(Text("DerOdodiVer"));

        string Text(string element) => Parse(dom, Root + element);
    }

    private string Change(string element, string current, string value)
    {
        if (value.Length == 0) return current;
        Set(_dom, Root + element, value);
        return value;
    }

    private int Write()
    {
        try
        {
            return TarselXmlUtils.SaveXml(_path, _dom) ? RET_SUCCESS : RET_FAIL_SAVE_LOCAL_XML_FILE;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            UpdateLog.Caught(_TAG, e);
            return RET_FAIL_SAVE_LOCAL_XML_FILE;
        }
    }
}
