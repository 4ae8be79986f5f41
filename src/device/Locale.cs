/*
 * Asks SDL for the user's preferred locales and maps the first, most preferred one to a
 * SystemLanguage. Each read of Language asks again, as nothing is cached.
 */
using Mirad.Engine;
using static SDL.SDL3;

namespace Mirad.Devices;

/// <summary>The system's language and region settings.</summary>
public static unsafe class Locale
{
    public static SystemLanguage Language
    {
        get
        {
            int count;
            var preferred = SDL_GetPreferredLocales(&count);
            // The count is checked first, because without an entry there is no pointer to follow.
            // Both texts become managed strings here, before the memory they come from is freed
            // below.
            var language = count == 0 ? SystemLanguage.Unknown : Of(PtrToStringUTF8(preferred[0]->language), PtrToStringUTF8(preferred[0]->country));
            SDL_free(preferred);
            return language;
        }
    }

    /// <summary>
    /// Only Chinese looks at the country: "zh" with "HK" is traditional, with "CN" or no country
    /// simplified.
    /// </summary>
    private static SystemLanguage Of(string? language, string? country) => language switch
    {
        "zh" => country is "TW" or "HK" or "MO" ? SystemLanguage.ChineseTraditional : SystemLanguage.ChineseSimplified,
        "ar" => SystemLanguage.Arabic,
        "de" => SystemLanguage.German,
        "en" => SystemLanguage.English,
        "es" => SystemLanguage.Spanish,
        "fr" => SystemLanguage.French,
        "id" => SystemLanguage.Indonesian,
        "it" => SystemLanguage.Italian,
        "ja" => SystemLanguage.Japanese,
        "ko" => SystemLanguage.Korean,
        "nl" => SystemLanguage.Dutch,
        "pl" => SystemLanguage.Polish,
        "pt" => SystemLanguage.Portuguese,
        "ru" => SystemLanguage.Russian,
        "th" => SystemLanguage.Thai,
        "tr" => SystemLanguage.Turkish,
        "vi" => SystemLanguage.Vietnamese,
        _ => SystemLanguage.Unknown,
    };
}
