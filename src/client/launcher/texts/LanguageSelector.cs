using Common;
using Tamsik.Update;
using Tamsik.Update.Xml;

namespace Launcher;

/// <summary>Decides which language the game speaks: the player's choice, else the system's, as far as the content server offers it.</summary>
public static class LanguageSelector
{
    public const string DefaultLanguage = "EN_US";

    private const string PlayerTargetLanguageFlag = "TargetLanguage";

    private static readonly string[] PackagedLanguages = DefaultLanguages.AllLanguages.Split('@');

    /// <summary>What the content server offers; null while nobody knows.</summary>
    private static DataModel? m_xmlDataModel;

    /// <summary>All that the content server says, for <see cref="UseTestFlow"/>; null unless it was passed in.</summary>
    internal static ResourceVersionXml? m_resourceVersionXml { get; set; }

    public static string TargetLanguage { get; private set; } = DefaultLanguage;

    /// <summary>Files of the language have to be fetched or checked.</summary>
    public static bool IsUpdateLanguage { get; private set; }

    /// <summary>What the launcher itself speaks, before it knows what is on offer.</summary>
    public static string FirstLanguage =>
        StoredSettings.GetText(PlayerTargetLanguageFlag) is { Length: > 0 } chosen ? chosen : GetDefaultSystemLanguage();

    public static string GetDefaultSystemLanguage() => App.Language switch
    {
        SystemLanguage.Chinese or SystemLanguage.ChineseSimplified => "ZH_CN",
        SystemLanguage.ChineseTraditional => "ZH_TW",
        SystemLanguage.French => "EU_FR",
        SystemLanguage.German => "EU_GE",
        SystemLanguage.Indonesian => "IN_ID",
        SystemLanguage.Italian => "EU_IT",
        SystemLanguage.Polish => "EU_PL",
        SystemLanguage.Portuguese => "EU_PT",
        SystemLanguage.Russian => "EU_RU",
        SystemLanguage.Spanish => "EU_SP",
        SystemLanguage.Thai => "TH_TH",
        SystemLanguage.Turkish => "EU_TR",
        _ => DefaultLanguage,
    };

    /// <param name="dataModel">Without one, the package's languages are on offer.</param>
    public static void CheckLanguage(DataModel? dataModel)
    {
        (m_xmlDataModel, TargetLanguage, IsUpdateLanguage) = (dataModel, DefaultLanguage, false);
        if ((dataModel is null ? PackagedLanguages : dataModel.LanguageList) is { } offered) SelectLanguage(offered);
        // "Target language: ... Language download needed: ..."
        Launcher.LogToFile($"目标语言：{TargetLanguage}  是否需要下载语言：{IsUpdateLanguage}");
    }

    /// <summary>False only when the content server has switched its test off for everybody.</summary>
    public static bool UseTestFlow()
    {
        if (m_resourceVersionXml is not { } remote) return true;
        if (remote.WhiteUsers.Contains(LocalVersion.Instance.AppVerison + ":true")) Log.Info("whiteAppUser OK");
        return remote.TestFollow.ServerIp != "false";
    }

    /// <summary>Notes the language in the version file, where the game reads it, and as the player's choice.</summary>
    public static void SaveLanguageSetting()
    {
        if (m_xmlDataModel is { LanguageList: null }) return;
        // Until the server has told what it offers, only the package's languages are here. The player's choice waits for the next start then.
        if (m_xmlDataModel is null)
            CheckLanguage(null);
        else
            SetPlayerPrefLanguage(TargetLanguage);
        var version = new LocalVersionXml();
        version.parseLocalVersionXml($"{PathUtils.STREAMINGASSETS_PATH}/{VersionFileNames.Local}");
        version.saveLanguage(TargetLanguage);
        Launcher.LogToFile("保存的语言：" + TargetLanguage); // "Saved language"
    }

    /// <param name="targetLanguage">Such as EN_US.</param>
    public static void SetPlayerPrefLanguage(string targetLanguage)
    {
        StoredSettings.SetText(PlayerTargetLanguageFlag, targetLanguage);
        StoredSettings.Save();
    }

    /// <summary>The files of the chosen language cannot be had now. The choice waits for another start, and the game keeps its language.</summary>
    internal static void Postpone() => m_xmlDataModel = new();

    internal static void Forget() => (m_xmlDataModel, TargetLanguage, IsUpdateLanguage) = (null, DefaultLanguage, false);

    private static void SelectLanguage(string[] offered)
    {
        var chosen = StoredSettings.GetText(PlayerTargetLanguageFlag);
        // "Stored language" or "Chosen system language"
        Launcher.LogToFile(chosen.Length > 0 ? "获取的记录语言：" + chosen : "选择的系统语言：" + FirstLanguage);
        TargetLanguage = offered.Contains(FirstLanguage) ? FirstLanguage : DefaultLanguage;
        IsUpdateLanguage = chosen.Length > 0 ? LocalVersion.Instance.CurLanguageType != TargetLanguage : !PackagedLanguages.Contains(TargetLanguage);
    }
}
