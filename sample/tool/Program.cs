using Mirad.Sample;

// build-sample SOURCES OUT
if (args.Length != 2)
{
    Console.Error.WriteLine("build-sample SOURCES OUT");
    return 2;
}
try
{
    var (sources, target) = (args[0], args[1]);
    var world = SampleWorld.Build(new SourceFolder(sources), new());
    world.WriteTo(Path.Combine(target, "assets"));
    File.WriteAllBytes(Path.Combine(target, "assets.zip"), FileSet.Zip(world.Files.Where(file => !file.Key.StartsWith("resources/"))));
    SampleWorld.BuildUpdate(new SourceFolder(sources, Path.Combine(sources, "newer")), new(Version: 101)).WriteTo(Path.Combine(target, "content"));
    return 0;
}
catch (SourceException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
