
namespace Mirad;

/// <summary>An asset of the catalogue and the bundle that holds it. Everybody shares the same entry.</summary>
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

    /// <summary>How the bundle is to be stored in the data folder.</summary>
    public BundleLoadMode m_bundleMode;

    /// <summary>How and where the bundle lies now.</summary>
    public BundleLoadMode m_curBundleMode;

    /// <summary>The codes of the bundles that have to be open first.</summary>
    public uint[]? m_dependencyFiles;

    /// <summary>Runs once the bundle was downloaded.</summary>
    public Action? m_downloadCallBack;

    /// <summary>What stands in for this asset in a language or an edition, by its name.</summary>
    public Dictionary<string, FileClasses>? MultVersionFileClasses;

    /// <summary>What its dependencies come to, once somebody has asked.</summary>
    internal FileClasses[]? AllDependencies { get; set; }

    /// <summary>Its name for the bundle, which knows assets by their type and not by the extension of the project.</summary>
    internal string NameInBundle => Path.ChangeExtension(m_assetsLoadName, null);

    /// <summary>What the asset becomes.</summary>
    internal Type AssetType => AssetsUtils.TypeOf(Path.GetExtension(m_originPath));

    /// <summary>What the catalogue lists the entry under. Bundles that only serve others have no path of their own.</summary>
    internal string Key => m_type is ClassesType.DEPENDENCY_TEXTURE or ClassesType.GLOBAL_DEPENDENCY_ASSETS ? m_assetsPath : m_originPath;
}
