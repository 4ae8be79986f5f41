using Common;

namespace Mirad;

/// <summary>Opens bundles on disk or in the package, compressed or not. The engine itself only reads uncompressed ones.</summary>
internal static class BundleFiles
{
    /// <summary>True if the engine can read the file directly.</summary>
    public static bool IsPlain(string path)
    {
        if (!File.Exists(path)) return false;
        try
        {
            using var file = File.OpenRead(path);
            return !AssetBundleHandler.IsCompressed(file);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            // The error is reported when the file is actually read.
            return false;
        }
    }

    /// <summary>Null if it is missing or damaged.</summary>
    public static Bundle? Open(string path) => IsPlain(path) ? Bundle.Open(path) : Open(Read(path), path);

    /// <summary>The second half of opening, on the main thread.</summary>
    public static Bundle? Open(Content? content, string path)
    {
        if (content is null) return null;
        using (content.Owner)
            return Bundle.OpenBytes(content.Bytes, path);
    }

    /// <summary>The first half of opening, on any thread.</summary>
    public static Content? Read(string path)
    {
        using var file = FileUtils.OpenFileStream(path, out var length, out _);
        if (file is null) return null;
        ResourcesMemoryBlock? block = null;
        try
        {
            block = ResourcesMemoryBlockManager.sharedInstance.Read(file, (int)length);
            var stored = new MemoryStream(block.Block, 0, (int)length);
            if (!AssetBundleHandler.IsCompressed(stored)) return new(new(block.Block, 0, (int)length), block);
            var plain = new MemoryStream();
            AssetBundleHandler.Decompress(stored, plain);
            return new(new(plain.GetBuffer(), 0, (int)plain.Length), block);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            block?.Dispose();
            Log.Error($"Load File data error! From:{path}: {e.Message}");
            return null;
        }
    }

    public sealed record Content(ArraySegment<byte> Bytes, ResourcesMemoryBlock Owner);
}
