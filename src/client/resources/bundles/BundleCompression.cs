namespace Mirad;

/// <summary>The compression of a bundle's block. Any other value counts as <see cref="None"/>.</summary>
public enum BundleCompression { None, Lzma, Lz4, Lz4High }
