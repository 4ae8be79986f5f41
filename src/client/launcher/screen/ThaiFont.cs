using Launcher;

namespace Tamsik.UpdateForm.Form;

/// <summary>The font of the launcher's templates has no Thai letters.</summary>
internal static class ThaiFont
{
    private const string Language = "TH_TH";
    private const string FontPath = "Default/Language/TH_TH/SourceHanSerifTC-Heavy";

    /// <summary>Hidden labels too, since they may be shown later.</summary>
    public static void ApplyIfThai(GameObject panel)
    {
        if (LanguageSelector.FirstLanguage != Language) return;
        foreach (var label in panel.GetAllInChildren<Text>(true)) label.Font = FontPath;
    }
}
