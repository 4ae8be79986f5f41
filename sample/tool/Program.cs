/*
 * Builds the sample from the folder in the first argument into the one in the second: loose
 * assets, a zip of them without resources/, and an update under content.
 */
using Mirad.Sample;

// The length is tested first, because AsSpan(2) throws on fewer than two arguments.
if (args.Length < 2 || EditionOptions.Read(args.AsSpan(2)) is not { } settings)
{
    Console.Error.WriteLine($"sample/build OUT [options]\n{EditionOptions.Help}");
    return 2;
}
try
{
    var (sources, target) = (args[0], args[1]);
    var world = SampleWorld.Build(new SourceFolder(sources), settings);
    world.WriteTo(Path.Combine(target, "assets"));
    if (!settings.InBundles) TemplateCheck.Check(new SourceFolder(sources), Path.Combine(target, "assets"));
    File.WriteAllBytes(Path.Combine(target, "assets.zip"), FileSet.Zip(world.Files.Where(file => !file.Key.StartsWith("resources/"))));
    // Unless a version is asked for, the sample shows what an update is like.
    var update = !args.Contains("--version")
        ? SampleWorld.BuildUpdate(new SourceFolder(sources, Path.Combine(sources, "newer")), settings with { Version = settings.Version + 1 })
        : SampleWorld.BuildUpdate(new SourceFolder(sources), settings);
    update.WriteTo(Path.Combine(target, "content"));
    return 0;
}
catch (Exception mistake) when (mistake is SourceException or DllNotFoundException)
{
    // Other exceptions aren't caught, so they end the program with their stack trace.
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
