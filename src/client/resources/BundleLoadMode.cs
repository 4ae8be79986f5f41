namespace Mirad;

/// <summary>How and where a bundle is stored.</summary>
public enum BundleLoadMode
{
    Compressed,

    /// <summary>Inside the package.</summary>
    CompressedFromApk,

    Decompressed,
}
