using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Mirad.Sample;

/// <summary>
/// The list of shipped files with their checksums, and the pack that holds them on the content server. The client compares the list with its
/// own and downloads the parts of the pack that it lacks.
/// </summary>
public static class MapFile
{
    private const int GapBeforeData = 128;

    public static string Sum(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    /// <param name="files">Paths below the data folder.</param>
    public static (byte[] Map, byte[] Pack) Write(IEnumerable<KeyValuePair<string, byte[]>> files)
    {
        var map = new DataWriter();
        var pack = new DataWriter();
        foreach (var (path, bytes) in files)
        {
            var name = path[(path.LastIndexOf('/') + 1)..];
            var folder = Encoding.UTF8.GetBytes(path[..^name.Length]);
            var nameBytes = Encoding.UTF8.GetBytes(name);
            var sum = Encoding.ASCII.GetBytes(Sum(bytes));
            var (installed, code) = AssetBundles.IsBundle(path) ? (BundleFile.Installed(bytes), AssetBundles.CodeOfBundle(path)) : (bytes, 0);

            var begin = pack.Offset;
            pack.Write(new byte[GapBeforeData + folder.Length + nameBytes.Length + sum.Length]);
            pack.Write(bytes);
            foreach (var number in (ReadOnlySpan<long>)[begin, pack.Offset, folder.Length, nameBytes.Length, sum.Length, bytes.Length,
                installed.Length, code])
                map.Write(Encoding.ASCII.GetBytes(number.ToString("D10", CultureInfo.InvariantCulture)));
            map.Write(folder);
            map.Write(nameBytes);
            map.Write(sum);
            map.Write(installed == bytes ? sum : Encoding.ASCII.GetBytes(Sum(installed)));
        }
        return (map.ToArray(), pack.ToArray());
    }
}
