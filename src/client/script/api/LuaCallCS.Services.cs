/*
 * Answers questions about the game's edition, and passes settings, sounds, notices and render
 * textures on to the classes that handle them. The edition tests read GameLocalVersion anew on
 * each call and keep no copy. Sound lists separated by "|" go through OneOf, which picks the entry
 * that SFXManager then plays. PlayLocalUISound takes its career from the local player and goes on
 * to PlayUISoundByCareer.
 */
namespace Mirad;

/// <summary>The game's edition, stored settings, sounds and notices.</summary>
public static partial class LuaCallCS
{
    private static AreaType Area => GameLocalVersion.Instance.CurArea;
    private static LanguageType Language => GameLocalVersion.Instance.CurLanguage;

    public static bool IsCHArea() => Area == AreaType.China;
    public static bool IsTWArea() => Area == AreaType.TaiWan;
    public static bool IsKRArea() => Area == AreaType.KR;
    public static bool IsKoreanVersion() => IsKRArea();
    public static bool IsGlobalArea() => Area == AreaType.Global;
    public static bool IsSouthAsia() => Area == AreaType.SouthAsia;
    /// <summary>
    /// This test and the next two look at the language, not the area, so one of them can be true
    /// together with an area test.
    /// </summary>
    public static bool IsEU_RU() => Language == LanguageType.EU_RU;
    public static bool IsIN_ID() => Language == LanguageType.IN_ID;
    public static bool IsTH_TH() => Language == LanguageType.TH_TH;
    public static bool IsIphoneX() => Launcher.Launcher.isIphoneX;

    /// <summary>True if the panels with the alternative layout are used.</summary>
    public static bool UseKoreanPrefab() => Area is AreaType.TaiWan or AreaType.KR or AreaType.SouthAsia;

    public static void StoredSetInt(string str, int value) => StoredSettings.SetInt(str, value);
    public static void StoredSetFloat(string str, float value) => StoredSettings.SetFloat(str, value);
    public static void StoredSetString(string str, string value) => StoredSettings.SetText(str, value);
    public static int StoredGetInt(string str, int defaultValue = 0) => StoredSettings.GetInt(str, defaultValue);
    public static float StoredGetFloat(string str, float defaultValue = 0) => StoredSettings.GetFloat(str, defaultValue);
    public static string StoredGetString(string str, string defaultValue = "") => StoredSettings.GetText(str, defaultValue);

    public static void Play2DWavSound(string soundPath, bool loop = false) =>
        SFXManager.Instance.Play2DSound(soundPath, loop, type: ESoundType.EST_Wav);

    /// <summary>Plays one of several sounds separated by "|".</summary>
    public static void RandomPlay2DWavSound(string? soundPathList, bool loop = false)
    {
        // "a|b" plays either a or b. Null or empty plays nothing, because splitting an empty
        // string would still yield one empty name.
        if (!string.IsNullOrEmpty(soundPathList)) Play2DWavSound(OneOf(soundPathList), loop);
    }

    public static void StopAllSound() => SFXManager.Instance.StopAllSound();
    /// <summary>
    /// Self throws an InvalidOperationException if there is no local player.
    /// </summary>
    public static void PlayLocalUISound() => PlayUISoundByCareer(Self.dataId);

    /// <summary>Plays a voice line of a career.</summary>
    public static void PlayUISoundByCareer(int m_career)
    {
        // A career without a row or a list returns before anything is stopped, so sounds that are
        // playing go on.
        if (CharacterSwitchData.Get(m_career) is not { UiShowSound: { } lines }) return;
        SFXManager.Instance.StopSoundByPrefixName("rt_");
        SFXManager.Instance.Play2DSound(OneOf(lines));
    }

    private static string OneOf(string list)
    {
        // Split yields at least one part, even without a "|". Range has to exclude its upper
        // bound, as parts.Length is no valid index.
        var parts = list.Split('|');
        return parts[Dice.Range(0, parts.Length)];
    }

    /// <inheritdoc cref="MarryNoticePanel.ShowNoticeMessage"/>
    public static void ShowMarryNotice(string str) => BattleUIManager.Instance.ShowMarryNotice(str);

    public static void ShowLocalInfoText(string str) => BattleUIManager.Instance.ShowLocalInfoText(str);

    /// <summary>Shows a countdown in seconds, and calls the function at its end.</summary>
    public static void PopCountDownTip(string text, float time, LuaFunction? call) => BattleUIManager.Instance.PopCountDownTip(text, time, call);

    public static void DealMessage(int type, string mess) => PlatformInterface.DealMessage(type, mess);

    /// <summary>A square render texture for a model.</summary>
    public static RenderTexture CreateRenderTexture(int size) => RenderTexture.Rent(size, size, 16, RenderFormat.Rgb565);

    /// <summary>
    /// CreateRenderTexture rents its texture, so its caller has to give it back here.
    /// </summary>
    public static void ReleaseRenderTexture(RenderTexture? texture) => RenderTexture.Return(texture);
}
