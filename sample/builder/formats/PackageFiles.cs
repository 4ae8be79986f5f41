namespace Mirad.Sample;

/// <summary>The manifest of a package with bundles, which tells the game what to copy and what to download.</summary>
public static class PackageFiles
{
    /// <param name="leftOut">Paths of the bundles that are only on the content server.</param>
    public static void AddTo(FileSet files, ISet<string> leftOut)
    {
        var packaged = files.Files.Where(file => !leftOut.Contains(file.Key)).ToList();
        files.Add("File.bin", Sizes(files.Files.Sum(file => (long)file.Value.Length), packaged.Sum(file => (long)file.Value.Length)));
        files.Add("PrefabsInfo/ResourceTransitionRecords.bin", Records(packaged.FindAll(file => AssetBundles.IsBundle(file.Key))));
    }

    private static byte[] Sizes(long whole, long packaged) => [.. ((long[])[0, whole, 0, packaged]).SelectMany(BitConverter.GetBytes)];

    private static byte[] Records(List<KeyValuePair<string, byte[]>> bundles)
    {
        var records = new DataWriter();
        records.Write(bundles.Count);
        foreach (var (path, bytes) in bundles)
        {
            records.Text(path);
            records.Write(BundleFile.IsCompressed(bytes));
        }
        return records.ToArray();
    }
}
