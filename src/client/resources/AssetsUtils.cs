
namespace Mirad;

/// <summary>Extensions of asset files, and the packaged resources with their variants.</summary>
public static class AssetsUtils
{
    public const string m_extKivo3d = ".kivo3d";
    public const string m_extPrefab = ".prefab";
    public const string m_extBundle = ".bundle";
    public const string m_extMp3 = ".mp3";
    public const string m_extWav = ".wav";
    public const string m_extMat = ".mat";
    public const string m_extAsset = ".asset";
    public const string m_extAnim = ".anim";
    public const string m_extKivo = ".kivo";
    public const string m_extJpg = ".jpg";
    public const string m_extPng = ".png";
    public const string m_extTga = ".tga";
    public const string m_extExr = ".exr";
    public const string m_extBin = ".bin";
    public const string m_extTtf = ".ttf";
    public const string m_extShadervariants = ".shadervariants";

    /// <summary>Everything below this folder is always packaged.</summary>
    public const string DefaultRoot = "Default/";

    /// <summary>The folder of the variants in use.</summary>
    public static string MultAssetRoot => GameResourceVersion.Instance.inReviewTag ? "Package/" : "Language/";

    /// <summary>Loads a packaged resource, in the current variant if there is one.</summary>
    public static EngineObject? ResourcesLoad(string path, string extension) =>
        AssetMultVersionLoad(path, extension) is { } variant ? variant : Packaged(path, extension);

    /// <summary>The variant of a packaged resource, or null.</summary>
    public static EngineObject? AssetMultVersionLoad(string path, string extension)
    {
        var version = ResourcesManager.sharedInstance.SelectedAssetsVersion;
        if (version.Length == 0) return null;
        var at = path.IndexOf(DefaultRoot, StringComparison.Ordinal);
        return Packaged(at < 0
            ? $"{MultAssetRoot}{version}/{path}"
            : $"{DefaultRoot}{MultAssetRoot}{version}/{path[(at + DefaultRoot.Length)..]}", extension);
    }

    /// <summary>The type of assets with this extension.</summary>
    internal static Type TypeOf(string extension) => extension switch
    {
        m_extPrefab => typeof(GameObject),
        m_extMp3 or m_extWav => typeof(SoundClip),
        m_extMat => typeof(Material),
        m_extAnim => typeof(Clip),
        m_extJpg or m_extPng or m_extTga or m_extExr => typeof(Texture2D),
        _ => typeof(EngineObject),
    };

    private static EngineObject? Packaged(string path, string extension) =>
        PackagedResources.Has(path) ? PackagedResources.Load(path, TypeOf(extension)) : null;
}
