using Mirad.Engine;
using Xunit;

// The engine's world is one for the whole process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Mirad.Tests;

/// <summary>
/// A game of its own for each test, with a clock that the test moves by hand. An error in the log fails the test unless
/// the test took it out of <see cref="Errors"/>.
/// </summary>
public abstract class GameTest : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("mirad-test-").FullName;

    protected GameTest()
    {
        Game = Begin();
        Log.MessageAnyThread += Remember;
    }

    private Game Begin() => new(new GameOptions { DataFolder = Path.Combine(_folder, "player"), PackagedAssets = Path.Combine(_folder, "assets") });

    /// <summary>Ends what stands on the engine and belongs to the whole process, while the game is still there.</summary>
    internal static Action Ending { get; set; } = () => { };

    /// <summary>Forgets what a test leaves behind after its game.</summary>
    internal static Action Ended { get; set; } = () => { };

    /// <summary>Ends the game and begins another one with the same player.</summary>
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

    /// <summary>Takes the one error that the test provoked.</summary>
    protected void ExpectError(string part)
    {
        var error = Assert.Single(Errors);
        Assert.True(error.Contains(part), $"\"{part}\" is not in \"{error}\"");
        Errors.Clear();
    }

    private void Remember(string text, string stack, LogType type)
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
        Log.MessageAnyThread -= Remember;
        Directory.Delete(_folder, true);
        GC.SuppressFinalize(this);
        Assert.True(Errors.Count == 0, "Errors in the log:\n" + string.Join("\n", Errors));
    }
}
