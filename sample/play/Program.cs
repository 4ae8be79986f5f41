using Mirad.Engine;
using Mirad.Sample;

// play-sample SOURCES FOLDER GAME [--edition bundles | split] [the game's own options]
// play-sample SOURCES FOLDER --world   for a game that a debugger starts
// play-sample SOURCES FOLDER --serve ADDRESS [how the world is packaged]
// play-sample SOURCES FOLDER --build [how the world is packaged]   only writes its files
Terminal.Open();
try
{
    switch (args)
    {
        case [var sources, var folder, "--world"]:
            return await DebuggedWorld.RunAsync(sources, folder);
        case [var sources, var folder, "--serve", .. var options]:
            return await Host.RunAsync(sources, folder, options);
        case [var sources, var folder, "--build", .. var options]:
            return WorldFiles.Write(sources, folder, options);
        case [var sources, var folder, var program, .. var options]:
            return await new PlaySession(program).RunAsync(sources, folder, [.. options]);
        default:
            Console.Error.WriteLine("play-sample SOURCES FOLDER GAME [options]");
            return 2;
    }
}
// These tell the user what to change. All others are faults of the program.
catch (Exception mistake) when (mistake is SourceException or InvalidDataException or DllNotFoundException or ListenException)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
