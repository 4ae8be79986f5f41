namespace Launcher;

/// <summary>The language that the player chose.</summary>
public static class LanguageSelector
{
    private const string Setting = "TargetLanguage";

    /// <summary>Empty until the player has chosen one.</summary>
    public static string TargetLanguage => StoredSettings.GetText(Setting);

    /// <param name="code">Such as EN_US.</param>
    public static void SetPlayerPrefLanguage(string code)
    {
        StoredSettings.SetText(Setting, code);
        StoredSettings.Save();
    }
}
