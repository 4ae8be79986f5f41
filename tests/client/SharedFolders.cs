using System.Security.Cryptography;
using System.Text;

namespace Mirad.Tests;

/// <summary>Folders of files that all tests may read and none may change. They outlast the run, and several processes share them.</summary>
internal static class SharedFolders
{
    private static readonly string s_store = Path.GetFullPath(PanelWorld.Templates + "/../../artifacts/tests");

    /// <summary>The same files are always in the same folder.</summary>
    public static string Of(IEnumerable<(string Path, byte[] Bytes)> files)
    {
        files = [.. files];
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var (path, bytes) in files)
        {
            hash.AppendData(Encoding.UTF8.GetBytes($"{path}:{bytes.Length}:"));
            hash.AppendData(bytes);
        }
        return Keep(Convert.ToHexString(hash.GetCurrentHash())[..32], () => files);
    }

    /// <param name="make">Is only asked when there is no folder of this name yet.</param>
    public static string Keep(string name, Func<IEnumerable<(string Path, byte[] Bytes)>> make)
    {
        var folder = Path.Combine(s_store, name);
        Directory.CreateDirectory(s_store);
        using var turn = AwaitTurn();
        if (!Directory.Exists(folder))
        {
            foreach (var old in Directory.EnumerateDirectories(s_store).Where(old => Directory.GetLastWriteTimeUtc(old) < DateTime.UtcNow.AddDays(-1)))
                Directory.Delete(old, true);
            var unfinished = folder + ".new";
            if (Directory.Exists(unfinished)) Directory.Delete(unfinished, true);
            foreach (var (path, bytes) in make())
            {
                var file = Path.Combine(unfinished, path);
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                File.WriteAllBytes(file, bytes);
            }
            Directory.Move(unfinished, folder);
        }
        Directory.SetLastWriteTimeUtc(folder, DateTime.UtcNow); // It is still in use.
        return folder;
    }

    // Other processes may want the same folder at the same time.
    private static FileStream AwaitTurn()
    {
        while (true)
        {
            try
            {
                return new(Path.Combine(s_store, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException)
            {
                Thread.Sleep(20);
            }
        }
    }
}
