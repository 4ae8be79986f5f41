namespace Mirad.Sample;

/// <summary>Writes the files of the world and its update without starting anything.</summary>
internal static class WorldFiles
{
    /// <param name="words">The packaging options.</param>
    public static int Write(string sources, string folder, string[] words)
    {
        if (folder.Length == 0 || EditionOptions.Read(words) is not { } settings)
        {
            Console.Error.WriteLine($"sample/build OUT [options]\n{EditionOptions.Help}");
            return 2;
        }
        try
        {
            var source = new SourceFolder(sources);
            var world = SampleWorld.Build(source, settings);
            world.WriteTo(Path.Combine(folder, "assets"));
            if (!settings.InBundles) TemplateCheck.Check(source, Path.Combine(folder, "assets"));
            File.WriteAllBytes(Path.Combine(folder, "assets.zip"), FileSet.Zip(world.Files.Where(file => !file.Key.StartsWith("resources/"))));
            // Without --version, the update contains the changes of sample/newer.
            var update = !words.Contains("--version")
                ? SampleWorld.BuildUpdate(new SourceFolder(sources, Path.Combine(sources, "newer")), settings with { Version = settings.Version + 1 })
                : SampleWorld.BuildUpdate(source, settings);
            update.WriteTo(Path.Combine(folder, "content"));
            return 0;
        }
        catch (Exception mistake) when (mistake is SourceException or DllNotFoundException)
        {
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
    }
}
