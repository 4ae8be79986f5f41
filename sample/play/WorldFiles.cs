namespace Mirad.Sample;

/// <summary>Writes the files of the world and its update without starting anything.</summary>
internal static class WorldFiles
{
    /// <param name="options">How the world is packaged.</param>
    public static int Write(string sources, string folder, string[] options)
    {
        if (folder.Length == 0 || EditionOptions.Read(options) is not { } settings)
        {
            Console.Error.WriteLine($"sample/build OUT [options]\n{EditionOptions.Help}");
            return 2;
        }
        var source = new SourceFolder(sources);
        // What would stop the sample's servers is a mistake for others too.
        ServerSources.Read(source);
        var before = options.Contains("--version") ? UpdateGaps.NewestOffer(folder) : null;
        var world = SampleWorld.Build(source, settings);
        world.WriteTo(Path.Combine(folder, "assets"));
        if (!settings.InBundles) TemplateCheck.Check(source, Path.Combine(folder, "assets"));
        File.WriteAllBytes(Path.Combine(folder, "assets.zip"), FileSet.Zip(world.Files.Where(file => !file.Key.StartsWith("resources/"))));
        UpdateGaps.Print(source, folder, before);
        // Without --version, the update contains the changes of sample/newer.
        var update = !options.Contains("--version")
            ? SampleWorld.BuildUpdate(new SourceFolder(sources, Path.Combine(sources, "newer")), settings with { Version = settings.Version + 1 })
            : SampleWorld.BuildUpdate(source, settings);
        update.WriteTo(Path.Combine(folder, "content"));
        if (options.Contains("--version")) UpdateGaps.Remember(folder);
        return 0;
    }
}
