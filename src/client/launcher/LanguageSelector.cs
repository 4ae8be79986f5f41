using Mirad;
using Tamsik.Update.Xml;

namespace Launcher;

/// <summary>Decides which language the game speaks: the player's choice, else the system's, as far as the content server offers it.</summary>
public static class LanguageSelector
{
    public const string DefaultLanguage = "EN_US";

    private const string Setting = "TargetLanguage";

    private static readonly string[] Packaged = ["ZH_CN", "EN_US"];

    public static string TargetLanguage { get; private set; } = DefaultLanguage;

    /// <summary>Files of the language have to be fetched or checked.</summary>
    public static bool IsUpdateLanguage { get; private set; }

    /// <summary>What the launcher itself speaks, before it knows what is on offer.</summary>
    public static string FirstLanguage => StoredSettings.GetText(Setting) is { Length: > 0 } chosen ? chosen : GetDefaultSystemLanguage();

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

    /// <param name="dataModel">What the content server offers; null when nobody knows.</param>
    /// <param name="installed">The language that this installation was last brought up to date for.</param>
    public static void CheckLanguage(DataModel? dataModel, string installed)
    {
        var offered = dataModel?.LanguageList ?? Packaged;
        var chosen = StoredSettings.GetText(Setting);
        var wanted = chosen.Length > 0 ? chosen : GetDefaultSystemLanguage();
        TargetLanguage = offered.Contains(wanted) ? wanted : DefaultLanguage;
        IsUpdateLanguage = chosen.Length > 0 ? installed != TargetLanguage : !Packaged.Contains(TargetLanguage);
    }

    /// <summary>The game reads the language of the version file.</summary>
    public static void SaveLanguageSetting(LocalVersionXml version)
    {
        SetPlayerPrefLanguage(TargetLanguage);
        version.saveLanguage(TargetLanguage);
    }

    /// <param name="code">Such as EN_US.</param>
    public static void SetPlayerPrefLanguage(string code)
    {
        StoredSettings.SetText(Setting, code);
        StoredSettings.Save();
    }
}
