namespace Mirad;

/// <summary>How a piece of a bundle is stored. Any other number counts as <see cref="None"/>.</summary>
public enum BundleCompression { None, Lzma, Lz4, Lz4High }
