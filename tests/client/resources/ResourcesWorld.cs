/*
 * Sets up a headless game in a temporary folder, for tests that need assets of their own. A test
 * first writes files with Packaged, Data or Bundle, then calls Start, which writes the local
 * version file and initialises the resource manager. Asynchronous loads are driven by StepUntil.
 * Log errors are collected from construction until the game has shut down, and Dispose turns those
 * that are left into an exception.
 */
using System.IO.Compression;
using System.Text;
using Mirad.Devices;
using Mirad.Engine;

namespace Mirad.Tests;

/// <summary>A game with assets that the test writes. Errors in the log fail the test unless it takes them out of <see cref="Errors"/>.</summary>
public sealed class ResourcesWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("resources").FullName;

    public ResourcesWorld()
    {
        // The device is chosen before the game is created, which would otherwise start without it.
        HeadlessDevice.Use();
        Game = new(new GameOptions { DataFolder = _folder + "/player", PackagedAssets = _folder + "/assets" });
        Log.MessageAnyThread += Listen;
    }

    public Game Game { get; }
    public List<string> Errors { get; } = [];
    public string DataFolder => Common.PathUtils.STREAMINGASSETS_PATH;

    /// <summary>A file that came with the game.</summary>
    public void Packaged(string path, string text) => Write($"{_folder}/assets/{path}", text);

    /// <summary>Everything that came with the game.</summary>
    public void Packaged(Sample.FileSet files) => files.WriteTo(_folder + "/assets");

    /// <summary>A file in the data folder.</summary>
    public void Data(string path, string text) => Write($"{DataFolder}/{path}", text);

    public void Bundle(string path, params (string Name, string Text)[] files)
    {
        // Creates the folder and an empty file. Update mode accepts a file of zero length as a new
        // archive.
        Write($"{DataFolder}/{path}", "");
        using var zip = ZipFile.Open($"{DataFolder}/{path}", ZipArchiveMode.Update);
        foreach (var (name, text) in files)
        {
            using var entry = zip.CreateEntry(name).Open();
            entry.Write(Encoding.UTF8.GetBytes(text));
        }
    }

    /// <summary>Reads the version files and the catalogue as the start-up does.</summary>
    public ResourcesManager Start(GameLoadMode mode, string language = "EN_US")
    {
        Data("LocalVersion.xml", $"""
            <local_info><local_patch_res_version>7</local_patch_res_version>
            <LoadMode>{(int)mode}</LoadMode><LanguageType>{language}</LanguageType></local_info>
            """);
        // Drops the version object that an earlier test or Start may have read, so that the file
        // written above is used.
        GameLocalVersion.Destroy();
        ResourcesManager.sharedInstance.Init();
        return ResourcesManager.sharedInstance;
    }

    /// <summary>Runs frames until something is true.</summary>
    public void StepUntil(Func<bool> done)
    {
        // The condition is checked before each frame, so nothing runs if it already holds. 2,000
        // frames of 0.02 make 40 seconds of game time.
        for (var i = 0; i < 2000 && !done(); i++)
        {
            Game.Step(0.02f);
            AssetBundleLoader.Instance.UpdateLoadingBundle();
            ResourcesManager.sharedInstance.Update(0.02f);
            OtherThreads.Finish();
        }
        if (!done()) throw new TimeoutException("It did not happen within 2,000 frames.");
    }

    public void Dispose()
    {
        ClientState.End();
        Game.Dispose();
        ClientState.Reset();
        // Listening ends only after the game is disposed, so errors logged during the shutdown
        // count as well.
        Log.MessageAnyThread -= Listen;
        Directory.Delete(_folder, true);
        // This comes last, because the throw would otherwise skip the clean-up above.
        if (Errors.Count > 0) throw new InvalidOperationException("Errors were logged:\n" + string.Join("\n", Errors));
    }

    private static void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private void Listen(string text, string stack, LogType type)
    {
        if (type is LogType.Error or LogType.Exception) Errors.Add(text);
    }
}
