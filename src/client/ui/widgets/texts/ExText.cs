namespace Mirad;

/// <summary>A text that uses a font of the game's resources, if there is one of its name.</summary>
public class ExText : Text
{
    private const string FontFolder = "UI/Fonts/";
    private static readonly HashSet<string> LanFont = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        GetLanFont(Font);
    }

    /// <summary>Loads the game's font of this name. If the file is missing, it is tried again next time, since it may still be downloaded.</summary>
    public static void GetLanFont(string font)
    {
        if (string.IsNullOrEmpty(font) || LanFont.Contains(font)) return;
        if (ResourcesManager.sharedInstance.SyncLoadUIAsset(FontFolder + font, AssetsUtils.m_extTtf, true) is not TextAsset file)
            return;
        GlyphAtlas.Shared.AddFont(font, file.Bytes);
        LanFont.Add(font);
    }
}
