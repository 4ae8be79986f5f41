using Common;
using Tamsik.Update;
using Tamsik.Update.Xml;

namespace Launcher;

/// <summary>Selects the game's language: the player's choice or else the system's, if the content server offers it.</summary>
public static class LanguageSelector
{
    public const string DefaultLanguage = "EN_US";

    private const string PlayerTargetLanguageFlag = "TargetLanguage";

    private static readonly string[] PackagedLanguages = DefaultLanguages.AllLanguages.Split('@');

    /// <summary>The languages that the content server offers; null while unknown.</summary>
    private static DataModel? m_xmlDataModel;

    /// <summary>The content server's version file, for <see cref="UseTestFlow"/>; null unless it was passed in.</summary>
    internal static ResourceVersionXml? m_resourceVersionXml { get; set; }

    public static string TargetLanguage { get; private set; } = DefaultLanguage;

    /// <summary>True if files of the language have to be downloaded or checked.</summary>
    public static bool IsUpdateLanguage { get; private set; }

    /// <summary>The launcher's own language, before the languages on offer are known.</summary>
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

    /// <param name="dataModel">Null to choose among the packaged languages.</param>
    public static void CheckLanguage(DataModel? dataModel)
    {
        (m_xmlDataModel, TargetLanguage, IsUpdateLanguage) = (dataModel, DefaultLanguage, false);
        if ((dataModel is null ? PackagedLanguages : dataModel.LanguageList) is { } offered)
            SelectLanguage(offered);
        // The game keeps its language then, whose files have to be updated too.
        else if (LocalVersion.Instance.CurLanguageType is { Length: > 0 } installed) TargetLanguage = installed;
        // "Target language: ... Language download needed: ..."
        Launcher.LogToFile($"目标语言：{TargetLanguage}  是否需要下载语言：{IsUpdateLanguage}");
    }

    /// <summary>False only if the content server has disabled its test for everybody.</summary>
    public static bool UseTestFlow()
    {
        if (m_resourceVersionXml is not { } remote) return true;
        if (remote.WhiteUsers.Contains(LocalVersion.Instance.AppVerison + ":true")) Log.Info("whiteAppUser OK");
        return remote.TestFollow.ServerIp != "false";
    }

    /// <summary>Saves the language to the version file, where the game reads it, and as the player's choice.</summary>
    public static void SaveLanguageSetting()
    {
        if (m_xmlDataModel is { LanguageList: null }) return;
        // While the server's languages are unknown, only packaged ones are available. The player's choice then applies at the next start.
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

    /// <summary>Keeps the current language, since the files of the chosen one are unavailable. The next start tries again.</summary>
    internal static void Postpone() => m_xmlDataModel = new();

    internal static void Reset() => (m_xmlDataModel, TargetLanguage, IsUpdateLanguage) = (null, DefaultLanguage, false);

    private static void SelectLanguage(string[] offered)
    {
        var chosen = StoredSettings.GetText(PlayerTargetLanguageFlag);
        // "Stored language" or "Chosen system language"
        Launcher.LogToFile(chosen.Length > 0 ? "获取的记录语言：" + chosen : "选择的系统语言：" + FirstLanguage);
        TargetLanguage = offered.Contains(FirstLanguage) ? FirstLanguage : DefaultLanguage;
        IsUpdateLanguage = chosen.Length > 0 ? LocalVersion.Instance.CurLanguageType != TargetLanguage : !PackagedLanguages.Contains(TargetLanguage);
    }
}
