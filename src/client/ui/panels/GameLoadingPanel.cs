/*
 * Fills the loading screen and follows the progress of a load. StartLoading shows the panel, picks
 * a picture and text by guide map, then map, then player level, and measures the bar. After that
 * SetLoadingProgress moves the bar, the percentage and an effect at the bar's end, and EndLoading
 * drops the picture and hides the panel. The choices go through ShowPicture, which falls back to
 * the default picture and fills up to two tip labels. OnCreated loads the level table that FindRow
 * searches.
 */
using System.Globalization;

namespace Mirad;

/// <summary>The loading screen with a progress bar.</summary>
public sealed class GameLoadingPanel : UIScene
{
    private const string PictureFolder = "Textures/png/LoadingImage/";
    private const string DefaultPicture = PictureFolder + "firstLoadImage";

    /// <summary>The setting of the guide map, which has its own picture and text.</summary>
    private const int GuideMapSetting = 2000999;

    [Child("Loading")] private readonly GameObject m_loadingObj = null!;
    [Child("Loading/Image_Process")] private readonly Image m_process = null!;
    [Child("Loading/BG")] private readonly RawImage m_bg = null!;
    [Child("Loading/Tips1")] private readonly TextInLineImage m_bgTips1 = null!;
    [Child("Loading/Tips2")] private readonly TextInLineImage m_bgTips2 = null!;
    [Child("Loading/Text")] private readonly Text m_processRate = null!;
    [Child("Loading/TextInfo")] private readonly Text m_processInfo = null!;

    private readonly PanelEffect m_loadingVfx = new("Default/UI/Prefabs/Fx_UI_jiemian_loading");
    private float m_distance;
    private float m_startPoint;

    /// <summary>True while a map is loading. Only the map load may then close the panel.</summary>
    [NotData] public bool IsGameLoadingEnable { get; set; }

    private static bool IsGuideMap => GameSceneManager.Instance.mapsettingData?.ID == GuideMapSetting;

