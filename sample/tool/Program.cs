using Mirad.Sample;

// build-sample SOURCES OUT [bundles | split]
if (args.Length is not (2 or 3) || args.Length == 3 && args[2] is not ("bundles" or "split"))
{
    Console.Error.WriteLine("build-sample SOURCES OUT [bundles | split]");
    return 2;
}
try
{
    var (sources, target) = (args[0], args[1]);
    var settings = new VersionFiles.Settings(InBundles: args.Length == 3) { LeftOut = args is [.., "split"] ? ["Prefabs/Monsters/Wolf"] : [] };
    var world = SampleWorld.Build(new SourceFolder(sources), settings);
    world.WriteTo(Path.Combine(target, "assets"));
    File.WriteAllBytes(Path.Combine(target, "assets.zip"), FileSet.Zip(world.Files.Where(file => !file.Key.StartsWith("resources/"))));
    SampleWorld.BuildUpdate(new SourceFolder(sources, Path.Combine(sources, "newer")), settings with { Version = 101 }).WriteTo(Path.Combine(target, "content"));
    return 0;
}
catch (SourceException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
