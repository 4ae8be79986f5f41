using Mirad.Sample;

// build-sample SOURCES OUT makes OUT/assets, the files that come with the game.
if (args.Length != 2)
{
    Console.Error.WriteLine("build-sample SOURCES OUT");
    return 2;
}
try
{
    SampleWorld.Build(new SourceFolder(args[0]), new()).WriteTo(Path.Combine(args[1], "assets"));
    return 0;
}
catch (SourceException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