    public override bool CanHide() => false;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_process.FillAmount = 0;
        LoadingConfigurationData.Load();
    }

    public void StartLoading()
    {
        GameObject.SetActive(true);
        m_loadingObj.SetActive(true);
        m_loadingVfx.Remove();
        m_loadingVfx.Show(m_process.Transform, LayerUtils.UI3D_2);
        if (IsGuideMap) ShowForGuide();
        else if (LoadingConfigurationMapData.Get(GameSceneManager.Instance.mapId) is { } map) ShowForMap(map);
        else ShowForLevel(GameSceneManager.Instance.localPlayer?.Level ?? 0);
        m_distance = m_process.RectTransform.Rect.Width;
        // This is the left edge if the pivot is in the middle. With a width of 800 at x 0 it is
        // -400, and a progress of 0.25 puts the effect at -200.
        m_startPoint = m_process.Transform.LocalPosition.x - m_distance / 2;
        // Comes after the two measurements, since it places the effect with them.
        SetLoadingProgress(0);
    }

    /// <summary>0 to 1.</summary>
    public void SetLoadingProgress(float progress)
    {
        m_process.FillAmount = progress;
        // The cast cuts off the fraction, so 0.999 gives 99%, and 100% appears only for a full
        // bar.
        m_processRate.Value = string.Create(CultureInfo.InvariantCulture, $"{(int)(m_process.FillAmount * 100)}%");
        if (m_loadingVfx.Transform.OrNull() is not { } effect) return;
        effect.LocalPosition = new Vector3(m_startPoint + m_distance * progress, effect.LocalPosition.y, 0);
        effect.GameObject.SetActive(m_process.FillAmount < 1);
    }

    /// <summary>Sets the text below the bar.</summary>
    public void SetLoadingProgressInfo(string text) => m_processInfo.Value = text;

    /// <summary>
    /// EndLoading does not reset the bar, so the last value can be read until the next
    /// StartLoading.
    /// </summary>
    public float GetLoadingProgress() => m_process.FillAmount;

    public void EndLoading()
    {
        (m_bg.Picture, m_processInfo.Value) = (null, "");
        m_loadingVfx.Remove();
        GameObject.SetActive(false);
    }

    public static void SetBestFitMaxSize(Text text)
    {
        // Best fit may then shrink the text, but not enlarge it beyond its normal size.
        if (text.BestFit) text.MaxSize = text.Size;
    }

    /// <summary>True if the picture exists. Without bundles there is no catalogue, so the packaged resources are checked too.</summary>
    public static bool IsLoadingImageExit(string path) =>
        ResourcesUtils.ExistAsset(TextureLoader.GetTextureFullPath(path)) || PackagedResources.Has(path);

    private void ShowForGuide()
    {
        ShowPicture("", "");
        m_processInfo.Value = TextManager.Instance.GetStringByName("LoadingTip_Txt102");
    }

    private void ShowForMap(LoadingConfigurationMapData map)
    {
        if (map.LoadingImage is not { Count: > 0 } pictures)
        {
            // The picture was released after the last loading.
            if (m_bg.Picture == null) ShowPicture("", "");
            // The row's StarCoin lines are not used in this case, and the text below the bar stays
            // as it was.
            return;
        }
        var entry = pictures[Dice.Range(0, pictures.Count)];
        // An entry is a picture name, optionally followed by one tip id. Any other length gives
        // the default picture.
        ShowPicture(entry.Count is 1 or 2 ? entry[0] : "", entry.Count == 2 ? entry[1] : "");
        if (map.StarCoin is { Count: > 0 } lines) ShowLine(lines);
    }

    private void ShowForLevel(int level)
    {
        var row = FindRow(level);
        if (row is null)
        {
            ShowPicture("", "");
            return;
        }
        var entry = row.LoadingImage is { Count: > 0 } pictures ? pictures[Dice.Range(0, pictures.Count)] : [];
        // Here all elements after the first are tip ids, and one is drawn: ["a", "12", "15"] asks
        // for picture a with row 12 or 15.
        ShowPicture(entry.Count > 0 ? entry[0] : "", entry.Count > 1 ? entry[Dice.Range(1, entry.Count)] : "");
        if (row.StarCoin is { Count: > 0 } lines) ShowLine(lines);
    }

    /// <summary>The first row of the table for the level.</summary>
    private static LoadingConfigurationData? FindRow(int level)
    {
        foreach (var key in LoadingConfigurationData.Keys() ?? [])
        {
            // The first fitting key wins if levels overlap, and a row without levels is passed
            // over. [[10, 20]] fits 10 to 20 including both ends, [[10]] only 10, and a list of
            // two ranges fits none.
            if (LoadingConfigurationData.Get(key) is { LevelInterval: { } levels } row && Fits(levels, level))
                return row;
        }
        return null;
    }

    /// <summary>An empty list means that there is no player yet, a single number exactly one level.</summary>
    private static bool Fits(List<List<int>> levels, int level) => levels switch
    {
        [] => level == 0,
        [[var low, var high]] => low <= level && level <= high,
        [[var only]] => only >= 0 && level == only,
        _ => false,
    };

    private void ShowLine(List<string> keys) => m_processInfo.Value = TextManager.Instance.GetStringByName(keys[Dice.Range(0, keys.Count)]);

    /// <param name="tip">The texts for the picture; hidden if it is missing.</param>
    private void ShowPicture(string name, string tip)
    {
        var path = PictureFolder + name;
        // The tip's texts are placed for one picture, so they are dropped when the default
        // replaces it.
        if (name.Length == 0 || !IsLoadingImageExit(path)) (path, tip) = (DefaultPicture, "");
        SetRawImageTexture(m_bg, path, false, true);
        // An empty tip does not parse, so texts is null and both labels are hidden.
        var texts = int.TryParse(tip, out var id) ? ImageTipsTextData.Get(id) : null;
        ShowTip(m_bgTips1, texts?.ImageText1);
        ShowTip(m_bgTips2, texts?.ImageText2);
    }

    /// <summary>An entry has the text's key, its position (three numbers), its size and its alignment.</summary>
    private static void ShowTip(TextInLineImage label, List<List<string>>? texts)
    {
        // Only the first entry is used, and one with fewer than six fields hides the label.
        label.GameObject.SetActive(texts is [{ Count: >= 6 }, ..]);
        if (texts is not [{ Count: >= 6 } entry, ..]) return;
        label.sourcesText = TextManager.Instance.GetStringByName(entry[0]);
        // For ["key", "10", "-20", "0", "24", "4"] the position is (10, -20, 0), the size 24 and
        // the alignment 4.
        label.RectTransform.AnchoredPosition3D = new Vector3(Number(1), Number(2), Number(3));
        label.Size = Number(4);
        label.SetAlignment(Number(5));
        SetBestFitMaxSize(label);

        // Only whole numbers are read; "1.5" or a word gives 0.
        int Number(int index) => int.TryParse(entry[index], CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
