
namespace Mirad;

/// <summary>An asset of the catalogue and the bundle that contains it. There is only one instance per asset.</summary>
public sealed class FileClasses
{
    public ClassesType m_type;

    /// <summary>The bundle file's code.</summary>
    public uint m_fileCode;

    /// <summary>The asset's own code; the file's when it has none.</summary>
    public uint m_assetsCode;

    /// <summary>The asset's path in the project with its extension, by which it is looked up.</summary>
    public string m_originPath = "";

    /// <summary>The bundle file: relative in the catalogue's file, a full path once the game runs.</summary>
    public string m_assetsPath = "";

    /// <summary>The asset's name inside of its bundle.</summary>
    public string m_assetsLoadName = "";

    /// <summary>The asset, from its first load until its bundle is closed.</summary>
    public EngineObject? m_assetObject;

    /// <summary>How the bundle should be stored in the data folder.</summary>
    public BundleLoadMode m_bundleMode;

    /// <summary>How and where the bundle is stored now.</summary>
    public BundleLoadMode m_curBundleMode;

    /// <summary>The codes of the bundles that have to be open first.</summary>
    public uint[]? m_dependencyFiles;

    /// <summary>Runs once the bundle was downloaded.</summary>
    public Action? m_downloadCallBack;

    /// <summary>The variants of this asset, by the name of the language or edition.</summary>
    public Dictionary<string, FileClasses>? MultVersionFileClasses;

    /// <summary>All direct and indirect dependencies; null before the first use.</summary>
    internal FileClasses[]? AllDependencies { get; set; }

    /// <summary>The asset's name in the bundle, where assets are found by type instead of by extension.</summary>
    internal string NameInBundle => Path.ChangeExtension(m_assetsLoadName, null);

    /// <summary>The type of the loaded asset.</summary>
    internal Type AssetType => AssetsUtils.TypeOf(Path.GetExtension(m_originPath));

    /// <summary>The key of the entry in the catalogue. Bundles that are only dependencies have no path.</summary>
    internal string Key => m_type is ClassesType.DEPENDENCY_TEXTURE or ClassesType.GLOBAL_DEPENDENCY_ASSETS ? m_assetsPath : m_originPath;
}
