using Mirad.Engine;
using Xunit;

// The engine's world is shared by the whole process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Mirad.Tests;

/// <summary>
/// Creates a game for each test, whose clock only advances by <see cref="Step"/>. An error in the log fails the test unless
/// the test removes it from <see cref="Errors"/>.
/// </summary>
public abstract class GameTest : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;

    protected GameTest()
    {
        Game = Begin();
        Log.MessageAnyThread += RecordError;
    }

    private Game Begin() => new(new GameOptions { DataFolder = Path.Combine(_folder, "player"), PackagedAssets = Path.Combine(_folder, "assets") });

    /// <summary>Shuts down process-wide state that needs the engine. Called before the game is disposed.</summary>
    internal static Action Ending { get; set; } = () => { };

    /// <summary>Resets process-wide state. Called after the game is disposed.</summary>
    internal static Action Ended { get; set; } = () => { };

    /// <summary>Disposes the game and creates another one with the same player folder.</summary>
    protected void Restart()
    {
        Ending();
        Game.Dispose();
        Game = Begin();
    }

    protected Game Game { get; private set; }

    protected string Folder => _folder;

    protected List<string> Errors { get; } = [];

    protected virtual void Step(int frames = 1, float seconds = 0.1f)
    {
        for (var i = 0; i < frames; i++) Game.Step(seconds);
    }

    /// <summary>Asserts that there is exactly one error, which contains this text, and removes it.</summary>
    protected void ExpectError(string part)
    {
        var error = Assert.Single(Errors);
        Assert.True(error.Contains(part), $"\"{part}\" is not in \"{error}\"");
        Errors.Clear();
    }

    private void RecordError(string text, string stack, LogType type)
    {
        if (type is not (LogType.Error or LogType.Exception)) return;
        lock (Errors)
            Errors.Add(text);
    }

    public virtual void Dispose()
    {
        Ending();
        Game.Dispose();
        Ended();
        OtherThreads.Finish(); // They may still write into the folder, or to the log.
        Log.MessageAnyThread -= RecordError;
        Directory.Delete(_folder, true);
        GC.SuppressFinalize(this);
        Assert.True(Errors.Count == 0, "Errors in the log:\n" + string.Join("\n", Errors));
    }
}
