/*
 * Gives asset tests their files: Resource writes a loose text file and Pack a zip, both in the
 * test's own folder, and Finish runs the game until an operation has ended.
 */
using System.IO.Compression;
using System.Text;
using Mirad.Engine;

namespace Mirad.Tests;

public abstract class AssetTest : GameTest
{
    protected string Resource(string path, string text)
    {
        var full = Path.Combine(Folder, "assets", "resources", path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
        return full;
    }

    protected string Pack(string path, params (string Name, string Text)[] files)
    {
        var full = Path.Combine(Folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        using var zip = ZipFile.Open(full, ZipArchiveMode.Create);
        foreach (var (name, text) in files)
        {
            // Closed at the end of each round, as a zip being created can have only one entry open
            // at a time.
            using var entry = zip.CreateEntry(name).Open();
            entry.Write(Encoding.UTF8.GetBytes(text));
        }
        return full;
    }

    /// <summary>Runs frames until the operation is done.</summary>
    protected void Finish(AsyncOperation operation)
    {
        // After 500 frames it gives up without failing, so callers check Done or the result.
        for (var i = 0; i < 500 && !operation.Done; i++)
        {
            Step();
            OtherThreads.Finish();
        }
    }
}
